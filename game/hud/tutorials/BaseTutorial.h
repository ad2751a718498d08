#pragma once
#include "engine/core/Watched.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/hud/tutorials/UITutorial.h"

namespace game {

/// One tutorial: a counter of steps, of which it runs the current one when that is offered. Only its completion is
/// saved.
class BaseTutorial : public engine::Watched {
public:
    BaseTutorial(TutorialSystem& system, E_Tutorial id) : Id(id), tutSystem(system) {}

    const E_Tutorial Id;
    int CurStep = 0;

    virtual void Active(int step) {
        if (step != CurStep) return;
        tutSystem.CurTutActive = this;
        RunStep(step);
    }
    /// Every frame, while it is the active tutorial.
    virtual void OnUpdate() {}
    virtual void Complete() { tutSystem.CompleteTut(Id); }
    /// The scene is left: whatever the step waits for won't come.
    virtual void Interrupt() { EndTasks(); }
    virtual bool HasScreens() const { return true; }

protected:
    virtual void RunStep(int step) = 0;
    UITutorial& Overlay() const { return *tutSystem.uiTutorial; }

    TutorialSystem& tutSystem;
};

} // namespace game
