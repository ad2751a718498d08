#pragma once
#include "game/arena/world/controls/SpellControls.h"

// The controls of skills that show more than a cooldown.

namespace arena {

/// Keeps aiming while the shot charges, and is covered only once it is loosed.
class ArthurSkill1Joystick final : public SpellUIJoystick {
public:
    REFLECT_DERIVED(ArthurSkill1Joystick, SpellUIJoystick)

protected:
    void SetSpellState(int state) override;
    void SpellChangeToCasting() override {}
    bool CanDrag() const override;
};

/// Shows as a ring how long the buff of a `SelfBuffSpell` still lasts.
class SelfBuffSpellButton : public SpellUIButton {
public:
    REFLECT_DERIVED(SelfBuffSpellButton, SpellUIButton)

    void SetData(int index, AArenaSpell* newSpell) override;

private:
    void OnSelfBuffDurationUpdate(float remainDuration, float originDuration);

    engine::CancelSource buffDurationFillSource;
};

class BuckSkill1Button final : public SelfBuffSpellButton {
public:
    REFLECT_DERIVED(BuckSkill1Button, SelfBuffSpellButton)
};

class BufenoSkill2Button final : public SelfBuffSpellButton {
public:
    REFLECT_DERIVED(BufenoSkill2Button, SelfBuffSpellButton)
};

class FoxSkill2Button final : public SelfBuffSpellButton {
public:
    REFLECT_DERIVED(FoxSkill2Button, SelfBuffSpellButton)
};

class LySkill2Button final : public SelfBuffSpellButton {
public:
    REFLECT_DERIVED(LySkill2Button, SelfBuffSpellButton)
};

class LySkill3Button final : public SelfBuffSpellButton {
public:
    REFLECT_DERIVED(LySkill3Button, SelfBuffSpellButton)
};

/// Covers one of Jack's skills while it is ready but another has his head.
template <class Control>
class JackSkillControl : public Control {
public:
    engine::Ref<engine::SceneObject> lockCover;

    void SetData(int index, AArenaSpell* newSpell) override;
    void OnSpellStateChange(int spellState) override;

private:
    void OnLockStatusChanged(bool isLocked);

    bool isReady = false; // as last told; the spell's own state is synced a little later
};

class JackSkill1Button final : public JackSkillControl<SpellUIButton> {
public:
    REFLECT_DERIVED(JackSkill1Button, SpellUIButton, lockCover)
};

class JackSkill2Joystick final : public JackSkillControl<SpellUIJoystick> {
public:
    REFLECT_DERIVED(JackSkill2Joystick, SpellUIJoystick, lockCover)
};

} // namespace arena
