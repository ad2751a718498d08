#include "engine/assets/Classes.h"
#include "game/arena/abilities/heroes/SkillProjectiles.h"

namespace arena {

void AddSkillClasses(engine::Classes& classes) {
    classes.Add<FireFoxSkill3Bomb>();
    classes.Add<JackSkill2Head>();
    classes.Add<JackSkill3Fireball>();
    classes.Add<LunaSkill1Carrot>();
    classes.Add<LunaSkill1TimeField>();
    classes.Add<LunaTikTikBomb>();
    classes.Add<LySwordProjectile>();
    classes.Add<ParabolaProjectile>();
}

} // namespace arena
