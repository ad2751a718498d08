#pragma once
#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "game/content/levels/LevelSceneData.h"
#include "game/world/map/MapController.h"
#include "tests/game/combat/BattleRig.h"

/// A fight in a level that the map controller has built.
class MapRig : public BattleRig {
public:
    explicit MapRig(std::string_view moreContent = "") : BattleRig(moreContent) {}

    game::MapController& map = engine::Instantiate(*engine::Assets::Load<game::MapController>("Battle/Map"));

    game::LevelSceneData& Build(int mapID, int theme = 1) {
        map.ClearMap();
        Wait(map.LoadMapAsync(nullptr, mapID));
        Wait(map.BuildLoadedMapAsync(theme));
        Wait(map.PreparePathFinder());
        return *map.CurrentLevelData;
    }

    /// As with the stick held in that direction.
    void Walk(game::AttackableUnit& unit, glm::vec3 direction, double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.02) {
            unit.MoveDirection(direction * 0.02f);
            Run(0.02);
        }
    }
};
