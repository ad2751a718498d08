#pragma once
#include "engine/net/SocketIoClient.h"

namespace arena {

struct QueuePlayerChangeData {
    std::int32_t current = 0;
    std::int32_t max = 0;
    REFLECT(QueuePlayerChangeData, current, max)
};

struct MatchCreateData {
    std::int32_t match_id = 0;
    REFLECT(MatchCreateData, match_id)
};

/// A connection on which a backend could push the news of a search. The game polls its ticket instead.
class MatchMakingSocketController {
public:
    /// Makes the client, with the token and the options as its query. It doesn't connect yet.
    void Open(std::string url, std::string token, const engine::OrderedMap<std::string, std::string>& options = {});
    void Connect();
    void Close();

    std::unique_ptr<engine::SocketIoClient> Socket;
};

} // namespace arena
