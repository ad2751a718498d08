#include "engine/assets/Classes.h"
#include "engine/trees/Tree.h"
#include "game/world/bosses/EliteTasks.h"
#include "game/world/bosses/HidingTasks.h"
#include "game/world/bosses/JackTasks.h"
#include "game/world/bosses/MinotaurTasks.h"
#include "game/world/bosses/PineTreeTasks.h"

namespace game {

void AddBossClasses(engine::Classes& classes) {
    // One line for each class of this folder that data names.
    classes.Add<BotMinotaurHelper>();
    engine::treeTasks->Add<BotMinotaurJumpTopos>();
    engine::treeTasks->Add<BotMinotaurP2Skill2>();
    engine::treeTasks->Add<BotMinotaurP3Skill1>();
    engine::treeTasks->Add<BotMinotaurP3Skill2>();
    engine::treeTasks->Add<BotMinotaurP3Skill4>();
    engine::treeTasks->Add<BotTumbleHornSkill1>();
    engine::treeTasks->Add<BotTumbleHornSkill2>();
    engine::treeTasks->Add<BotBananaElite>();
    engine::treeTasks->Add<BotCococopterFlyToGround>();
    engine::treeTasks->Add<BotCococopterRandomPos>();
    engine::treeTasks->Add<BotCococopterTakeOff>();
    engine::treeTasks->Add<BotDurhogEliteSkill3>();
    engine::treeTasks->Add<BotPotatoDive>();
    engine::treeTasks->Add<BotPotatoRise>();
    engine::treeTasks->Add<JachPhase3RotateHead>();
    engine::treeTasks->Add<JackFirstShootAction>();
    engine::treeTasks->Add<JackPhase3FirstAction>();
    engine::treeTasks->Add<JackRotateHead>();
    engine::treeTasks->Add<JackRotateHeadPhase2>();
    engine::treeTasks->Add<JackShootAction>();
    engine::treeTasks->Add<PineTreeIdlePhase>();
    engine::treeTasks->Add<PineTreeLastPhase>();
    engine::treeTasks->Add<PineTreeLastPhaseNew>();
}

} // namespace game
