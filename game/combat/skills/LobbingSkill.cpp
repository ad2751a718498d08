#include "game/combat/skills/LobbingSkill.h"

#include "game/combat/core/projectiles/SpellProjectile.h"

namespace game {

void LobbingSkill::AddListeners() {
    Listen(EventID::GameLevelCleared, &LobbingSkill::ClearProjectiles);
    Listen(EventID::AllMonsterDied, &LobbingSkill::ClearProjectiles);
}

void LobbingSkill::ClearProjectiles() {
    for (const auto& lob : std::exchange(projectiles, {})) {
        if (lob && lob->IsAlive()) Dismiss(lob.Get());
    }
}

} // namespace game
