#include "game/combat/scripts/weapons/MeleeWeapons.h"

#include "game/combat/core/spells/SpellActions.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/combat/core/units/SlotManagers.h"
#include "game/content/ContentManager.h"
#include "game/content/LabelledValues.h"
#include "game/core/GameHelper.h"

namespace game {
namespace {

constexpr int batonHitVfxID = 163;
constexpr int batonShieldBuffAddIDs[]{62};
constexpr float batonShieldShowTime = 0.4f; // seconds
constexpr int needleProjectileID = 65;

} // namespace

void WeaponKnifeSpell::LoadAdditionalData(const game::SpellData& row) {
    const LabelledValues values(row.AdditionalDatas);
    castAnim1 = values.Text("cast_anim_1");
    castAnim2 = values.Text("cast_anim_2");
}

void WeaponKnifeSpell::Execute() {
    Spell::Execute();
    ++countAtk;
}

void WeaponKnifeSpell::MakeFinishingBlow(SpellActionParameter& hit) const {
    const LastHitData* finish = HitStack.GetLastHitData();
    if (!finish) return;
    hit.DaggerNftDame = {
        .IsDaggerNft = true, .percentIncreaseDamage = finish->damageIncrease, .hpCatch = finish->percentLastHit};
}

// ---- Hammer

std::string HammerSpell::GetCastAnimation() {
    return HitStack.IsMaxStack() ? castAnim1 : WeaponKnifeSpell::GetCastAnimation();
}

void HammerSpell::OnSpellCast() {
    WeaponKnifeSpell::OnSpellCast();
    if (HasLandedFullStack()) HitStack.HitMaxStack();
}

// ---- Baton

std::string NFTBatonSpell::GetCastAnimation() {
    return HitStack.IsMaxStack() ? castAnim1 : WeaponKnifeSpell::GetCastAnimation();
}

void NFTBatonSpell::OnSpellCast() {
    hasSpentStack = false;
    WeaponKnifeSpell::OnSpellCast();
    if (!HitStack.Data) return;
    if (hasSpentStack) return RaiseShield();
    HitVfxIds = SpellData.HitVfxIDs;
}

void NFTBatonSpell::ApplyDamageEffect(SpellActionParameter& hit, Ids buffs) {
    WeaponKnifeSpell::ApplyDamageEffect(hit, buffs);
    if (!HitStack.IsMaxStack()) return;
    HitStack.HitMaxStack();
    hasSpentStack = true;
}

void NFTBatonSpell::RaiseShield() {
    HitVfxIds = {batonHitVfxID};
    if (!Owner) return;
    const BaseBodyPartManager* parts = Owner->BodyPartManager();
    if (const engine::Ref<engine::SceneObject> shield = parts ? parts->GetBodyPart("Shield") : nullptr) {
        shield->SetActive(true);
        GameHelper::DelayAction(*shield, batonShieldShowTime, [shield] { shield->SetActive(false); });
    }
    SpellActionParameter onOwner = CreateHit(castInfo, Owner.Get(), nullptr);
    ApplyBuffEffect(onOwner, batonShieldBuffAddIDs);
}

// ---- Dagger

std::string NFTDaggerSpell::GetCastAnimation() {
    return HitStack.IsMaxStack() ? "skill_nft" : WeaponKnifeSpell::GetCastAnimation();
}

void NFTDaggerSpell::ApplyDamageEffect(SpellActionParameter& hit, Ids buffs) {
    if (!HitStack.IsMaxStack()) return WeaponKnifeSpell::ApplyDamageEffect(hit, buffs);
    MakeFinishingBlow(hit);
    WeaponKnifeSpell::ApplyDamageEffect(hit, buffs);
    HitStack.HitMaxStack();
}

// ---- Needle

void NFTNeedleSpell::OnSpellCast() {
    WeaponKnifeSpell::OnSpellCast();
    if (!HasLandedFullStack() || !Owner) return;
    if (const ProjectileData* needle = ContentManager::Instance()->GetProjectileData(needleProjectileID)) {
        engine::Start(
            CreateProjectileAsync(*needle, SpellProjectileFlyType::OnDirection, Owner->Position(), castInfo, 0));
    }
    HitStack.HitMaxStack();
    HitStack.Count = 0;
}

void NFTNeedleSpell::ApplyDamageEffect(SpellActionParameter& hit, Ids buffs) {
    if (hit.Projectile) MakeFinishingBlow(hit);
    WeaponKnifeSpell::ApplyDamageEffect(hit, buffs);
}

} // namespace game
