/*
 * Extends the plain spell controls for skills with more to show: a charged shot, the time left of
 * a buff, and the lock between Jack's skills. The base control handles the spell and its usual
 * states; these classes add their own covers and fills, driven by state changes and by events of
 * the spell.
 */
#include "game/arena/world/controls/HeroControls.h"

#include "game/arena/abilities/framework/ActiveSpell.h"
#include "game/arena/abilities/heroes/ArthurSkills.h"
#include "game/arena/abilities/heroes/JackSkills.h"

namespace arena {

void ArthurSkill1Joystick::SetSpellState(int state) {
    SpellUIJoystick::SetSpellState(state);
    // The step for `Casting` is empty in this class, so the cover comes only now, and the mark and
    // the stick are reset with it.
    if (state != ArthurSkill1State::ExecuteShoot) return;
    ShowCastingCover(true);
    ShowIndicator(false);
    BackToOriginPosition();
}

bool ArthurSkill1Joystick::CanDrag() const {
    const int state = Spell()->CurrentState();
    // Relies on the order of the state numbers: whatever lies from `Idle` to `Channeling` allows
    // aiming.
    return state >= BaseSpellState::Idle && state <= BaseSpellState::Channeling;
}

void SelfBuffSpellButton::SetData(int index, AArenaSpell* newSpell) {
    // `Spell()` is still the former one until the base takes the new one. Unsubscribing later
    // would miss it, and its buff would go on driving the ring.
    if (auto* skill = dynamic_cast<SelfBuffSpell*>(Spell()))
        skill->onSelfBuffDurationUpdate.Remove(this, &SelfBuffSpellButton::OnSelfBuffDurationUpdate);
    SpellUIButton::SetData(index, newSpell);
    if (auto* skill = dynamic_cast<SelfBuffSpell*>(Spell()))
        skill->onSelfBuffDurationUpdate.Add(this, &SelfBuffSpellButton::OnSelfBuffDurationUpdate);
}

void SelfBuffSpellButton::OnSelfBuffDurationUpdate(float remainDuration, float originDuration) {
    auto show = [this, originDuration](float left) {
        imageBuffFill->fill = originDuration > 0 ? left / originDuration : 0;
    };
    // `Restart` ends the countdown before, or two would write the same fill.
    Start(CountDown(remainDuration, show, buffDurationFillSource.Restart()));
}

template <class Control>
void JackSkillControl<Control>::SetData(int index, AArenaSpell* newSpell) {
    Control::SetData(index, newSpell);
    auto* skill = dynamic_cast<BaseJackSkill*>(this->Spell());
    if (!skill) return;
    skill->onLockStatusChanged.Add(this, &JackSkillControl::OnLockStatusChanged);
    isReady = skill->CurrentState() == BaseSpellState::Idle;
    // The event tells only of changes, so the present lock is asked for once.
    OnLockStatusChanged(skill->IsLocked());
}

template <class Control>
void JackSkillControl<Control>::OnSpellStateChange(int spellState) {
    isReady = spellState == BaseSpellState::Idle;
    // The cover depends on `isReady` too, so it is worked out anew although the lock hasn't
    // changed.
    if (const auto* skill = dynamic_cast<BaseJackSkill*>(this->Spell())) OnLockStatusChanged(skill->IsLocked());
    Control::OnSpellStateChange(spellState);
}

template <class Control>
void JackSkillControl<Control>::OnLockStatusChanged(bool isLocked) {
    lockCover->SetActive(isLocked && isReady);
}

// The bodies of the template are in this source file, so each base control in use must be
// instantiated here, or its users won't link.
template class JackSkillControl<SpellUIButton>;
template class JackSkillControl<SpellUIJoystick>;

} // namespace arena
