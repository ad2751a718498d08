/*
 * Turns touch gestures and key strokes into `UserActionInput` posts. On the touch side,
 * `RegisterSpellController` starts the loading of a control for each ability, and the control's
 * callbacks then post aiming, holding and release. A press resets the flags, a drag sets them, and
 * the release reads them to tell a tap from a drag. `OnFrame` repeats held sticks between
 * callbacks. The keyboard side polls its keys each frame and posts on its own, with no control in
 * between.
 */
#include "game/arena/session/input/InputFilters.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "engine/ui/UiInput.h"
#include "game/arena/abilities/framework/ArenaSpell.h"
#include "game/arena/abilities/framework/SpellIndicators.h"
#include "game/arena/core/InputData.h"

using namespace engine;

namespace arena {
namespace {

constexpr int normalAttackIndex = -1;
constexpr glm::vec2 noDirection{0};

// The payload must fit the type, since `InputHandler` reads it with `std::get`, which throws on
// another alternative: a direction for movement and attacks, `SpellInputData` for skills.
void PostInput(UserInputType type, decltype(UserInputData::inputData) payload = {}) {
    Post(NetworkEventID::UserActionInput, UserInputData{type, payload});
}

/// None when the record names no control, or the spell has gone meanwhile.
Task<Ref<BaseSpellUIVirtualController>> LoadControlOf(Ref<AArenaSpell> spell) {
    auto original =
        co_await Assets::TryLoadAsync<BaseSpellUIVirtualController>(spell->SpellData()->virtualControllerPath);
    co_return spell ? original : nullptr;
}

// Call this last, when the new control has its spell and callbacks, because it becomes active
// here. The old one is released first, so that the two never post for the same slot.
void ReplaceControl(Ref<BaseSpellUIVirtualController>& place, BaseSpellUIVirtualController& control) {
    if (place) place->Release();
    place = &control;
    control.GetObject().SetActive(true);
}

bool IsKeyHeld(Key key) {
    return uiInput->Keys().IsHeld(key);
}

} // namespace

// Building the controls

Task<> LocalUIVirtualInputFilter::RegisterSpellController(Ref<ArenaCharacter> hero) {
    co_await NextFrame();
    co_await EndOfFrame();
    // The hero may be destroyed during the two waits.
    if (!hero) co_return;
    *aimOrigin = &hero->GetObject();
    // These tasks aren't awaited: the controls appear as their assets arrive, so they may still be
    // missing when this method has finished.
    Start(CreateNormalAttackController(hero->GetNormalAttackSpell()));
    for (int slot = 0; slot < slotCount; ++slot) {
        if (AArenaSpell* spell = hero->GetActiveSpellByIndex(slot)) Start(CreateSpellController(slot, spell));
    }
}

Task<> LocalUIVirtualInputFilter::CreateNormalAttackController(Ref<AArenaSpell> spell) {
    if (!spell || !spell->SpellData()) co_return Log::Error("Create normal attack spell error");
    const Control original = co_await LoadControlOf(spell);
    // A failed load leaves the previous control in its place.
    if (!original) co_return;

    BaseSpellUIVirtualController& control = Instantiate(*original, normalAttackPosition.Get());
    control.SetData(normalAttackIndex, spell.Get());
    // The index is dropped because there is a single attack control. The press starts a task, as
    // it has to wait to find out whether it is a hold.
    control.onPressDown = [this](int) { Start(OnAttackPressDown()); };
    control.onDragging = [this](int, glm::vec2 direction) { OnAttackDragging(direction); };
    control.onEndDragging = [this](int, glm::vec2 direction) { OnAttackEndDragging(direction); };
    ReplaceControl(normalAttackJoystick, control);
}

Task<> LocalUIVirtualInputFilter::CreateSpellController(int slot, Ref<AArenaSpell> spell) {
    if (!spell || !spell->SpellData())
        co_return Log::Error("Spell is null {} or spell.SpellData is null True", spell ? "False" : "True");
    const Control original = co_await LoadControlOf(spell);
    if (!original) co_return;

    // `at` throws if the scene lists fewer positions than slots; too few keys are tolerated, see
    // `BindKeys`.
    BaseSpellUIVirtualController& control = Instantiate(*original, spellPositions.at(slot).Get());
    control.SetData(slot, spell.Get());
    // Needs `SetData` first, as it reads the control's spell.
    BindKeys(control, slot);
    spellDraggedStatus[slot] = false;
    control.onDragging = std::bind_front(&LocalUIVirtualInputFilter::OnSpellDragging, this);
    control.onEndDragging = std::bind_front(&LocalUIVirtualInputFilter::OnSpellEndDragging, this);
    control.onPressDown = std::bind_front(&LocalUIVirtualInputFilter::OnSpellPressDown, this);
    control.onPressUp = std::bind_front(&LocalUIVirtualInputFilter::OnSpellPressUp, this);
    // The skill callbacks look their control up in `spellController[slot]`, so it must be stored
    // before the first touch.
    ReplaceControl(spellController[slot], control);
}

void LocalUIVirtualInputFilter::BindKeys(BaseSpellUIVirtualController& control, int slot) const {
    auto* keys = control.GetComponent<StickKeys>();
    // Such a control simply stays without a key.
    if (!keys || slot >= std::ssize(spellKeys)) return;
    keys->binding = spellKeys[slot];
    // A skill that is aimed at a point lands under the cursor.
    const AArenaSpell& spell = *control.Spell();
    if (dynamic_cast<SelectPositionIndicator*>(spell.GetIndicator())) keys->aimRange = spell.SpellData()->castRange;
}

// Movement

void LocalUIVirtualInputFilter::OnEnabled() {
    movementUIJoystick->onPressUp = [] { PostInput(UserInputType::StopPressingMovement); };
    movementUIJoystick->onDragging = [this](glm::vec2 direction) { OnMovementDragging(direction); };
}

void LocalUIVirtualInputFilter::OnDisabled() {
    if (!movementUIJoystick) return;
    // The callbacks are emptied so that the stick doesn't call into a disabled filter.
    movementUIJoystick->onPressUp = nullptr;
    movementUIJoystick->onDragging = nullptr;
}

void LocalUIVirtualInputFilter::OnFrame() {
    constexpr double pause = 0.25; // seconds
    if (Time::Now() < nextRepeat) return;
    // Counted from now and not from the missed time, so a frame of one second brings one repeat
    // instead of four.
    nextRepeat = Time::Now() + pause;
    RepeatWhatIsHeld();
}

/// A finger that rests says nothing, and the server lets go of the sticks of whom it doesn't hear.
void LocalUIVirtualInputFilter::RepeatWhatIsHeld() {
    const glm::vec2 way = movementUIJoystick->Direction();
    if (!IsZeroDirection(way)) PostInput(UserInputType::PressingMovement, way);
    // `isHoldingAttack` stays true after the release until the next press, hence the check that
    // the finger is still down. A hold that was never dragged repeats no direction, which leaves
    // the aim to the hero.
    if (isHoldingAttack && normalAttackJoystick && normalAttackJoystick->IsPressed())
        PostInput(UserInputType::HoldingAttack, isDraggedAttack ? normalAttackJoystick->Direction() : noDirection);
}

void LocalUIVirtualInputFilter::OnMovementDragging(glm::vec2 direction) {
    // Bringing the stick back to the middle stops the hero even while the finger stays down.
    if (IsZeroDirection(direction)) {
        Log::Debug("movement stop drag");
        return PostInput(UserInputType::StopPressingMovement);
    }
    Log::Debug("movement drag");
    PostInput(UserInputType::PressingMovement, direction);
}

// The attack

Task<> LocalUIVirtualInputFilter::OnAttackPressDown() {
    isHoldingAttack = isDraggedAttack = false;
    // A drag or a release cancels this wait, so the lines below run for a resting press only. With
    // a threshold of 300 the hold begins after 0.3 seconds.
    co_await Delay(attackHoldingThreshold / 1000.0, TimeKind::Scaled, detectHoldingAttackSource.Restart());
    isHoldingAttack = true;
    PostInput(UserInputType::HoldingAttack, noDirection);
}

void LocalUIVirtualInputFilter::OnAttackDragging(glm::vec2 direction) {
    // Stays set for the rest of the press, even if the stick returns to the middle.
    if (!IsZeroDirection(direction)) isDraggedAttack = true;
    detectHoldingAttackSource.Cancel();
    // A drag before the threshold aims until its release; one that comes after it steers the
    // strikes already going on.
    PostInput(isHoldingAttack ? UserInputType::HoldingAttack : UserInputType::AimingAttack, direction);
}

void LocalUIVirtualInputFilter::OnAttackEndDragging(glm::vec2 direction) {
    detectHoldingAttackSource.Cancel();
    // A tap ends with no direction, since small values from an undragged stick shouldn't count as
    // aim.
    PostInput(UserInputType::ReleaseAttack, isDraggedAttack ? direction : noDirection);
}

// Skills

void LocalUIVirtualInputFilter::OnSpellPressDown(int slot) {
    spellDraggedStatus[slot] = false;
    PostInput(UserInputType::AimingSpell, SpellInputData{slot});
}

void LocalUIVirtualInputFilter::OnSpellDragging(int slot, glm::vec2 direction) {
    if (spellController[slot]->IsButtonSpell()) return;
    if (!IsZeroDirection(direction)) spellDraggedStatus[slot] = true;
    PostInput(UserInputType::AimingSpell, SpellInputData{slot, direction});
}

void LocalUIVirtualInputFilter::OnSpellEndDragging(int slot, glm::vec2 direction) {
    // Sticks cast here and buttons in `OnSpellPressUp`. Each method turns the other kind away, so
    // that one release can't cast twice.
    if (spellController[slot]->IsButtonSpell()) return;
    PostInput(UserInputType::StopAimingSpell, SpellInputData{slot});
    // A tap ends at (0, 0) with the flag unset and casts; a stick dragged to (0.5, 0) and back
    // also ends at (0, 0), but with the flag set, and is called off.
    const bool isCalledOff = IsZeroDirection(direction) && spellDraggedStatus[slot];
    if (!isCalledOff) PostInput(UserInputType::ReleaseSpell, SpellInputData{slot, direction});
}

void LocalUIVirtualInputFilter::OnSpellPressUp(int slot, bool validInput) {
    if (!spellController[slot]->IsButtonSpell()) return;
    // Posted for an invalid release too, so that aiming ends even when nothing is cast.
    PostInput(UserInputType::StopAimingSpell, SpellInputData{slot});
    if (validInput) PostInput(UserInputType::ReleaseSpell, SpellInputData{slot});
}

// The keyboard

void LocalKeyboardInputFilter::OnFrame() {
    ActionInput();
    MovementInput();
}

LocalKeyboardInputFilter::Stroke LocalKeyboardInputFilter::StrokeOf(char letter) {
    // Turns a held state into strokes: `insert` succeeds in the first frame only. A key held for
    // three frames gives Pressed, None, None, and then Released. A second call in the same frame
    // would get None, as the first has used the stroke up.
    if (IsKeyHeld(Key(letter))) return heldLetters.insert(letter).second ? Stroke::Pressed : Stroke::None;
    return heldLetters.erase(letter) > 0 ? Stroke::Released : Stroke::None;
}

void LocalKeyboardInputFilter::ActionInput() {
    const Stroke attack = StrokeOf('A');
    if (attack == Stroke::Pressed) PostInput(UserInputType::AimingAttack, noDirection);
    if (attack == Stroke::Released) PostInput(UserInputType::ReleaseAttack, noDirection);

    // The place in this list is the slot: Q casts 0, W casts 1 and E casts 2, at the press and not
    // at the release.
    constexpr std::array skillLetters{'Q', 'W', 'E'};
    for (int slot = 0; slot < std::ssize(skillLetters); ++slot) {
        if (StrokeOf(skillLetters[slot]) == Stroke::Pressed)
            PostInput(UserInputType::ReleaseSpell, SpellInputData{slot});
    }
}

bool LocalKeyboardInputFilter::IsKeyboardMovementHold() {
    return std::ranges::any_of(std::array{Key::Left, Key::Right, Key::Up, Key::Down}, IsKeyHeld);
}

void LocalKeyboardInputFilter::MovementInput() {
    if (IsKeyboardMovementHold()) {
        // Opposite arrows cancel out: Left and Right give 0, yet still count as pressing. Right
        // and Up give (1, 1).
        const glm::vec2 axes(IsKeyHeld(Key::Right) - IsKeyHeld(Key::Left), IsKeyHeld(Key::Up) - IsKeyHeld(Key::Down));
        PostInput(UserInputType::PressingMovement, axes);
        isKeyBoardInputUp = false;
    } else if (!std::exchange(isKeyBoardInputUp, true)) {
        // Posted once per pause, because `exchange` marks it as done. The flag starts as false, so
        // a first frame without arrows posts a stop too.
        PostInput(UserInputType::StopPressingMovement);
    }
}

} // namespace arena
