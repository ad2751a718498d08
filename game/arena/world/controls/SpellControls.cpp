/*
 * Shows a spell as a button or a stick and turns touches into callbacks that carry the control's
 * `Index`. `SetData` binds the spell and shows its present state; later states arrive at
 * `SetSpellState`, and corrected cooldowns at `OnSpellCooldownSet`. Sticks build on the button: a
 * press clears the aim, a drag sets it and a release reports it. Cooldowns run as a coroutine,
 * which the next one replaces.
 */
#include "game/arena/world/controls/SpellControls.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Time.h"
#include "game/arena/abilities/framework/ActiveSpell.h"
#include "game/arena/abilities/framework/SpellIndicators.h"
#include "game/arena/abilities/weapons/INftNormalAttackSpell.h"
#include "game/arena/world/hud/ShowSprite.h"

#include <glm/geometric.hpp>

using namespace engine;

namespace arena {

// The button

void SpellUIButton::SetData(int index, AArenaSpell* newSpell) {
    Index = index;
    if (!newSpell || !newSpell->SpellData()) {
        // A spell without data is passed on as null, because the other methods read `SpellData()`
        // without a test.
        BaseSpellUIVirtualController::SetData(index, nullptr);
        return Log::Error("Spell is null {} or spell.SpellData is null True", newSpell ? "False" : "True");
    }
    ShowSprite(*spellIcon, newSpell->SpellData()->iconPath);
    BaseSpellUIVirtualController::SetData(index, newSpell);
    SyncSpellState(newSpell->CurrentState());
}

void SpellUIButton::Release() {
    BaseSpellUIVirtualController::Release();
    Destroy(&GetObject());
}

bool SpellUIButton::CanPressDown() const {
    return Spell()->CurrentState() == BaseSpellState::Idle;
}

void SpellUIButton::OnPointerDown(const Pointer& pointer) {
    Widget::OnPointerDown(pointer);
    if (!Spell() || !CanPressDown()) return;
    ShowIndicator(true);
    if (onPressDown) onPressDown(Index);
}

void SpellUIButton::OnPointerUp(const Pointer& pointer) {
    Joystick::OnPointerUp(pointer);
    if (!Spell()) return;
    // Not tied to `CanPressDown`: the spell may have left `Idle` during the press, and the mark
    // must still go.
    ShowIndicator(false);
    // The second argument tells whether the finger was lifted within the handle's range.
    if (onPressUp) onPressUp(Index, glm::length(OffsetOf(pointer)) <= handleRange);
}

void SpellUIButton::OnDisabled() {
    Joystick::OnDisabled();
    ShowIndicator(false); // a hero that dies while it aims hears of no release
}

SpellIndicator* SpellUIButton::Indicator() const {
    return Spell() ? Spell()->GetIndicator() : nullptr;
}

void SpellUIButton::ShowIndicator(bool isShown) const {
    if (SpellIndicator* indicator = Indicator()) isShown ? indicator->Show() : indicator->Hide();
}

void SpellUIButton::SyncSpellState(int state) {
    // The spell may be handed over in the middle of a cooldown. With 3 of 8 seconds left, the
    // count starts at 3 and the fill near 0.375, where `SetSpellState` would start from the full
    // 8.
    if (state != BaseSpellState::Cooldown) return SetSpellState(state);
    ShowCooldownCover(true);
    ChangeToCooldown(Spell()->CurrentCoolDown());
}

void SpellUIButton::SetSpellState(int state) {
    if (state == BaseSpellState::Casting) return SpellChangeToCasting();
    // Other states leave the covers as they are, so the casting cover stays until `Idle` or
    // `Cooldown`.
    if (state != BaseSpellState::Idle && state != BaseSpellState::Cooldown) return;
    ShowCastingCover(false);
    ShowCooldownCover(state == BaseSpellState::Cooldown);
    if (state == BaseSpellState::Cooldown) ChangeToCooldown(FullCooldown());
}

void SpellUIButton::OnSpellCooldownSet(int cooldown) {
    // Corrects a count that is already running. In other states its covers are hidden, and
    // entering `Cooldown` starts the count anyway.
    if (Spell()->CurrentState() == BaseSpellState::Cooldown) ChangeToCooldown(cooldown);
}

void SpellUIButton::ShowCastingCover(bool isShown) {
    if (castingCover) castingCover->SetActive(isShown);
}

void SpellUIButton::ShowCooldownCover(bool isShown) {
    cooldownCover->GetObject().SetActive(isShown);
    textCooldown->GetObject().SetActive(isShown);
}

int SpellUIButton::FullCooldown() const {
    // When a first cast ends in the frame in which it began, its state arrives ahead of the synced cooldown.
    const int synced = Spell()->GetCooldown();
    return synced > 0 ? synced : Spell()->SpellData()->cooldown;
}

void SpellUIButton::ChangeToCooldown(int millisecondsLeft) {
    const float total = static_cast<float>(FullCooldown()) / 1000;
    auto show = [this, total](float left) {
        // Cuts off the fraction: 2.9 seconds show as 2, and the last second as 0.
        textCooldown->SetNumber(static_cast<int>(left));
        cooldownCover->fill = total > 0 ? left / total : 0;
    };
    // `Restart` ends the count before, or both would write the number and the fill by turns.
    Start(CountDown(static_cast<float>(millisecondsLeft) / 1000, show, cooldownTokenSource.Restart()));
}

// `show` is taken by value, so the coroutine holds its own copy after the caller has returned.
Task<> SpellUIButton::CountDown(float seconds, std::function<void(float)> show, CancelToken replaced) {
    while (true) {
        // Never goes below zero, so the last call shows exactly 0 and the cover ends empty. A
        // count of 0 seconds shows once and ends without waiting.
        seconds = std::max(0.0f, seconds - Time::Delta());
        show(seconds);
        if (seconds == 0) co_return;
        // A replaced count ends at this wait, before it can show anything more.
        co_await NextFrame(replaced);
    }
}

// Sticks

void SpellUIJoystick::OnPointerDown(const Pointer& pointer) {
    SpellUIButton::OnPointerDown(pointer);
    // The base handler doesn't say whether it accepted the press, so its test is repeated.
    if (!Spell() || !CanPressDown()) return;
    // Drops the aim of the last press; a release without a drag then reports a zero direction.
    aim = {};
    isThumbResting = true;
    BackToOriginPosition();
}

void SpellUIJoystick::OnFrame() {
    // Without an aim the ability goes where the hero turns meanwhile.
    if (isThumbResting && IsPressed() && Indicator()) Indicator()->PointAhead();
}

bool SpellUIJoystick::CanDrag() const {
    return Spell()->CurrentState() == BaseSpellState::Idle;
}

void SpellUIJoystick::OnDrag(const Pointer& pointer) {
    if (!Spell() || !CanDrag()) return;
    // Must come before `input` is read, as it works out the stick's new position.
    Joystick::OnDrag(pointer);
    isThumbResting = false;
    aim = input;
    if (SpellIndicator* indicator = Indicator()) indicator->SetDirection({aim, 0});
    ReportDrag();
}

void SpellUIJoystick::ReportDrag() {
    if (!IsZeroDirection(aim) && onDragging) onDragging(Index, aim);
}

void SpellUIJoystick::OnPointerUp(const Pointer& pointer) {
    // Listeners hear `onPressUp` first and the aim after it.
    SpellUIButton::OnPointerUp(pointer);
    if (Spell() && onEndDragging) onEndDragging(Index, aim);
}

void NormalAttackUIJoystick::ReportDrag() {
    const bool isResting = IsZeroDirection(aim);
    // Back in the middle, the stick hides its mark although the finger is still down.
    ShowIndicator(!isResting);
    // A mark that comes back points where the hero faces.
    if (!isResting && Indicator()) Indicator()->SetDirection({aim, 0});
    const bool wasResting = std::exchange(isTriggerZeroDragging, isResting);
    // A rest is reported once, unlike in the base, which leaves it out: aims of a, zero, zero, b
    // give calls with a, zero, b. The listener so learns that aiming has ceased.
    if (!(isResting && wasResting) && onDragging) onDragging(Index, aim);
}

void NftNormalAttackUIJoystick::SetData(int index, AArenaSpell* newSpell) {
    NormalAttackUIJoystick::SetData(index, newSpell);
    auto* attack = dynamic_cast<INftNormalAttackSpell*>(Spell());
    // Also ends here when the base refused the spell, since the cast of a null pointer is null.
    if (!attack) return;
    attack->onStackChanged.Add(this, &NftNormalAttackUIJoystick::OnStackChanged);
    // The event tells only of changes, so the present count is drawn at once.
    OnStackChanged(attack->CurrentStack(), attack->MaxStack());
}

void NftNormalAttackUIJoystick::OnStackChanged(int currentStack, int maxStacks) {
    constexpr float fillSeconds = 0.35f;
    Log::Debug("on stack changed: {} {}", currentStack, maxStacks);
    // An earlier tween would go on writing the same fills.
    tweenFillAmount.Kill();
    // 2 of 4 stacks fill half. A maximum of 0 gives 0 instead of a division by zero.
    const float wanted = maxStacks == 0 ? 0 : static_cast<float>(currentStack) / static_cast<float>(maxStacks);
    // Starts from the fill now shown, so a change during a tween makes no jump.
    tweenFillAmount = TweenValue(*this, imageNftBackground->fill, wanted, fillSeconds,
                                 [this](float fill) { imageNftBackground->fill = imageNftForeground->fill = fill; });
    // Switches with the count itself, without waiting for the fill to get there.
    nftButton->GetObject().SetActive(currentStack == maxStacks);
}

} // namespace arena
