#pragma once
#include "engine/core/Task.h"
#include "game/hud/tutorials/BaseTutorial.h"

namespace game {

/// A tutorial of the main menu. It introduces a feature, then points at one real button after another; each button
/// opens the next screen, which offers the next step. When the menu is left, it begins anew next time.
class LobbyTutorial : public BaseTutorial {
public:
    using BaseTutorial::BaseTutorial;

    void Interrupt() override;

protected:
    /// Step 0; a tap leads to step 1.
    void Introduce(engine::SceneObject& feature);
    /// Frames the control and puts the hand on it.
    void PointAt(engine::SceneObject& control, E_TutMask mask, const std::string& text, const std::string& option = {});
    /// The button's next click takes the hint away and then runs `then`. Counts the step as done.
    void AwaitClick(engine::Button& button, std::function<void()> then = {});

private:
    void OnAwaitedClick();
    void ForgetClick();

    engine::Ref<engine::Button> awaitedButton;
    std::function<void()> afterClick;
};

/// Joining the campaign.
class Tutorial3 final : public LobbyTutorial {
public:
    explicit Tutorial3(TutorialSystem& system) : LobbyTutorial(system, E_Tutorial::Tutorial3) {}

    bool HasScreens() const override;

private:
    void RunStep(int step) override;
    engine::Task<> ShowFirstChapter();
    void PointAtPlay();

    bool wasTouched = false;
};

/// Levelling and equipping a hero.
class Tutorial4 final : public LobbyTutorial {
public:
    explicit Tutorial4(TutorialSystem& system) : LobbyTutorial(system, E_Tutorial::Tutorial4) {}

    bool HasScreens() const override;

private:
    void RunStep(int step) override;
    void PointAtTab(engine::SceneObject* tab, const std::string& text, std::string_view name,
                    std::function<void()> then);
    engine::Task<> WaitForLevelUp();
    engine::Task<> Finish();
};

/// Entering the adventure mode.
class Tutorial5 final : public LobbyTutorial {
public:
    explicit Tutorial5(TutorialSystem& system) : LobbyTutorial(system, E_Tutorial::Tutorial5) {}

    bool HasScreens() const override;

private:
    void RunStep(int step) override;
};

} // namespace game
