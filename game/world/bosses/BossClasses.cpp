#include "engine/assets/Classes.h"
#include "engine/trees/Tree.h"
#include "game/world/bosses/MinotaurTasks.h"

namespace game {

void AddBossClasses(engine::Classes& classes) {
    classes.Add<BotMinotaurHelper>();
    engine::treeTasks->Add<BotMinotaurJumpTopos>();
    engine::treeTasks->Add<BotMinotaurP2Skill2>();
    engine::treeTasks->Add<BotMinotaurP3Skill1>();
    engine::treeTasks->Add<BotMinotaurP3Skill2>();
    engine::treeTasks->Add<BotMinotaurP3Skill4>();
    engine::treeTasks->Add<BotTumbleHornSkill1>();
    engine::treeTasks->Add<BotTumbleHornSkill2>();
    // One line for each class of this folder that data names.
}

} // namespace game
