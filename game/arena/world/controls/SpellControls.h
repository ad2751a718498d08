#pragma once
#include "engine/core/Task.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/arena/session/input/VirtualControls.h"

// The touch controls of attacks and skills. Their templates are `assets/layouts/CoreGameplay/Controls/`.

namespace arena {

class SpellIndicator;

/// A skill without an aim: it is cast when the finger lifts within `handleRange` of the middle. Shows the skill's icon,
/// its cast and its cooldown. Without a spell it ignores all input.
class SpellUIButton : public BaseSpellUIVirtualController {
public:
    engine::Ref<engine::Image> spellIcon;
    engine::Ref<engine::Image> cooldownCover;
    engine::Ref<engine::SceneObject> castingCover; // optional
    engine::Ref<engine::Text> textCooldown;
    engine::Ref<engine::Image> imageBuffFill; // of the buttons with a ring
    REFLECT_DERIVED(SpellUIButton, BaseSpellUIVirtualController, spellIcon, cooldownCover, castingCover, textCooldown,
                    imageBuffFill)

    bool IsButtonSpell() const override { return true; }
    void SetData(int index, AArenaSpell* newSpell) override;
    void OnSpellCooldownSet(int cooldown) override;
    void OnSpellStateChange(int spellState) override { SetSpellState(spellState); }
    /// Also destroys it.
    void Release() override;

    glm::vec2 CancellingDeflection() const override { return {0, 2 * handleRange}; }
    void OnPointerDown(const engine::Pointer& pointer) override;
    void OnPointerUp(const engine::Pointer& pointer) override;
    void OnDrag(const engine::Pointer& pointer) override {}
    void OnDisabled() override;

protected:
    /// As `SetSpellState`, but a cooldown goes on from where it is.
    virtual void SyncSpellState(int state);
    virtual void SetSpellState(int state);
    virtual void SpellChangeToCasting() { ShowCastingCover(true); }
    virtual bool CanPressDown() const;
    void ShowCastingCover(bool isShown);
    /// Null for a spell without one.
    SpellIndicator* Indicator() const;
    void ShowIndicator(bool isShown) const;

    /// Shows what is left of some seconds, at once and then in every frame, down to 0.
    engine::Task<> CountDown(float seconds, std::function<void(float)> show, engine::CancelToken replaced);

    int Index = 0;

private:
    void ShowCooldownCover(bool isShown);
    int FullCooldown() const;
    void ChangeToCooldown(int millisecondsLeft);

    engine::CancelSource cooldownTokenSource;
};

/// A skill that a drag aims.
class SpellUIJoystick : public SpellUIButton {
public:
    REFLECT_DERIVED(SpellUIJoystick, SpellUIButton)

    bool IsButtonSpell() const override { return false; }

    glm::vec2 CancellingDeflection() const override { return {0, 0}; }
    void OnPointerDown(const engine::Pointer& pointer) override;
    void OnPointerUp(const engine::Pointer& pointer) override;
    void OnDrag(const engine::Pointer& pointer) override;
    void OnFrame() override;

protected:
    virtual bool CanDrag() const;
    /// The stick and the aim mark have followed the finger.
    virtual void ReportDrag();

    glm::vec2 aim{0}; // outlasts the release; only an accepted press clears it

private:
    bool isThumbResting = false; // since an accepted press
};

/// Always takes a press, and shows nothing of its spell's state.
class NormalAttackUIJoystick : public SpellUIJoystick {
public:
    REFLECT_DERIVED(NormalAttackUIJoystick, SpellUIJoystick)

    void OnSpellCooldownSet(int cooldown) override {}

protected:
    void SyncSpellState(int state) override {}
    void SetSpellState(int state) override {}
    bool CanPressDown() const override { return true; }
    bool CanDrag() const override { return true; }
    void ReportDrag() override;

private:
    bool isTriggerZeroDragging = false; // the return into the dead zone was reported
};

/// With a gauge of the stacks that a blockchain weapon has gathered.
class NftNormalAttackUIJoystick final : public NormalAttackUIJoystick {
public:
    engine::Ref<engine::Image> imageNftBackground, imageNftForeground;
    engine::Ref<engine::Image> nftButton; // shown while the gauge is full
    REFLECT_DERIVED(NftNormalAttackUIJoystick, NormalAttackUIJoystick, imageNftBackground, imageNftForeground,
                    nftButton)

    void SetData(int index, AArenaSpell* newSpell) override;

private:
    void OnStackChanged(int currentStack, int maxStacks);

    engine::Tween tweenFillAmount;
};

} // namespace arena
