/*
 * Runs a thrown sword that comes back, a shield of virtual hit points and a frenzy of stat
 * bonuses. In each, FinishCast starts a channel that carries the effect, and the end of the
 * channel undoes it. The throw's channel waits for the flight and then pulls the sword home, the
 * shield's ends early once damage has used it up, and the frenzy's is turned back by kills. The
 * shield's remaining points are tracked and the frenzy's modifiers rebuilt from the record, so
 * that what is taken away matches what was given.
 */
#include "game/arena/abilities/heroes/LySkills.h"

#include "engine/core/Log.h"
#include "game/arena/abilities/framework/SpellChecks.h"
#include "game/arena/abilities/heroes/SkillProjectiles.h"
#include "game/arena/abilities/weapons/MeleeAttacks.h"
#include "game/arena/core/Milliseconds.h"
#include "game/arena/entities/LyHero.h"
#include "game/arena/entities/components/CharacterAttributeController.h"
#include "game/core/MathHelper.h"

#include <algorithm>
#include <utility>

using game::MathHelper;

namespace arena {

// The throw

void LySkill1Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<LySkill1>(templates::spell, spellControllerName);
    CheckProjectile<LySwordProjectile>(check, swordProjectileId);
    check.OptionalRecord(records::vfx, swordVfxId);
    // PullSword divides by this duration to get the share of the way covered.
    check.Require(swordGoBackDuration > 0, "swordGoBackDuration must be above 0");
}

void LySkill1::SetActive(bool value) {
    HeroActiveSpell::SetActive(value);
    // Removed first whatever the value, so that switching on twice doesn't leave two listeners.
    StopListening(CoreGameplayEventID::CharacterDie, this, &LySkill1::OnCharacterDie);
    if (value) Listen(CoreGameplayEventID::CharacterDie, this, &LySkill1::OnCharacterDie);
}

void LySkill1::ProcessExecuteData(const glm::vec3& inputDirection, ArenaEntity*) {
    SelectDirection(inputDirection);
    // Keeps the throw level. A direction of (3, 1, 4) becomes (3, 0, 4), which LaunchSword
    // normalises to (0.6, 0, 0.8).
    selectedDirection.y = 0;
}

void LySkill1::ChangeToCasting() {
    // Left over from the last throw, these would make PullSword drag the new sword along the old
    // way back before its flight was over.
    isSwordTurnBackToHand = false;
    moveSwordToHandTime = 0;
    FaceSelectedDirection();
    HeroActiveSpell::ChangeToCasting();
}

void LySkill1::TriggerCast() {
    HeroActiveSpell::TriggerCast();
    // The sword leaves her hand even if the projectile can't be spawned; ChannelingUpdate shows it
    // again.
    ShowSword(false);
    LaunchSword();
}

void LySkill1::ShowSword(bool isShown) const {
    if (auto* ly = dynamic_cast<LyHero*>(spellOwner.Get())) ly->ShowSword(isShown);
}

void LySkill1::LaunchSword() {
    const LySkill1Data& data = Data();
    const glm::vec3 way = Normalized(selectedDirection);
    const glm::vec3 hand = spellOwner->Position() + GetProjectileOffsetPosition(way, data.swordPositionOffset);
    lySword = SpawnProjectile<LySwordProjectile>(data.swordProjectileId, hand, engine::Rotation::Facing(way));
    if (!lySword) return;
    lySword->onFinishJourney = [skill = engine::Ref(this)] {
        if (skill) skill->OnSwordFinishJourney();
    };
    lySword->SetModelCode(heroOwner->EquippedWeaponData()->graphicCode);
    // The handler isn't taken off when the sword turns back, so the return can hurt as well.
    lySword->onHit.Add(this, &LySkill1::OnSwordHit);
    lySword->Launch({.lifeTime = data.swordFlyLifeTime, .speed = data.swordFlySpeed});
    swordVfx.Show(data.swordVfxId, *lySword);
}

void LySkill1::OnSwordHit(ArenaEntity& entity, ArenaProjectile&) {
    if (ValidateTarget(&entity)) ApplyDamage(RawDamage(), entity);
}

