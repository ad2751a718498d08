#pragma once
#include "engine/core/Task.h"
#include "engine/data/OrderedMap.h"

#include <string>
#include <string_view>

namespace game {

/// What stands behind the "?" of a link, as it came: nothing is decoded.
using LinkQuery = engine::OrderedMap<std::string, std::string>;

namespace sdk {

/// How the browser and the wallet app give their answers to the game.
class Utils {
public:
    /// Waits for a link that begins so. For "http://localhost:PORT/..." the game listens there itself meanwhile.
    /// A link that never comes is waited for until the caller cancels.
    static engine::Task<LinkQuery> WaitDeepLinkQueryCallback(std::string startWith, engine::CancelToken cancel = {});

    static LinkQuery QueryOf(std::string_view link);
};

} // namespace sdk

} // namespace game
