#include "game/core/events/APIEventManager.h"
#include "game/world/objects/LevelTriggers.h"
#include "tests/game/world/MapRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

/// Counts an event in place of the mode controller, which would end the floor.
struct EventCount : Watched {
    explicit EventCount(EventID id) { APIEventManager::Dispatcher().RegisterListener(id, this, &EventCount::Hear); }
    void Hear() { ++count; }
    int count = 0;
};

TEST(LevelObjects, TheHeroStartsTheWavesAndLeavesByTheGateOnceItIsOpen) {
    MapRig battle;
    battle.Build(9991);
    EventCount triggered(EventID::OnTriggerSpawnArea), left(EventID::GoToNextLevel);
    auto hero = battle.Hero({6.5f, 0, 1.5f});
    battle.Run(0.1);
    EXPECT_EQ(triggered.count, 0);
    battle.Walk(*hero, {0, 0, 1}, 5);
    EXPECT_EQ(triggered.count, 1);
    EXPECT_NEAR(hero->Position().z, 15.6f, 0.1f); // at the far wall
    EXPECT_EQ(left.count, 0);
    battle.map.ExitGate->Open();
    battle.Run(0.2);
    EXPECT_EQ(left.count, 1);
}

} // namespace