// Ends the outward flight. The turning point is stored because PullSword works out each position
// from it and not from the previous one.
void LySkill1::OnSwordFinishJourney() {
    lySword->TurnBackToHand();
    swordMoveBackInitPosition = lySword->Position();
    isSwordTurnBackToHand = true;
}

void LySkill1::ChannelingUpdate(float delta) {
    // Without a sword, as after a failed spawn, there is nothing to wait for and the channel ends
    // at its first update.
    if (lySword && !PullSword(delta)) return;
    ShowSword(true);
    RemoveSword();
    FinishChannel();
}

// Answers false while the sword still flies outward, and then moves it a step at each update until
// the time is up.
bool LySkill1::PullSword(float delta) {
    if (!isSwordTurnBackToHand) return false;
    const int duration = Data().swordGoBackDuration;
    moveSwordToHandTime = CountUp(moveSwordToHandTime, delta, duration);
    // Relies on CountUp stopping exactly at the duration.
    if (moveSwordToHandTime == duration) return true;

    // Read afresh at each update, so the sword finds her even if she has moved. After 120 of 400
    // milliseconds the share is 0.3, and the sword is three tenths of the way from the turning
    // point to her.
    const glm::vec3 home = spellOwner->Position();
    const float share = static_cast<float>(moveSwordToHandTime) / static_cast<float>(duration);
    lySword->SetPosition(glm::mix(swordMoveBackInitPosition, home, share));
    // Points from her to the sword, so it faces outward while it travels inward.
    lySword->SetRotation(engine::Rotation::Facing(lySword->Position() - home));
    return false;
}

// Serves both the catch and her death, so it must cope with a sword that is already gone.
void LySkill1::RemoveSword() {
    swordVfx.Hide();
    if (lySword) lySword->SetRemoved();
}

void LySkill1::OnCharacterDie(const CharacterDieData& data) {
    if (data.victim == spellOwner.Get()) RemoveSword();
}

// The shield

void LySkill2Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<LySkill2>(templates::spell, spellControllerName);
    check.Record(records::vfx, vfxShieldId);
}

void LySkill2::TriggerCast() {
    SelfBuffSpell::TriggerCast();
    shieldVfx.Show(Data().vfxShieldId, *spellOwner);
    // With 2000 hit points and 30 percent the shield holds 600. The amount is fixed here and
    // doesn't follow later changes of the stat.
    buffedVirtualHp = OwnerStat(CharacterStatType::HP) * static_cast<float>(Data().virtualHpPercent) / 100;
    AddVirtualHp(buffedVirtualHp);
    spellOwner->onUnitTakeDamage.Add(this, &LySkill2::OnCharacterTakeDamage);
    ReportSelfBuff();
}

// Works on the current total, so virtual hit points from other sources stay. A negative amount
// takes points back.
void LySkill2::AddVirtualHp(float amount) const {
    CharacterAttributeController& attributes = spellOwner->Attributes();
    attributes.SetCurrentVirtualHp(attributes.CurrentVirtualHP() + amount);
}

void LySkill2::FinishCast() {
    // Frees her to use other spells while the channel runs. LySkill1 leaves this out, which is why
    // she can't fight during the throw.
    spellOwner->ClearCastingSpell(*this);
    StartChannel();
}

void LySkill2::OnCharacterTakeDamage(IArenaAttackableEntity&, float damage) {
    // From 600, a hit of 250 leaves 350 and one of 400 then leaves 0. Stopping at 0 is what lets
    // the next line compare exactly.
    buffedVirtualHp = std::max(buffedVirtualHp - damage, 0.0f);
    if (buffedVirtualHp == 0) FinishChannel();
}

void LySkill2::FinishChannel() {
    SelfBuffSpell::FinishChannel();
    RemoveShield();
}

void LySkill2::RemoveShield() {
    spellOwner->onUnitTakeDamage.Remove(this, &LySkill2::OnCharacterTakeDamage);
    // Takes back only what damage has left, say 350 of 600. The exchange clears the count, so a
    // second call takes nothing more.
    if (buffedVirtualHp > 0) AddVirtualHp(-std::exchange(buffedVirtualHp, 0));
    shieldVfx.Hide();
}

// Reaches further than the base version, which acts only before the trigger: the shield may
// already be up while the cast is still running, so it is removed first. Once the channel has
// begun, a cancel changes nothing.
void LySkill2::Cancel() {
    if (CurrentState() != BaseSpellState::Casting) return;
    RemoveShield();
    EndExecution();
}

