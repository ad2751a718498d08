#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/ui/panels/BasePanel.h"

#include <functional>

namespace game {

/// Covers everything while a scene is loaded by its key in the catalogue.
class SceneTransition final : public BasePanel, public IBackClickHandler {
public:
    engine::Ref<engine::Slider> slider;
    engine::Ref<engine::Text> txtPercent;
    engine::Ref<engine::Text> txtNote;
    REFLECT_DERIVED(SceneTransition, BasePanel, slider, txtPercent, txtNote)

    /// Before each load: time to let go of what only the old scene needs.
    static engine::Event<>& onBeforeSceneChange();

    /// Ignored while a change is under way. The cover stays for `delay` seconds after the load.
    static void ChangeScene(const std::string& sceneName, std::function<void()> onSceneChanged = {}, float delay = 0);
    static SceneTransition* GetTransition();
    static void UpdatePercent(float percent) { GetTransition()->SetPercentLoaded(percent); }

    void SetNote(const std::string& note);
    /// From 0 to 1.
    void SetPercentLoaded(float percent);
    void BackClick() override {}

private:
    engine::Task<> ProcessChangeScene(std::string sceneName, std::function<void()> onSceneChanged, float delay);
    engine::Task<> Load(std::string sceneName);

    bool loadingNewScene = false;
};

} // namespace game
