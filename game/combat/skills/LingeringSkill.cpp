#include "game/combat/skills/LingeringSkill.h"

#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/core/events/APIEventManager.h"
#include "game/world/spawning/GameSpawnManager.h"

namespace game {

void LingeringSkill::Active() {
    Skill::Active();
    APIEventManager::Dispatcher().RegisterListener(EventID::CharacterDie, this, &LingeringSkill::OnDie);
}

void LingeringSkill::Disable() {
    Skill::Disable();
    APIEventManager::Dispatcher().RemoveListener(EventID::CharacterDie, this, &LingeringSkill::OnDie);
}

void LingeringSkill::RemoveLastProjectile() {
    const auto projectile = std::exchange(spellProjectile, nullptr);
    if (!projectile) return;
    projectile->SetDie();
    GameSpawnManager::Instance()->RemoveObject(projectile.Get(), true);
}

void LingeringSkill::OnDie(const CharacterDieParameters* death) {
    if (death && death->Victim == Owner) RemoveLastProjectile();
}

} // namespace game
