#include "engine/assets/Classes.h"
#include "engine/trees/Tree.h"
#include "game/arena/entities/ArenaHero.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/session/core/GameController.h"
#include "game/arena/world/bots/BotActions.h"
#include "game/arena/world/bots/BotConditions.h"
#include "game/arena/world/bots/BotMapHelper.h"

namespace arena {

static void AttachBot(ArenaHero& hero, const ScriptableBotConfig& config) {
    auto& supporter = hero.GetObject().AddComponent<CharacterAISupporter>();
    supporter.InitializeBot(config);
    const engine::Ref script =
        ServiceLocator::GetService<ArenaBotScriptCreator>()->CreateBotScript(config.behaviorPath);
    script->GetObject().SetName(hero.Name());
    script->LinkHandler(supporter);
}

void AddBotClasses(engine::Classes& classes) {
    botServices->attachBot = AttachBot;

    classes.Add<BaseBotScript>();
    classes.Add<BotMapHelper>();
    classes.Add<FoxBotScript>();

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
