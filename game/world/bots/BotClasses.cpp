#include "engine/assets/Classes.h"
#include "engine/trees/Tree.h"
#include "game/combat/core/AttackableUnitVariable.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/world/bots/BotActions.h"
#include "game/world/bots/BotConditions.h"
#include "game/world/bots/BotMoves.h"
#include "game/world/bots/VariableTasks.h"

namespace game {

void AddBotClasses(engine::Classes& classes) {
    classes.Add<BotController>();
    engine::treeTasks->Add<BotAddBuff>();
    engine::treeTasks->Add<BotCancelSkill>();
    engine::treeTasks->Add<BotCastSpell>();
    engine::treeTasks->Add<BotCastSpellFirst>();
    engine::treeTasks->Add<BotDied>();
    engine::treeTasks->Add<BotEndBuff>();
    engine::treeTasks->Add<BotGoToPosition>();
    engine::treeTasks->Add<BotIdle>();
    engine::treeTasks->Add<BotRandomPositionAround>();
    engine::treeTasks->Add<BotSpawnMonster>();
    engine::treeTasks->Add<BotStopMoving>();
    engine::treeTasks->Add<CharacterIsInRangeOfSpell>();
    engine::treeTasks->Add<CheckSharedIntRanged>();
    engine::treeTasks->Add<CompareChance>();
    engine::treeTasks->Add<CompareCurrentBotHP>();
    engine::treeTasks->Add<CompareCurrentGameState>();
    engine::treeTasks->Add<CompareDistanceFromLocalCharacter>();
    engine::treeTasks->Add<CompareUInt>();
    engine::treeTasks->Add<ExtendCompareSharedInt>();
    engine::treeTasks->Add<ExtendSetSharedInt>();
    engine::treeTasks->Add<FaceToMainCharacter>();
    engine::treeTasks->Add<FindCenterOfMap>();
    engine::treeTasks->Add<FollowMainCharacter>();
    engine::treeTasks->Add<FollowMainCharacterByTime>();
    engine::treeTasks->Add<IsDisabled>();
    engine::treeTasks->Add<MainCharacterDied>();
    engine::treeTasks->Add<PlayAnimation>();
    engine::treeTasks->Add<RandomSharedInt>();
    engine::treeTasks->Add<ResetAnimation>();
    engine::treeTasks->Add<SetBotIgnoreKnockBack>();
    engine::treeTasks->Add<SetBotIgnoreStun>();
    engine::treeTasks->Add<SetSharedBotAttackHit>();
    engine::treeTasks->Add<SetSharedUint>("SetSharedUint");
}

} // namespace game
