#pragma once
#include "engine/core/Task.h"
#include "game/sdk/Utils.h"

#include <string>

namespace engine {
class Classes;
}

namespace game {

/// Starts the maker's SDKs and hands over to the maker's wallet app.
class KovexSDK {
public:
    /// Makes the clients ready and goes on with the stored sign-in. May run any number of times.
    static engine::Task<> InitAsync();

    static bool KovexAppInstalled();
    /// Opens a page of the wallet app and waits for its answer, a link of the game's scheme that begins with
    /// `hostResponse`.
    static engine::Task<LinkQuery> CallKovexApp(std::string hostRequest, std::string hostResponse,
                                                engine::CancelToken cancel = {});
};

class AutoInitialize {
public:
    /// The program calls this before its first scene.
    static void OnLoad();
};

void AddSdkClasses(engine::Classes& classes);

} // namespace game
