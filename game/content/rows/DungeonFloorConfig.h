#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>
#include <vector>

namespace game {

class RowReport;

/// One floor of a dungeon.
struct DungeonFloorConfig {
    std::string notes; // for designers, as `Note` is
    int ID = 0;        // the dungeon, by its DungeonID
    int DungeonID = 0; // the number of the floor, from 1
    std::string Note;
    int ThemeID = 0;
    unsigned MonsterLevel = 0;
    std::vector<int> MapIDs; // one of them is built
    std::string GameScript;
    int AccountExp = 0;

    REFLECT(DungeonFloorConfig, notes, ID, DungeonID, Note, ThemeID, MonsterLevel, MapIDs, GameScript, AccountExp)
    static constexpr FieldCheck checks[]{
        {.fields = "DungeonID", .min = 1},
        {.fields = "ThemeID", .linksTo = "DungeonThemeConfigs"},
        {.fields = "MonsterLevel", .linksTo = "MonsterStrengthConfigs"},
        {.fields = "MapIDs", .linksTo = "LevelMapConfigs"},
        {.fields = "MapIDs GameScript", .needed = true},
        {.fields = "GameScript", .script = ScriptKind::GameScript},
    };
    void Check(RowReport& report) const;
};

/// Floors that an author keeps together in one asset. The content tables don't read these.
class ScriptableDungeonFloorsConfig : public engine::DataAsset {
public:
    std::vector<DungeonFloorConfig> configs;
    REFLECT(ScriptableDungeonFloorsConfig, configs)
};

} // namespace game
