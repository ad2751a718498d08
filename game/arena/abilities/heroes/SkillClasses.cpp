/*
 * Adds the heroes' skills, their data classes and their projectiles to the engine's class
 * registry. The calls are grouped by hero, with each skill directly before its data class, and the
 * projectiles follow at the end.
 */
#include "engine/assets/Classes.h"
#include "game/arena/abilities/heroes/ArthurSkills.h"
#include "game/arena/abilities/heroes/BuckSkills.h"
#include "game/arena/abilities/heroes/BufenoSkills.h"
#include "game/arena/abilities/heroes/FireFoxSkills.h"
#include "game/arena/abilities/heroes/JackSkills.h"
#include "game/arena/abilities/heroes/LunaSkills.h"
#include "game/arena/abilities/heroes/LySkills.h"
#include "game/arena/abilities/heroes/SkillProjectiles.h"

namespace arena {

void AddSkillClasses(engine::Classes& classes) {
    classes.Add<ArthurSkill1>();
    classes.Add<ArthurSkill1Data>();
    classes.Add<ArthurSkill2>();
    classes.Add<ArthurSkill2Data>();
    classes.Add<ArthurSkill3>();
    classes.Add<ArthurSkill3Data>();

    classes.Add<BuckSkill1>();
    classes.Add<BuckSkill1Data>();
    classes.Add<BuckSkill2>();
    classes.Add<BuckSkill2Data>();
    classes.Add<BuckSkill3>();
    classes.Add<BuckSkill3Data>();

    classes.Add<BufenoSkill1>();
    classes.Add<BufenoSkill1Data>();
    classes.Add<BufenoSkill2>();
    classes.Add<BufenoSkill2Data>();
    classes.Add<BufenoSkill3>();
    classes.Add<BufenoSkill3Data>();

    classes.Add<FireFoxSkill1>();
    // This hero's data classes lack the prefix that the skills have, so a search for
    // FireFoxSkill1Data finds nothing here.
    classes.Add<FoxSkill1Data>();
    classes.Add<FireFoxSkill2>();
    classes.Add<FoxSkill2Data>();
    classes.Add<FireFoxSkill3>();
    classes.Add<FoxSkill3Data>();

    classes.Add<JackSkill1>();
    classes.Add<JackSkill1Data>();
    classes.Add<JackSkill2>();
    classes.Add<JackSkill2Data>();
    classes.Add<JackSkill3>();
    classes.Add<JackSkill3Data>();

    // LunaSkill1 reads its record through DataAs with LunaSkill1Data, so the two belong together
    // as a pair; the same holds for the other skills of Luna and Ly.
    classes.Add<LunaSkill1>();
    classes.Add<LunaSkill1Data>();
    classes.Add<LunaSkill2>();
    classes.Add<LunaSkill2Data>();
    classes.Add<LunaSkill3>();
    classes.Add<LunaSkill3Data>();

    classes.Add<LySkill1>();
    classes.Add<LySkill1Data>();
    classes.Add<LySkill2>();
    classes.Add<LySkill2Data>();
    classes.Add<LySkill3>();
    classes.Add<LySkill3Data>();

    classes.Add<FireFoxSkill3Bomb>();
    classes.Add<JackSkill2Head>();
    classes.Add<JackSkill3Fireball>();
    // LunaSkill1 asks for its carrot as a ParabolaProjectile and doesn't name this class, so
    // reading the skill alone won't lead to this line.
    classes.Add<LunaSkill1Carrot>();
    classes.Add<LunaSkill1TimeField>();
    classes.Add<LunaTikTikBomb>();
    classes.Add<LySwordProjectile>();
    classes.Add<ParabolaProjectile>();
}

} // namespace arena
