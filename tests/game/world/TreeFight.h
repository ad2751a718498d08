/*
 * Starts a battle of one hero and one monster whose behavior tree is built from the JSON text of
 * its root task. The text is wrapped into the tree named Test, which the constructor then loads.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/trees/TreeAsset.h"
#include "tests/game/combat/BattleRig.h"

/// A fight in which one monster follows the given tree.
struct TreeFight : BattleRig {
    explicit TreeFight(std::string_view root, int monsterId = 501001)
        : BattleRig(fmt::format(R"({{"BehaviorTrees": {{"Test": {{"root": {}}}}}}})", root)),
          monster(Monster(monsterId, {0, 0, 8})) {
        tree.SetTree(engine::Assets::Load<engine::TreeAsset>("BehaviorTrees/Test"));
    }
    int Count() const { return *tree.GetVariable<int>("count"); }

    // The order of these members matters: tree is a component added to the object of monster, so
    // monster has to be made first.
    Unit hero = Hero();
    Unit monster;
    engine::BehaviorTree& tree = monster->GetObject().AddComponent<engine::BehaviorTree>();
};
