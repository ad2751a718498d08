/*
 * Fills two registries for the bots. The components, among them the map helper and the bot
 * scripts, go into the `classes` that the caller hands over. The steps of the behaviour trees,
 * both actions and conditions, go into the engine's `treeTasks` instead, which isn't passed in and
 * so must be usable before the call.
 */
#include "engine/assets/Classes.h"
#include "engine/trees/Tree.h"
#include "game/arena/world/bots/BotActions.h"
#include "game/arena/world/bots/BotConditions.h"
#include "game/arena/world/bots/BotMapHelper.h"

namespace arena {

void AddBotClasses(engine::Classes& classes) {
    classes.Add<BaseBotScript>();
    classes.Add<BotMapHelper>();
    classes.Add<FoxBotScript>();

    // A new step needs its line here as well as its class. Adding it to `classes` above would put
    // it in the wrong registry.
    engine::treeTasks->Add<ArenaBotAbleToAttack>();
    engine::treeTasks->Add<ArenaBotActionTimeCooldown>();
    engine::treeTasks->Add<ArenaBotCalculateSpellCastDirection>();
    engine::treeTasks->Add<ArenaBotCastSpell>();
    engine::treeTasks->Add<ArenaBotCheckTargetIsInRange>();
    engine::treeTasks->Add<ArenaBotComparePosition>();
    engine::treeTasks->Add<ArenaBotFindAvailableCrate>();
    engine::treeTasks->Add<ArenaBotFindAvailableTarget>();
    engine::treeTasks->Add<ArenaBotFollowTarget>();
    engine::treeTasks->Add<ArenaBotGetCrateAttackPosition>();
    engine::treeTasks->Add<ArenaBotGetTargetDirection>();
    engine::treeTasks->Add<ArenaBotGoToPosition>();
    engine::treeTasks->Add<ArenaBotNormalAttackAction>();
    engine::treeTasks->Add<ArenaBotSeekForEnemy>();
    engine::treeTasks->Add<ArenaBotStopMoving>();
    engine::treeTasks->Add<ArenaCharacterActiveSpellReadyCheck>();
    engine::treeTasks->Add<ArenaCharacterStatusCheck>();
    engine::treeTasks->Add<ArenaCheckTargetIsAvailable>();
    engine::treeTasks->Add<ArenaGameStateCheck>();
    engine::treeTasks->Add<ArenaLyIsSkill3Active>();
    engine::treeTasks->Add<ArenaSetRandomVector3>();
}

} // namespace arena
