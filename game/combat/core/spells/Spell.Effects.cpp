// What a spell does to one unit: damage, buffs, and what is seen and heard of it.
#include "game/combat/core/spells/Spell.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/spells/SpellActions.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/combat/core/spells/SpellHelper.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/scripts/perks/CharacterNFTSpell.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/BuffAddData.h"
#include "game/content/rows/CharacterData.h"
#include "game/core/GameHelper.h"
#include "game/presentation/effects/VfxManager.h"
#include "game/presentation/sounds/SfxManager.h"

#include <algorithm>

namespace game {
namespace {

/// Belongs to nobody: the buff comes even when its caster has gone meanwhile.
engine::Task<> GrantBuffAfter(float seconds, TakeBuffParameters request) {
    co_await engine::Delay(seconds);
    GameplayHelper::TriggerTakeBuffAction(request);
}

std::vector<int> JoinBuffLists(Spell::Ids cast, Spell::Ids channel, Spell::Ids hit) {
    std::vector<int> all;
    for (Spell::Ids list : {cast, channel, hit}) all.insert(all.end(), list.begin(), list.end());
    return all;
}

} // namespace

void Spell::HitTarget(const std::shared_ptr<CastInfo>& cast, AttackableUnit* target, SpellProjectile* projectile,
                      ApplyEffectType phase) {
    if (!cast || !Has(SpellData.ApplyEffectType, phase)) return;
    if (!SpellHelper::IsValidTarget(cast->From.Get(), target, SpellData.TargetFilterFlags)) return;
    // A projectile deals the damage of its own cast, but grants the buffs of the latest.
    const CastInfo& latest = castInfo ? *castInfo : *cast;
    ApplyEffect(cast, *target, projectile, GetListEffectBuffByPhase(latest.AffectBuffs, *this, phase));
}

void Spell::ApplyEffect(const std::shared_ptr<CastInfo>& cast, AttackableUnit& target, SpellProjectile* projectile,
                        Ids buffs) {
    if (!Owner) return;
    SpellActionParameter hit = CreateHit(cast, &target, projectile);
    bool isDodged = false;
    hit.Callback = [this, &isDodged](DamageResults results) { // is called before the hit returns, and keeps this spell
        isDodged = std::ranges::any_of(results, &SpellDamageActionCallbackParameters::IsMissed);
        OnSpellActionCallback(results);
    };

    const SpellActionFlag actions = SpellData.ActionFlags;
    if (Has(actions, SpellActionFlag::Damage)) ApplyDamageEffect(hit);
    if (Has(actions, SpellActionFlag::Heal)) ApplyHealEffect(hit);
    if (Has(actions, SpellActionFlag::Buff) && !isDodged) ApplyBuffEffect(hit, buffs);
    if (Has(actions, SpellActionFlag::Custom)) ApplyCustomAction(hit, SpellData.CustomSpellAction);

    PlayVfxs(
        HitVfxIds,
        {.position = target.Position(), .rotation = target.Rotation(), .projectile = projectile, .attachTo = &target});
    PlaySfx(SpellData.HitSfxID, target.Position(), &target);
}

SpellActionParameter Spell::CreateHit(std::shared_ptr<CastInfo> cast, AttackableUnit* target,
                                      SpellProjectile* projectile) {
    return {.CastInfo = std::move(cast),
            .Spell = shared_from_this(),
            .Owner = Owner,
            .Targets = {target},
            .Projectile = projectile,
            .UseNormalAttackDamageLogic = UseNormalAttackDamageLogic};
}

void Spell::ApplyDamageEffect(SpellActionParameter& hit, Ids buffs) {
    SpellDamageAction().ExecuteAction(hit);
    if (SpellData.SpellSlotType != SpellSlotType::NormalAttackSlot || !Owner) return;
    const auto perks = Owner->CharacterNFTSpell;
    if (!perks) return;
    Units targets = hit.Targets;
    std::erase_if(targets, [&](const auto& unit) { return !hit.CastInfo->TakeChance(perks.get(), unit); });
    if (targets.empty()) return;
    perks->SetNormalAtkAdditionalData(targets, hit.CastInfo->Damage);
    perks->TriggerAtNormalAtk();
}

void Spell::ApplyHealEffect(SpellActionParameter& hit, Ids buffs) {
    SpellHealAction heal;
    heal.SetFollowingBuffs(buffs);
    heal.ExecuteAction(hit);
}

void Spell::ApplyBuffEffect(SpellActionParameter& hit, Ids buffs) {
    for (const auto& target : hit.Targets) ApplyBuffs(buffs, hit.Owner.Get(), target.Get());
}

void Spell::ApplyCustomAction(SpellActionParameter& hit, const std::string& actionName) {
    if (const auto action = SpellCreator::CreateSpellCustomAction(actionName)) action->ExecuteAction(hit);
}

float Spell::GetSpellPhysicDamage() const {
    const float attack = Owner ? Owner->Stats().Total(BaseStatDefinitions::atk) : 0;
    const float base =
        SpellData.SpellPhysicDamageBonus + PhysicDamageBonusFlat + attack * SpellData.SpellBasePhysicDamageMultiply;
    return base * (1 + PhysicBonusDamagePercent / 100);
}

// ---- What follows a normal attack

void Spell::OnSpellActionCallback(DamageResults results) {
    if (!results.empty()) OnSpellDamageActionCallback(results);
}

void Spell::OnSpellDamageActionCallback(DamageResults results) {
    const SpellSlotType slot = SpellData.SpellSlotType;
    if (slot == SpellSlotType::NormalAttackSlot || (slot == SpellSlotType::ActiveSlot && UseNormalAttackDamageLogic)) {
        NormalAttackDamageActionCallback(results);
    }
}

void Spell::NormalAttackDamageActionCallback(DamageResults results) {
    if (OwnerAttacksAs(AttackType::Melee)) MeleeNormalAttackDamageActionCallback(results);
    if (OwnerAttacksAs(AttackType::Range)) RangedNormalAttackDamageActionCallback(results);
}

bool Spell::OwnerAttacksAs(AttackType type) const {
    return Owner && Owner->CharData().AttackType == type;
}

SpellActionParameter Spell::CreateFollowUpHit(const SpellDamageActionCallbackParameters& result) {
    auto cast = std::make_shared<CastInfo>(CastInfo{.Target = result.Target, .From = Owner});
    return CreateHit(std::move(cast), result.Target.Get(), result.Projectile.Get());
}

void Spell::MeleeNormalAttackDamageActionCallback(DamageResults results) {
    const std::vector<int> modifiers = NormalAttackModifiers; // a buff may change the list meanwhile
    Units hitUnits;
    for (const auto& result : results) {
        if (result.IsMissed) return;
        hitUnits.push_back(result.Target);
        SpellActionParameter hit = CreateFollowUpHit(result);
        ApplyBuffEffect(hit, modifiers);
    }
    GameplayHelper::TriggerBuffEventProcess(
        {Owner, BuffEventType::MeleeAttackHit},
        {.From = Owner, .Targets = std::move(hitUnits), .SpellSource = shared_from_this()});
}

void Spell::RangedNormalAttackDamageActionCallback(DamageResults results) {
    const std::vector<int> modifiers = NormalAttackModifiers;
    for (const auto& result : results) {
        if (result.IsMissed) return;
        SpellActionParameter hit = CreateFollowUpHit(result);
        GameplayHelper::TriggerBuffEventProcess({Owner, BuffEventType::RangeAttackHit}, {.From = Owner,
                                                                                         .Targets = hit.Targets,
                                                                                         .SpellSource = hit.Spell,
                                                                                         .CastInfo = hit.CastInfo,
                                                                                         .Projectile = hit.Projectile});
        ApplyBuffEffect(hit, modifiers);
    }
}

// ---- Buffs

void Spell::ApplyBuffs(Ids buffAddIds, AttackableUnit* owner, AttackableUnit* target) {
    std::vector<const BuffAddData*> rows;
    for (int id : buffAddIds) rows.push_back(ContentManager::Instance()->GetSpellBuffAddData(id));
    ApplyBuff(rows, owner, target);
}

void Spell::ApplyBuff(std::span<const BuffAddData* const> rows, AttackableUnit* owner, AttackableUnit* target) {
    for (const BuffAddData* row : rows) {
        if (!row) continue;
        const bool toBoth = row->BuffAddType == SpellBuffAddType::Both;
        if (toBoth || row->BuffAddType == SpellBuffAddType::Owner) ApplyBuff(*row, owner, owner);
        if (toBoth || row->BuffAddType == SpellBuffAddType::Target) ApplyBuff(*row, owner, target);
    }
}

void Spell::ApplyBuff(const BuffAddData& row, AttackableUnit* from, AttackableUnit* target) {
    TakeBuffParameters request{.BuffID = row.BuffID, .From = from, .Target = target, .SpellSource = shared_from_this()};
    if (row.Delay > 0) return engine::Start(GrantBuffAfter(row.Delay, std::move(request)));
    GameplayHelper::TriggerTakeBuffAction(request);
}

std::vector<int> Spell::GetAllBuffs(const game::SpellData& row) const {
    return JoinBuffLists(row.CastBuffIds, row.ChannelBuffIds, row.HitBuffIds);
}

std::vector<int> Spell::GetAllBuffs(const Spell& spell) const {
    return JoinBuffLists(spell.CastBuffIds, spell.ChannelBuffIds, spell.HitBuffIds);
}

std::vector<int> Spell::GetListEffectBuffByPhase(Ids buffs, const Spell& spell, ApplyEffectType phase) const {
    using enum ApplyEffectType;
    const bool isHit =
        Has(phase, OnProjectileHit | OnProjectileReached) || (phase == OnAOE && OwnerAttacksAs(AttackType::Melee));
    const game::SpellData& row = spell.SpellData;

    std::vector<int> granted;
    for (int id : buffs) {
        const auto isIn = [id](Ids list) { return std::ranges::find(list, id) != list.end(); };
        if (Has(phase, OnCast) && (isIn(spell.CastBuffIds) || isIn(row.CastBuffIds))) granted.push_back(id);
        if (Has(phase, OnChannel) && (isIn(spell.ChannelBuffIds) || isIn(row.ChannelBuffIds))) granted.push_back(id);
        if (isHit && (isIn(spell.HitBuffIds) || isIn(row.HitBuffIds))) granted.push_back(id);
    }
    return granted;
}

void Spell::SetFlag(std::string_view name, bool value) {
    if (name == GameHelper::TOXIC) {
        HasToxicEffect = value;
    } else if (name == GameHelper::FIRE) {
        HasBurnEffect = value;
    } else if (name == GameHelper::ICE) {
        HasIceEffect = value;
    } else if (name == GameHelper::ELECTRO) {
        HasElectroEffect = value;
    } else {
        engine::Log::Error("Flag is not handled {}", name);
    }
}

// ---- Seen and heard

void Spell::PlayVfx(int id, const VfxPlace& place) {
    VfxManager::Instance().VisualizeVfx(id, place.position, place.rotation, place.from ? place.from : Owner.Get(),
                                        place.projectile, place.attachTo);
}

void Spell::PlayVfxs(Ids ids, const VfxPlace& place) {
    for (int id : ids) PlayVfx(id, place);
}

void Spell::PlaySfx(int playId, const glm::vec3& position, InGameObject* attachTo) {
    if (playId != SpellData::noSfx) SfxManager::Instance().PlayPreset(playId, position, attachTo);
}

} // namespace game
