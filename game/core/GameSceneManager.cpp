/*
 * Runs scene loads as tasks and reports their course on the event bus. The parameters object is
 * both the request and the identity of a load: comparing it with the current one tells whether a
 * newer load has taken over.
 */
#include "game/core/GameSceneManager.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/core/events/APIEventManager.h"

namespace game {

void GameSceneManager::LoadScene(std::shared_ptr<SceneLoadParameters> parameters) {
    Start(LoadSceneAsync(std::move(parameters)));
}

engine::Task<> GameSceneManager::LoadSceneAsync(std::shared_ptr<SceneLoadParameters> parameters) {
    engine::Log::Info("Load sceneee");
    if (currentSceneLoadParameters && !currentSceneLoadParameters->CanBeInterrupted) co_return;
    currentSceneLoadParameters = parameters;
    try {
        co_await Load(parameters);
    } catch (const std::exception& failure) {
        // Has to be read before `Forget`, which clears the pointer it compares.
        const bool wasRunning = currentSceneLoadParameters == parameters;
        Forget(parameters);
        // A load that was replaced or cancelled posts no failure, but whoever awaits it still gets
        // the exception.
        if (wasRunning && !engine::WasCancelled(failure)) onLoadFailed->Post(failure);
        throw;
    }
}

engine::Task<> GameSceneManager::Load(std::shared_ptr<SceneLoadParameters> parameters) {
    EventDispatcher& dispatcher = APIEventManager::Dispatcher();
    auto load = engine::App::Current().GetScenes().Load(std::string(engine::EnumName(parameters->SceneType)));
    dispatcher.PostEvent(EventID::SceneStartLoading, parameters);
    while (!load->IsDone()) {
        // Whole percent, cut off: 0.456 becomes 45.
        parameters->Percent = std::trunc(load->Progress() * 100);
        dispatcher.PostEvent(EventID::SceneBeingLoading, parameters);
        co_await engine::NextFrame();
    }
    co_await load->Finished();
    parameters->Percent = 100;
    dispatcher.PostEvent(EventID::SceneBeingLoading, parameters);

    // Cleared before the finish event, so a listener can start the next load even when this one
    // couldn't be interrupted.
    Forget(parameters);
    lastSceneLoadParameters = parameters;
    CurrentActiveScene = parameters->SceneType;
    dispatcher.PostEvent(EventID::SceneFinishLoading, parameters);
}

void GameSceneManager::Forget(const std::shared_ptr<SceneLoadParameters>& parameters) {
    // A load that interrupted this one stays the running one.
    if (currentSceneLoadParameters == parameters) currentSceneLoadParameters = nullptr;
}

} // namespace game
