/*
 * Lobs projectiles upward during a channel, and runs a cast that ends in its caster's death. The
 * channel adds up frame time and starts one lob when the row's delay is reached. The suicide cast
 * takes stun immunity before it starts, ignores interruption while its owner lives, and kills him
 * when it finishes.
 */
#include "game/combat/skills/cactus/CactusSkills.h"

#include "engine/core/Time.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/units/SpecialMonsters.h"

namespace game {
// ---- Lobs

void MonsterCactus4Skill2::StartChannel() {
    Skill::StartChannel();
    projectiles.clear();
    // Starting from zero puts the first lob one full delay into the channel.
    createProjectileTiming = 0;
}

void MonsterCactus4Skill2::OnSpellChanneling() {
    createProjectileTiming += engine::Time::Delta();
    if (createProjectileTiming < SpellData.DelayPerEmission) return;
    // The overshoot is dropped: with a delay of 0.5 and frames of 0.2, lobs come 0.6 apart.
    createProjectileTiming = 0;
    if (projectileData) engine::Start(Lob());
}

engine::Task<> MonsterCactus4Skill2::Lob() {
    const auto projectile = co_await CreateProjectileAsync(*projectileData, 0, 0);
    if (!projectile) co_return;
    projectiles.push_back(projectile);
    ApplyVfxForProjectile(projectile.Get(), ProjectileVfxIds);
}

Spell::ProjectileTask MonsterCactus4Skill2::CreateProjectileAsync(ProjectileData row, float, int ricochets) {
    const glm::vec3 up(0, 1, 0);
    return SpawnProjectile({.row = std::move(row),
                            .position = GetMuzzlePosition(up),
                            .direction = up,
                            .facing = glm::identity<glm::quat>(),
                            .ricochets = ricochets});
}

// ---- The blow

bool MonsterCactus4SuicideSkill::Execute(AttackableUnit* target, const glm::vec3& direction) {
    if (!Owner) return false;
    votes.Release(); // of the running cast, if there is one
    votes.Add(*Owner, {&CharacterStatus::IgnoreStun});
    if (CharacterBuffs* buffs = Owner->CharacterBuff()) buffs->ClearAllBuffs();

    const bool isAccepted = Skill::Execute(target, direction);
    // If neither a cast nor a channel began, the immunity taken above must not stay on him.
    if (State != SpellState::Casting && State != SpellState::Channeling) TakeBack();
    return isAccepted;
}

void MonsterCactus4SuicideSkill::Interrupt() {
    // Only a caster that was killed first has no cast left to run to its end.
    if (Owner && Owner->IsDead()) Skill::Interrupt();
}

void MonsterCactus4SuicideSkill::FinishCast() {
    // The mark is set before KillSelf, so whatever handles the death can already read it.
    if (auto* elite = dynamic_cast<MonsterCactus4Elite*>(Owner.Get())) elite->IsBlown = true;
    ReleaseCastLocks();
    TakeBack();
    Owner->GetObject().SetActive(false); // who explodes leaves no body
    Owner->KillSelf(shared_from_this());
}

} // namespace game