// The frenzy

void LySkill3Data::Check(RecordCheck& check) const {
    ScriptableBaseSpellData::Check(check);
    check.Template<LySkill3>(templates::spell, spellControllerName);
    check.OptionalRecord(records::vfx, auraVfxId);
}

void LySkill3::DoSetSpellOwner(engine::Ref<ArenaCharacter> character) {
    SelfBuffSpell::DoSetSpellOwner(character);
    lyHero = dynamic_cast<LyHero*>(character.Get());
    if (!lyHero) return;
    // The hero may outlive the skill, so the callback holds a Ref and tests it.
    lyHero->onNormalAttackSpellKill = [skill = engine::Ref(this)] {
        if (skill) skill->OnNormalAttackKill();
    };
}

void LySkill3::TriggerCast() {
    SelfBuffSpell::TriggerCast();
    currentChannelTime = 0; // a kill may come before the channel has begun
    ApplyEffect(true);
    ReportSelfBuff();
}

void LySkill3::FinishCast() {
    spellOwner->ClearCastingSpell(*this);
    StartChannel();
}

void LySkill3::FinishChannel() {
    // Before the trigger no bonuses were added, and removing them then would take away what she
    // never got.
    if (castFrameTriggered) ApplyEffect(false);
    SelfBuffSpell::FinishChannel();
}

// Called once to add and once to remove, so it must give the same values both times. It therefore
// reads the record alone and no state of the current use.
std::array<CharacterStatModifier, 3> LySkill3::Modifiers() const {
    const LySkill3Data& data = Data();
    return {{{.stat = CharacterStatType::AtkSpeed, .flatBonus = data.bonusAttackSpeed},
             {.stat = CharacterStatType::ATK,
              .flatBonus = static_cast<float>(data.bonusAttackFlatDamage),
              .percentBonus = static_cast<float>(data.bonusAttackPercentDamage)},
             {.stat = CharacterStatType::MoveSpeed, .percentBonus = static_cast<float>(data.bonusMoveSpeedPercent)}}};
}

void LySkill3::ApplyEffect(bool isOn) {
    // Cleared at both ends, so each use starts with the full allowance for kills.
    addedBonusTime = 0;
    // Her weapon may have brought an attack that has no stronger form.
    if (auto* attack = dynamic_cast<LyAttackSpell*>(spellOwner->GetNormalAttackSpell())) attack->SetEnhanced(isOn);
    if (lyHero) lyHero->SetActiveSkill3(isOn);
    if (isOn) {
        spellOwner->AddStatModifiers(Modifiers());
        auraVfx.Show(Data().auraVfxId, *spellOwner);
    } else {
        spellOwner->RemoveStatModifiers(Modifiers());
        auraVfx.Hide();
    }
}

void LySkill3::OnNormalAttackKill() {
    const LySkill3Data& data = Data();
    if (!lyHero->IsAffectingSkill3() || addedBonusTime == data.maxBonusDuration) return;
    // With a bonus of 2000 and a limit of 7000 the count goes 2000, 4000, 6000, 7000. The fourth
    // kill still turns the channel back by 2000, and the fifth is refused above.
    addedBonusTime = std::min(addedBonusTime + data.killBonusDuration, data.maxBonusDuration);
    engine::Log::Debug("before reduce channel time: {}", CurrentChannelTime());
    // Less time passed means more time left. A kill 400 milliseconds in, with a bonus of 1000,
    // goes back to 0 and gains only 400, though the full 1000 is counted against the limit.
    currentChannelTime = std::max(CurrentChannelTime() - data.killBonusDuration, 0);
    engine::Log::Debug("reduced channel time: {}", CurrentChannelTime());
    ClientRpcUpdateSelfBuff(CurrentChannelTime(), ClockTime());
}

// Observers take the full duration from their own record, so only the time passed and the clock
// are sent. Without a record there is nothing to show.
void LySkill3::DoUpdateSelfBuff(int channelTime, std::int64_t serverTime) {
    if (spellData) RaiseSelfBuffDuration(serverTime, spellData->channelDuration, channelTime);
}

} // namespace arena
