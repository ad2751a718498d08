#include "engine/assets/Classes.h"
#include "game/combat/core/spells/SpellCreator.h"
#include "game/combat/skills/arthur/ArthurSkills.h"
#include "game/combat/skills/banana/BananaSkills.h"
#include "game/combat/skills/bomegranade/BomeGranadeSkills.h"
#include "game/combat/skills/buck/BuckSkills.h"
#include "game/combat/skills/bufeno/BufenoSkills.h"
#include "game/combat/skills/cacking/CackingSkills.h"
#include "game/combat/skills/cactus/CactusSkills.h"
#include "game/combat/skills/chipmunk/ChipmunkSkills.h"
#include "game/combat/skills/climbcoil/ClimbcoilSkills.h"
#include "game/combat/skills/cococopter/CococopterSkill.h"
#include "game/combat/skills/dragonfruit/DragonFruitSkills.h"
#include "game/combat/skills/durhog/DurhogSkill2.h"
#include "game/combat/skills/firefox/FirefoxSkills.h"
#include "game/combat/skills/jack/FireVolley.h"
#include "game/combat/skills/jack/OrbitingHeads.h"
#include "game/combat/skills/jack/ThrownHead.h"
#include "game/combat/skills/luna/LunaSkills.h"
#include "game/combat/skills/ly/LySkills.h"
#include "game/combat/skills/melon/MelonJuice.h"
#include "game/combat/skills/melon/MelonStrikes.h"
#include "game/combat/skills/minotaur/ChargeSkills.h"
#include "game/combat/skills/minotaur/PulseSkills.h"
#include "game/combat/skills/orange/OrangeSkills.h"
#include "game/combat/skills/pine/PineSkills.h"
#include "game/combat/skills/potato/PotatoSkill.h"
#include "game/combat/skills/pumme/PummeSkill1.h"
#include "game/combat/skills/tumblehorn/TumbleHornSkills.h"

namespace game {

void AddSkillClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    SpellCreator::Add<FireFoxDash>();
    SpellCreator::Add<FirefoxSkill2>();
    SpellCreator::Add<FirefoxSkill2_New>();
    SpellCreator::Add<MelonBossSpell01>();
    SpellCreator::Add<MelonBossSpell02>();
    SpellCreator::Add<MelonBossSpell03>();
    SpellCreator::Add<MelonBossSpell04>();
    SpellCreator::Add<MelonBossSpell05>();
    SpellCreator::Add<MelonBossSpell05_New>();
    SpellCreator::Add<ChipmunkSkill1>();
    SpellCreator::Add<ChipmunkSkill2>();
    SpellCreator::Add<CackingPunchSpell>();
    SpellCreator::Add<CackingSkill04>();
    SpellCreator::Add<CackingSpikeSpell>();
    SpellCreator::Add<MinotaurP3Skill2>();
    SpellCreator::Add<ClimbcoilSkill1>();
    SpellCreator::Add<ClimbCoilSkill2>();
    SpellCreator::Add<ClimbcoilSkill3>();
    SpellCreator::Add<MinotaurP2Skill1>();
    SpellCreator::Add<MinotaurP2Skill2>();
    SpellCreator::Add<MinotaurP3Skill4>();
    SpellCreator::Add<TumbleHornSkill1>();
    SpellCreator::Add<TumbleHornSkill2>();
    SpellCreator::Add<TumbleHornSkill3>();
    SpellCreator::Add<ArthurSkill1>();
    SpellCreator::Add<ArthurSkill2>();
    SpellCreator::Add<ArthurSkill3>();
    SpellCreator::Add<JackSkill01>();
    SpellCreator::Add<JackSkill02>();
    SpellCreator::Add<JackSkill03>();
    SpellCreator::Add<JackBossSkill1>();
    SpellCreator::Add<JackBossSkill2>();
    SpellCreator::Add<BananaBossSkill2>();
    SpellCreator::Add<BananaBossSkill3>();
    SpellCreator::Add<BananaBossSkill4>();
    SpellCreator::Add<BananaEliteSkill>();
    SpellCreator::Add<BananaMiniSkill>();
    SpellCreator::Add<CococopterSkill>();
    SpellCreator::Add<DragonFruitPhase1Skill>();
    SpellCreator::Add<DragonFruitSkill1>();
    SpellCreator::Add<DragonFruitSkill2>();
    SpellCreator::Add<DragonFruitSkill3>();
    SpellCreator::Add<EliteOrangeSpell01>();
    SpellCreator::Add<EliteOrangeSpell02>();
    SpellCreator::Add<MadPineTreeSkill1>();
    SpellCreator::Add<MadPineTreeSkill2>();
    SpellCreator::Add<MadPineTreeSkill3>();
    SpellCreator::Add<PineNutsSkill2>();
    SpellCreator::Add<BomeGranadeSkill2>();
    SpellCreator::Add<BomeGranadeSkill3>();
    SpellCreator::Add<DurhogSkill2>();
    SpellCreator::Add<MonsterCactus4Skill2>();
    SpellCreator::Add<MonsterCactus4SuicideSkill>();
    SpellCreator::Add<PotatoSkill>();
    SpellCreator::Add<PummeSkill1>();
    classes.Add<SprayTurntable>();
    SpellCreator::Add<BuckSkill2>();
    SpellCreator::Add<BuckSkill3>();
    SpellCreator::Add<BufenoSkill01>();
    SpellCreator::Add<BufenoSkill02>();
    SpellCreator::Add<BufenoSkill03>();
    SpellCreator::Add<LunaSkill1>();
    SpellCreator::Add<LunaSkill2>();
    SpellCreator::Add<LunaSkill3>();
    SpellCreator::Add<LySkill1>();
    SpellCreator::Add<LySkill2>();
    SpellCreator::Add<LySkill3>();
}

} // namespace game
