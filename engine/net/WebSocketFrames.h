#pragma once
#include <string>
#include <string_view>
#include <vector>

struct wslay_event_context;

namespace engine {

/// One end of a WebSocket after its opening handshake: turns bytes into texts and texts into bytes, and answers pings.
/// Its owner moves the bytes. Binary messages are dropped.
class WebSocketFrames {
public:
    static constexpr std::size_t largestMessage = 1'000'000; // bytes

    /// The `Sec-WebSocket-Accept` that answers a `Sec-WebSocket-Key`.
    static std::string AcceptFor(std::string_view key);

    enum class Side { Client, Server };
    explicit WebSocketFrames(Side side);
    ~WebSocketFrames();
    WebSocketFrames(const WebSocketFrames&) = delete;
    WebSocketFrames& operator=(const WebSocketFrames&) = delete;

    /// The messages that these bytes complete.
    std::vector<std::string> Receive(std::string_view bytes);
    void Send(std::string_view text);
    /// The peer has closed it, broken the protocol or sent too much.
    bool HasEnded() const;

    std::string output; // for the peer; the owner erases what it has sent

private:
    wslay_event_context* context = nullptr;
    std::string_view input;
    std::vector<std::string> received;
    bool hasFailed = false;
};

} // namespace engine
