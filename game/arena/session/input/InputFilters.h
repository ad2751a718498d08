#pragma once
#include "engine/core/Task.h"
#include "engine/input/InputEvent.h"
#include "engine/view/StickKeys.h"
#include "game/arena/session/input/VirtualControls.h"

#include <array>
#include <map>
#include <set>

// The two sources of `UserActionInput`, which the local player's `InputHandler` decodes.

namespace arena {

class ArenaCharacter;

/// Builds a touch control for each of the hero's abilities, and posts what they and the movement stick say.
///
/// The attack: a tap aims by itself, a drag aims and strikes at its release, and a press that rests keeps striking.
/// A skill is cast at its release, unless the finger has left its button or has brought its stick back to the middle.
class LocalUIVirtualInputFilter final : public engine::Component {
public:
    static constexpr int slotCount = 3;

    std::vector<engine::Ref<engine::SceneObject>> spellPositions; // by slot
    std::vector<engine::Ref<engine::KeyBinding>> spellKeys;       // likewise
    engine::Ref<engine::SceneObject> normalAttackPosition;
    engine::Ref<MovementUIJoystick> movementUIJoystick;
    int attackHoldingThreshold = 0; // milliseconds
    REFLECT(LocalUIVirtualInputFilter, spellPositions, spellKeys, normalAttackPosition, movementUIJoystick,
            attackHoldingThreshold)

    void Active(bool value) { GetObject().SetActive(value); }
    /// The new controls replace the old ones, but a slot that this hero lacks keeps its control.
    engine::Task<> RegisterSpellController(engine::Ref<ArenaCharacter> hero);

    // Null while there is none.
    BaseSpellUIVirtualController* NormalAttackController() const { return normalAttackJoystick.Get(); }
    BaseSpellUIVirtualController* SpellController(int slot) const { return spellController.at(slot).Get(); }

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;

private:
    using Control = engine::Ref<BaseSpellUIVirtualController>;

    engine::Task<> CreateNormalAttackController(engine::Ref<AArenaSpell> spell);
    engine::Task<> CreateSpellController(int slot, engine::Ref<AArenaSpell> spell);
    void BindKeys(BaseSpellUIVirtualController& control, int slot) const;

    void RepeatWhatIsHeld();
    void OnMovementDragging(glm::vec2 direction);
    engine::Task<> OnAttackPressDown();
    void OnAttackDragging(glm::vec2 direction);
    void OnAttackEndDragging(glm::vec2 direction);
    void OnSpellPressDown(int slot);
    void OnSpellPressUp(int slot, bool validInput);
    void OnSpellDragging(int slot, glm::vec2 direction);
    void OnSpellEndDragging(int slot, glm::vec2 direction);

    Control normalAttackJoystick;
    std::array<Control, slotCount> spellController;
    std::array<bool, slotCount> spellDraggedStatus{}; // the stick has left its middle since its press
    bool isDraggedAttack = false;                     // likewise
    bool isHoldingAttack = false;
    double nextRepeat = 0;
    engine::CancelSource detectHoldingAttackSource;
};

/// Arrows walk, A attacks, and Q, W and E cast, all without aiming. The shipped scene has none: its keys work the touch
/// controls.
class LocalKeyboardInputFilter final : public engine::Component {
public:
    REFLECT(LocalKeyboardInputFilter)

    static bool IsKeyboardMovementHold();

    void OnFrame() override;

private:
    enum class Stroke { None, Pressed, Released };

    /// Asked once a frame for each key.
    Stroke StrokeOf(char letter);
    void ActionInput();
    void MovementInput();

    std::set<char> heldLetters;
    bool isKeyBoardInputUp = false; // the stop after the last hold was posted
};

} // namespace arena
