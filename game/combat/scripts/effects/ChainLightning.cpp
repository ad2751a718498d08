#include "game/combat/scripts/effects/ChainLightning.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/BuffEventInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/spells/SpellActions.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/units/SlotManagers.h"
#include "game/combat/scripts/effects/ProjectileStrike.h"
#include "game/presentation/effects/ElectroLinkVfxController.h"
#include "game/presentation/effects/VfxHandler.h"
#include "game/presentation/effects/VfxManager.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr float allAround = 360; // degrees

/// Where lightning touches a unit.
SceneObject& BodyOf(const AttackableUnit& unit) {
    SceneObject* body = unit.BodyPartManager() ? unit.BodyPartManager()->GetBodyPart("Body") : nullptr;
    return body ? *body : unit.GetObject();
}

void ConnectLink(const Ref<VfxHandler>& link, const Ref<AttackableUnit>& from, const AttackableUnit& to) {
    if (!link || !link->CurrentModel() || !from) return;
    if (auto* controller = link->CurrentModel()->GetComponent<ElectroLinkVfxController>()) {
        controller->SetConnectors(BodyOf(*from), BodyOf(to));
    }
}

} // namespace

Task<> ChainLightning::DoElectroJob(std::shared_ptr<const ChainLightning> lightning, Chain chain) {
    Spell& spell = *chain.spell;
    lightning->ShowShock(spell, *chain.reached);

    for (int jump = 0; jump < lightning->ShockTargets; ++jump) {
        Ref<AttackableUnit> start = chain.reached;
        if (!start || !spell.Owner) co_return;
        chain.spared.emplace_back(start);
        Ref<AttackableUnit> next =
            spell.FindNearestTarget(start->Position(), spell.SpellData.TargetFilterFlags, lightning->ShockRange, false,
                                    {0, 0, 1}, allAround, chain.spared);
        if (!next) co_return;
        auto cast = std::make_shared<CastInfo>(lightning->JumpRecord(chain.cast, *next));
        cast->Damage = lightning->JumpDamage(spell);

        if (lightning->ShockDelay > 0) co_await Delay(lightning->ShockDelay);
        if (!next || !spell.Owner) co_return;
        Ref<VfxHandler> link = co_await VfxManager::Instance().VisualizeAVfx(
            lightning->ElectroConnectVfxID, next->Position(), glm::identity<glm::quat>());
        if (!next || !spell.Owner) co_return;

        ConnectLink(link, start, *next);
        lightning->ShowShock(spell, *next);
        SpellDamageAction().ExecuteAction(
            {.CastInfo = cast, .Spell = chain.spell, .Owner = spell.Owner, .Targets = {next}});
        chain.reached = next;
    }
}

void ChainLightning::ShowShock(Spell& spell, AttackableUnit& unit) const {
    spell.PlayVfx(ElectroVfxID, {.position = unit.Position(), .attachTo = &unit});
}

ElectroEffect::ElectroEffect(const BuffEffectSetup& setup) : ABuffEffect(setup) {
    ShockTargets = Whole("shock_target_count");
    ShockDamagePercent = Thousandths("shock_damage_percent");
    ShockRange = Thousandths("shock_range");
    ShockDelay = Thousandths("shock_delay");
    Cooldown = Thousandths("cooldown");
    Log::Debug("Create electro effect");
}

void ElectroEffect::OnUpdate(float deltaTime) {
    ABuffEffect::OnUpdate(deltaTime);
    currentCooldown = std::max(currentCooldown - deltaTime, 0.f);
}

void ElectroEffect::OnTrigger(const ProcessBuffEventTriggerData& triggerData) {
    if (currentCooldown > 0) return;
    currentCooldown = Cooldown; // also when no chain follows
    Chain chain{.spell = triggerData.SpellSource, .cast = triggerData.CastInfo ? *triggerData.CastInfo : CastInfo{}};
    if (!PrepareChain(triggerData, chain)) return;
    if (!chain.spell || triggerData.Targets.empty() || !triggerData.Targets.front()) return;
    chain.reached = triggerData.Targets.front();
    Start(DoElectroJob(std::static_pointer_cast<ElectroEffect>(shared_from_this()), std::move(chain)));
}

bool ElectroEffect::PrepareChain(const ProcessBuffEventTriggerData& hit, Chain& chain) const {
    const SpellProjectile* projectile = hit.Projectile.Get();
    if (!projectile || !projectile->IsAlive()) return false;
    if (projectile->CastInfo && projectile->CastInfo->DontApplyElectroEffect) return false;
    chain.spared = projectile->CollidedObjects;
    return true;
}

float ElectroEffect::JumpDamage(const Spell& spell) const {
    return spell.GetSpellPhysicDamage() * ShockDamagePercent;
}

bool MeleeElectroEffect::PrepareChain(const ProcessBuffEventTriggerData& hit, Chain& chain) const {
    Log::Debug("trigger electro with False");
    return true;
}

CastInfo MeleeElectroEffect::JumpRecord(const CastInfo& cast, AttackableUnit& next) const {
    return {.Target = &next, .From = FromUnit};
}

ElectroSpellScript::ElectroSpellScript(game::Spell& spell, int shockTargets, float shockDamagePercent,
                                       float shockDamageFlat, float shockRange, float shockDelay, int electroVfxID,
                                       int electroConnectVfxID, bool mustBeUsedByWeapon)
    : ShockDamageFlat(shockDamageFlat), MustBeUsedByWeapon(mustBeUsedByWeapon) {
    Spell = &spell;
    ShockTargets = shockTargets;
    ShockDamagePercent = shockDamagePercent;
    ShockRange = shockRange;
    ShockDelay = shockDelay;
    ElectroVfxID = electroVfxID;
    ElectroConnectVfxID = electroConnectVfxID;
}

void ElectroSpellScript::OnSpellProjectileTriggerHit(CollisionDetector& detector, SpellProjectile& projectile) {
    AttackableUnit* unit = NewlyStruckUnit(Spell.Get(), MustBeUsedByWeapon, detector, projectile);
    if (!unit) return;
    Chain chain{.spell = Spell->shared_from_this(),
                .cast = *projectile.CastInfo,
                .reached = unit,
                .spared = projectile.CollidedObjects};
    Start(DoElectroJob(shared_from_this(), std::move(chain)));
}

float ElectroSpellScript::JumpDamage(const game::Spell& spell) const {
    return ShockDamageFlat + spell.GetSpellTotalDamage() * (1 + ShockDamagePercent);
}

} // namespace game
