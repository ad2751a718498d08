#include "game/combat/core/spells/Spell.h"

#include "game/combat/core/equipment/Equipment.h"
#include "game/combat/core/records/SpellChangesParameter.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/ContentManager.h"
#include "game/core/events/APIEventManager.h"

#include <algorithm>

namespace game {

Spell::Spell() = default;
Spell::~Spell() = default;

void Spell::Construct(AttackableUnit* owner, const game::SpellData& row, BaseEquipment* equipment) {
    if (owner) EndWith(*owner);
    Owner = owner;
    Equipment = equipment;
    SpellData = row;
    CurrentAmmo = row.MaxAmmoCount;
    UseNormalAttackDamageLogic = row.UseNormalAttackLogic;
    if (const ProjectileData* projectile = ContentManager::Instance()->GetProjectileData(row.ProjectileDataID)) {
        projectileData = *projectile;
    }

    LoadAdditionalData(SpellData);
    InitializeListVfx(SpellData);
    InitializeListBuffs(SpellData);
    Disable();
    HitStack.Data = SpellData.HitStackData;
    HitEffect.Data = SpellData.HitEffectData;
}

void Spell::InitializeListVfx(const game::SpellData& row) {
    ChannelingVfxIds = row.ChannelingVfxIDs;
    CastingVfxIds = row.CastingVfxIDs;
    HitVfxIds = row.HitVfxIDs;
    AoeVfxIds = row.AoeVfxIDs;
    DashVfxIds = row.DashVfxIDs;
    LaunchProjectileVfxIds = row.LaunchProjectileVfxIDs;
    ProjectileHitVfxIds = row.ProjectileHitVfxIDs;
    ProjectileVfxIds.clear();
}

void Spell::InitializeListBuffs(const game::SpellData& row) {
    NormalAttackModifiers = row.NormalAttackBuffs;
    CastBuffIds = row.CastBuffIds;
    ChannelBuffIds = row.ChannelBuffIds;
    HitBuffIds = row.HitBuffIds;
}

void Spell::SetOwner(AttackableUnit* owner) {
    if (Owner == owner) return;
    // A spell that is taken away in the middle of a cast must not leave its unit frozen.
    ReleaseCastLocks();
    ReleaseChannelLocks();
    if (Owner) Owner->UnlockAllSpells(this);
    Owner = owner;
    if (owner) EndWith(*owner);
}

void Spell::SetEquipment(BaseEquipment* equipment) {
    Equipment = equipment;
}

void Spell::AddScript(std::shared_ptr<ISpellScript> script) {
    SpellScripts.push_back(std::move(script));
}

void Spell::RemoveScript(const ISpellScript& script) {
    const auto found = std::ranges::find(SpellScripts, &script, &std::shared_ptr<ISpellScript>::get);
    if (found != SpellScripts.end()) SpellScripts.erase(found);
}

void Spell::OnUpdate(float deltaTime) {
    TellScripts(&ISpellScript::OnUpdate, deltaTime);

    switch (State) {
    case SpellState::Ready:
        overdue = 0; // whoever waits has nothing to catch up on
        ReadyUpdate(deltaTime);
        break;
    case SpellState::Channeling:
        ChannelingUpdate(deltaTime);
        UpdateRangeIndicator(deltaTime);
        break;
    case SpellState::WaitForCast: break;
    case SpellState::Casting:
        CastingUpdate(deltaTime);
        UpdateRangeIndicator(deltaTime);
        break;
    case SpellState::Dashing:
        EndDashOfLostUnit();
        DashingUpdate(deltaTime);
        UpdateRangeIndicator(deltaTime);
        break;
    case SpellState::Cooldown: CooldownUpdate(deltaTime); break;
    case SpellState::Reload: ReloadingUpdate(deltaTime); break;
    case SpellState::Unknown: UpdateRangeIndicator(deltaTime); break;
    }

    HitStack.OnUpdate(deltaTime);
    HitEffect.OnUpdate(deltaTime);
}

void Spell::Active() {
    lockHolders.clear();
    SetStatus(SpellStatus::Activated);
}

void Spell::Disable() {
    lockHolders.clear();
    SetStatus(SpellStatus::Disabled);
}

void Spell::Lock(const void* holder) {
    lockHolders.insert(holder);
    SetStatus(SpellStatus::Locked);
}

void Spell::Unlock(const void* holder) {
    if (lockHolders.erase(holder) > 0 && lockHolders.empty()) SetStatus(SpellStatus::Activated);
}

void Spell::SetStatus(SpellStatus status) {
    if (Status == SpellStatus::LockedByDebuff) return;
    const SpellStatus last = std::exchange(Status, status);
    APIEventManager::Dispatcher().PostEvent(EventID::SpellStatusChanged,
                                            SpellStatusChangesParameter{shared_from_this(), last, status});
}

void Spell::LockActiveOtherOwnerSpell(bool shouldLock) {
    if (!Owner) return;
    for (const auto& other : Owner->GetActiveSlotSpells()) {
        if (other.get() == this) continue;
        shouldLock ? other->Lock(this) : other->Unlock(this);
    }
}

bool Spell::CanBeInteracted() const {
    if (SpellData.SpellType != SpellType::Active || Status != SpellStatus::Activated) return false;
    using enum SpellState;
    return State == Ready || State == Channeling || State == WaitForCast || State == Reload;
}

bool Spell::AbleToCast(const AttackableUnit* actor) const {
    if (Status != SpellStatus::Activated || State == SpellState::Cooldown) return false;
    return State != SpellState::Reload || !SpellData.ForceFullReload;
}

} // namespace game
