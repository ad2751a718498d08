#include "engine/core/Random.h"
#include "engine/core/Rotation.h"
#include "game/combat/core/Walkable.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/LevelMapConfig.h"
#include "game/content/rows/MonsterData.h"
#include "tests/game/world/MapRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

/// On every fourth floor monsters of all sizes stand round a hero in a corner, or on it.
TEST(Crowds, ShutNobodyInAndPushNobodyIntoAWall) {
    constexpr float away = 2; // metres
    MapRig battle;
    const auto hero = battle.Hero();
    hero->GodMode = true;
    const auto press = [&](glm::vec3 from, float angle, float seconds) {
        constexpr float frame = 1 / 60.0f;
        hero->TeleportTo(from);
        for (float passed = 0; passed < seconds; passed += frame) {
            hero->MoveDirection(Rotation::DirectionOf(angle) * frame);
        }
        return hero->Position();
    };
    const auto kinds = ContentManager::Instance()->Storage.MonsterDatas.Rows();
    int floors = 0, ways = 0;
    for (const void* row : ContentManager::Instance()->Storage.LevelMapConfigs.AllRows()) {
        if (floors++ % 4 != 0) continue;
        const int map = static_cast<const LevelMapConfig*>(row)->MapID;
        SCOPED_TRACE(map);
        const LevelSceneData& level = battle.Build(map);
        const glm::vec3 start(Random::Range(0, level.Width), 0, Random::Range(0, level.Height));
        const glm::vec3 corner = press(NearestWalkablePlace(start), Random::Range(0.0f, 360.0f), 4);

        std::vector<float> freeWays;
        for (float angle = 0; angle < 360; angle += 22.5f) {
            if (glm::distance(press(corner, angle, 1.5f), corner) > away) freeWays.push_back(angle);
        }
        std::vector<BattleRig::Unit> crowd;
        for (int i = Random::Range(1, 13); i > 0; --i) {
            const MonsterData& kind = *kinds[Random::Range(0, static_cast<int>(kinds.size()))];
            const glm::vec3 side = Rotation::DirectionOf(Random::Range(0.0f, 360.0f)) * Random::Range(0.0f, 1.5f);
            const glm::vec3 place = NearestWalkablePlace(corner + side, kind.ColliderRadius);
            crowd.push_back(battle.Monster(kind.ID, place));
            crowd.back()->TeleportTo(place);
        }
        battle.Run(0.2);

        std::vector<std::pair<glm::vec3, float>> stops;
        for (const float angle : freeWays) {
            ways++;
            const glm::vec3 end = press(corner, angle, 4);
            if (glm::distance(end, corner) < away) stops.emplace_back(end, angle);
        }
        for (const auto& monster : crowd) {
            if (!monster) continue; // it burst
            const float radius = monster->MonsterData->ColliderRadius - 0.05f;
            EXPECT_TRUE(battleGround->surface->FindWalkable(monster->Position(), radius, 0))
                << monster->MonsterData->ID;
            battle.Objects().RemoveObject(monster.Get(), true);
        }
        battle.Run(0.04);
        for (const auto& [end, angle] : stops) {
            EXPECT_LT(glm::distance(press(end, angle, 0.2f), end), 0.1f) << "it isn't a wall that stops the hero";
        }
    }
    EXPECT_GT(ways, 0);
}

} // namespace
