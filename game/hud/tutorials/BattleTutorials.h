#pragma once
#include "engine/core/Task.h"
#include "game/hud/tutorials/BaseTutorial.h"

namespace game {

class InGameWindow;
class ModifiedJoystick;

/// The intro. It leads straight into the battle tutorial.
class Tutorial1 final : public BaseTutorial {
public:
    explicit Tutorial1(TutorialSystem& system) : BaseTutorial(system, E_Tutorial::Tutorial1) {}

    void OnUpdate() override;
    void Complete() override;

private:
    void RunStep(int step) override;
};

/// Teaches walking, shooting, three skills and the gate in a dungeon of its own. The monsters stand still while a
/// lesson waits. A lesson is passed through its stick, whether a finger or a key works that.
class Tutorial2 final : public BaseTutorial {
public:
    /// Who offers them: the login, the controller, the HUD, each monster, each wave (three), the cleared floor, the
    /// gate, and the HUD of the second floor.
    enum Step { Load, SetUp, Walk, Shoot, WeaponSkill, Dash, Ultimate, Gate, NextFloor, ClearFloor, Done };

    explicit Tutorial2(TutorialSystem& system);

    void Active(int step) override;
    void OnUpdate() override;
    void Interrupt() override;

private:
    void RunStep(int step) override;
    void LoadDungeon();
    void SetUpLevel();
    void TeachWalking();
    engine::Task<> TeachShooting();
    engine::Task<> StepSkill(engine::Ref<ModifiedJoystick> skill, std::string desc, std::string keys, bool isMoveHand);
    engine::Task<> ShowGate();
    engine::Task<> AskToClearFloor();

    /// Stops the hero and gives the monsters time to appear, with the input blocked; then they stand still.
    engine::Task<> Pause();
    void DisableInteraction();
    void ShowVfxTriggerPos();
    void MarkGate();
    void MarkHero();

    void Await(ModifiedJoystick* stick);
    void OnStickPressed();
    void OnStickReleased();
    void OnAnyPress();
    void FinishLesson();

    engine::Ref<InGameWindow> ingameWindow;
    engine::Ref<ModifiedJoystick> awaitedStick;
    float originCamSpeed = 0;
    bool isActiveTut3 = false; // the shooting lesson has begun; every monster offers it
    bool isDown = false;       // the awaited stick is pressed
    bool awaitsAnyPress = false;
};

} // namespace game
