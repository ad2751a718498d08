#pragma once
#include "game/content/LabelledValues.h"
#include "game/content/Scripts.h"

namespace game {

/// Whom a script summons, as its row's labels say. The script derives from it, and so lists these labels.
struct SummonOrder {
    static constexpr ScriptLabel labels[]{{"monster_id", "MonsterDatas"},
                                          "monster_count",
                                          "monster_level",
                                          "use_current_dungeon_monster_level",
                                          "monster_spawn_range"};

    int MonsterId = 0;
    int MonsterCount = 0;
    int MonsterLevel = 0; // its sign is ignored
    bool UseCurrentDungeonMonsterLevel = false;
    float MonsterSpawnRange = 0; // metres

    void ReadSummonOrder(const LabelledValues& values) {
        MonsterId = values.Whole("monster_id");
        MonsterCount = values.Whole("monster_count");
        MonsterLevel = values.Whole("monster_level");
        UseCurrentDungeonMonsterLevel = values.Flag("use_current_dungeon_monster_level");
        MonsterSpawnRange = values.Thousandths("monster_spawn_range");
    }
};

} // namespace game
