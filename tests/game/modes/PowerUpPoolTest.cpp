#include "engine/core/Random.h"
#include "game/content/rows/AdventureMode1AdditionalConfig.h"
#include "game/content/rows/DungeonBuffConfig.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/modes/run/NormalDungeonSession.h"
#include "game/modes/run/RunSessions.h"
#include "tests/game/content/ContentRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

struct PowerUpPool : testing::Test, ContentRig {
    PowerUpPool() {
        Add(R"({"Scriptable/LevelConfig/TierBuffPriorityConfigs": [
                    {"Tier": 1, "Priority": 10}, {"Tier": 2, "Priority": 4}, {"Tier": 3, "Priority": 1}],
                "Scriptable/LevelConfig/DungeonBuffConfig": [
                    {"BuffID": 1, "ParentBuffID": -1, "Tier": 1}, {"BuffID": 2, "ParentBuffID": -1, "Tier": 1},
                    {"BuffID": 3, "ParentBuffID": -1, "Tier": 2}, {"BuffID": 4, "ParentBuffID": -1, "Tier": 3},
                    {"BuffID": 5, "ParentBuffID": 1, "Tier": 1, "Level": 2},
                    {"BuffID": 6, "ParentBuffID": -1, "Tier": 1, "TargetHeroAttackType": "Melee"},
                    {"BuffID": 7, "ParentBuffID": -1, "Tier": 1, "ClashesWith": [3, 201004]}]})");
        content = &Load();
        Random::Seed(1);
    }
    std::set<int> Offer(std::vector<int> held, std::vector<int> except = {}) {
        std::set<int> ids;
        for (auto* buff : session.GetCurrentAvailableBuffs(held, 3, AttackType::Range, except))
            ids.insert(buff->BuffID);
        return ids;
    }

    ContentManager* content = nullptr;
    NormalDungeonSession& session = SceneObject::Create("Session").AddComponent<NormalDungeonSession>();
};

} // namespace

TEST_F(PowerUpPool, ATierIsAsLikelyAsItsPriorityAndRareOnesAreLiftedToTheThreshold) {
    session.InitializeBuffData(std::array{1, 2, 3, 4}, {}, false, 0);
    constexpr int draws = 4000;
    std::map<int, double> share;
    for (int draw = 0; draw < draws; ++draw) {
        share[session.GetCurrentAvailableBuffs({}, 1, AttackType::Range).at(0)->Tier] += 1.0 / draws;
    }
    EXPECT_NEAR(share[1], 10 / 17.5, 0.025);
    EXPECT_NEAR(share[2], 4 / 17.5, 0.025);
    EXPECT_NEAR(share[3], 3.5 / 17.5, 0.025);
}

TEST_F(PowerUpPool, AnUpgradeIsOfferedOnceItsParentIsTakenAndReplacesIt) {
    session.InitializeBuffData(std::array{1, 3, 5, 6}, {}, false, 0);
    EXPECT_EQ(Offer({}), (std::set{1, 3}));
    EXPECT_EQ(Offer({}, {3}), (std::set{1}));

    auto& player = session.GetObject().AddComponent<NormalDungeonPlayerSession>();
    player.AddDungeonBuff(*content->GetDungeonBuffConfig(1));
    session.RemoveBuffAvailable(*content->GetDungeonBuffConfig(1));
    EXPECT_EQ(Offer(player.CollectedBuffIDs()), (std::set{3, 5}));

    player.AddDungeonBuff(*content->GetDungeonBuffConfig(5));
    EXPECT_EQ(player.CollectedBuffIDs(), std::vector{5});
}

TEST_F(PowerUpPool, WhoHasAPowerUpOrAWeaponIsNotOfferedWhatWouldSwitchItOff) {
    session.InitializeBuffData(std::array{2, 7}, {}, false, 0);
    EXPECT_EQ(Offer({201001}), (std::set{2, 7}));
    EXPECT_EQ(Offer({3}), std::set{2});
    EXPECT_EQ(Offer({201004}), std::set{2});
}

TEST(PowerUps, AreOfferedUnlessTheDungeonLeavesThemOutAlsoInTowers) {
    ContentRig rig;
    rig.Add(R"({"Scriptable/LevelConfig/DungeonBuffConfig": [{"BuffID": 1}, {"BuffID": 2}, {"BuffID": 3}],
                "Scriptable/LevelConfig/DungeonConfig": [{"ID": 8, "OffersAllBuffs": true, "BuffIDsLeftOut": [2]}],
                "Scriptable/LevelConfig/AdventureConfigs": [{"ID": 9, "DungeonID": 8}],
                "Scriptable/LevelConfig/AdventureAdditionalConfigs/Mode1": [
                    {"AdventureID": 9, "FloorIndex": 1}, {"AdventureID": 9, "FloorIndex": 2, "FirstBuffPool": [2]}]})");
    const ContentManager& content = rig.Load();
    EXPECT_EQ(content.GetDungeonConfig(8)->BuffIDs, (std::vector{1, 3}));
    EXPECT_EQ(content.GetAdventureMode1AdditionalConfig(9, 1)->FirstBuffPool, (std::vector{1, 3}));
    EXPECT_EQ(content.GetAdventureMode1AdditionalConfig(9, 2)->FirstBuffPool, std::vector{2});
}
