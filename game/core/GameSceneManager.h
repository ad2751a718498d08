#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"
#include "game/core/SceneLoadParameters.h"
#include "game/core/Singleton.h"

#include <memory>

namespace game {

/// Changes scenes, one at a time, and tells of it on the event bus: `SceneStartLoading`, `SceneBeingLoading` with each
/// frame's percentage up to 100, and `SceneFinishLoading` once the new scene is there.
class GameSceneManager : public helper::PersistentSingleton<GameSceneManager> {
public:
    /// Ignored while a load runs that can't be interrupted.
    void LoadScene(std::shared_ptr<SceneLoadParameters> parameters);
    /// Ends with the load, or at once when it is ignored.
    engine::Task<> LoadSceneAsync(std::shared_ptr<SceneLoadParameters> parameters);

    /// Posted in place of `SceneFinishLoading` when the running load fails. The old scene is still there.
    static inline const engine::PerApp<engine::Event<const std::exception&>> onLoadFailed;

    /// The scene of the last finished load.
    SceneNameType CurrentActiveScene = SceneNameType::BeforeSplash;
    std::shared_ptr<const SceneLoadParameters> lastSceneLoadParameters; // its request; none before the first

private:
    engine::Task<> Load(std::shared_ptr<SceneLoadParameters> parameters);
    void Forget(const std::shared_ptr<SceneLoadParameters>& parameters);

    std::shared_ptr<SceneLoadParameters> currentSceneLoadParameters; // none when no load runs
};

} // namespace game
