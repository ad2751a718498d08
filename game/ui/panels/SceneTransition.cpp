/*
 * Runs a scene change behind a panel in the top container. `ChangeScene` fetches the cover and
 * starts one coroutine on it, which loads the scene while the slider follows the progress, calls
 * the callback, waits for the delay and turns the cover off. `loadingNewScene` is set for that
 * whole stretch, and calls made meanwhile are dropped together with their callbacks.
 */
#include "game/ui/panels/SceneTransition.h"

#include "engine/assets/Catalogue.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Scenes.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/ui/ScreenViews.h"
#include "game/ui/panels/PanelM.h"

using namespace engine;

namespace game {
namespace {

const PerApp<Event<>> beforeSceneChange;

} // namespace

Event<>& SceneTransition::onBeforeSceneChange() {
    return *beforeSceneChange;
}

SceneTransition* SceneTransition::GetTransition() {
    return PanelM::KeepOnTop<SceneTransition>();
}

void SceneTransition::ChangeScene(const std::string& sceneName, std::function<void()> onSceneChanged, float delay) {
    SceneTransition* cover = GetTransition();
    if (!cover->loadingNewScene) Start(cover->ProcessChangeScene(sceneName, std::move(onSceneChanged), delay));
}

// The parameters are values because the coroutine runs on after `ChangeScene` has returned; a
// reference to the caller's string could dangle after the first wait.
Task<> SceneTransition::ProcessChangeScene(std::string sceneName, std::function<void()> onSceneChanged, float delay) {
    loadingNewScene = true;
    SetNote("");
    ScreenViews->Post({.eventName = "ChangeScene", .screenName = sceneName});
    try {
        co_await Load(sceneName);
        if (onSceneChanged) onSceneChanged();
        co_await Delay(delay);
    } catch (const std::exception& error) {
        // With the cover destroyed, the lines after the handler must not run on it, so the
        // exception leaves the coroutine here.
        if (IsDestroyed()) throw;
        // The old scene is still there: better to go on in it than behind a cover that never goes.
        Log::Error("Scene {} could not be opened: {}", sceneName, error.what());
    }
    TurnOff();
    loadingNewScene = false;
}

Task<> SceneTransition::Load(std::string sceneName) {
    co_await NextFrame();
    SetPercentLoaded(0);
    onBeforeSceneChange().Post();
    auto load = App::Current().GetScenes().Load(Catalogue::PathsOf(sceneName).front());
    do {
        SetPercentLoaded(load->Progress());
        co_await NextFrame();
    } while (!load->IsDone());
    co_await load->Finished();
    SetPercentLoaded(1);
}

void SceneTransition::SetNote(const std::string& note) {
    txtNote->text = note;
}

void SceneTransition::SetPercentLoaded(float percent) {
    slider->SetValue(percent);
    // The value is read back from the slider, so that text and bar agree: a slider at 0.456 gives
    // "46%".
    txtPercent->text = fmt::format("{:.0f}%", slider->Value() * 100);
}

} // namespace game
