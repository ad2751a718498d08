#pragma once
#include "engine/data/Reflect.h"
#include "game/core/ResetHooks.h"
#include "game/core/SingletonScriptableObject.h"
#include "game/core/UINameType.h"

#include <memory>

namespace engine {
struct WindowProperties;
}

namespace game {

/// What the main menu begins with. Whoever leads the player there may choose another window for that one time.
class MainMenuSceneData : public SingletonScriptableObject<MainMenuSceneData>,
                          public IResetOnStartPlay,
                          public IResetOnBuild {
public:
    UINameType DefaultStartedWindow = UINameType::MainMenuWindow;
    REFLECT(MainMenuSceneData, (DefaultStartedWindow, AsName))

    bool useOverrideStartedWindow = false;
    UINameType overrideStartedWindowType = UINameType::Undefined;
    std::shared_ptr<engine::WindowProperties> overrideStartedWindowProperties;

    /// Opens what the player left for a run, above the lobby. Whoever starts the run sets it.
    std::function<void()> continueAt;

    void StartWith(UINameType window, std::shared_ptr<engine::WindowProperties> properties = nullptr) {
        useOverrideStartedWindow = true;
        overrideStartedWindowType = window;
        overrideStartedWindowProperties = std::move(properties);
    }
    void Clear() {
        useOverrideStartedWindow = false;
        continueAt = nullptr;
    }
    void ResetOnStartPlay() override { Clear(); }
    void ResetOnBuild() override { Clear(); }
};

} // namespace game
