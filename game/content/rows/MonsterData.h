#pragma once
#include "game/content/CharacterType.h"
#include "game/content/FieldCheck.h"

#include <string>
#include <vector>

namespace game {

class RowReport;

/// One kind of monster: a character with a will and spells of its own.
struct MonsterData {
    static constexpr int everyTheme = -1; // as `ThemeID`

    int ID = 0;
    std::string MonsterName;
    std::string Note; // what players read about a boss when it arrives
    game::CharacterType CharacterType{};
    int CharacterID = 0;
    float ColliderRadius = 0;
    float ModelScale = 0;
    float IndicatorScale = 0; // of the mark on the ground
    bool CanSelect = false;
    bool IsInvincible = false;
    std::string BehaviorTree;
    std::vector<int> OverrideActiveSkillIDs; // in place of the character's, also when empty
    std::vector<int> OverridePassiveSkillIDs;
    float OverrideMoveSpeed = 0;
    int StatModifierID = 0;
    int ThemeID = everyTheme; // where it lives
    int NpcType = 0;          // the kind that spawning areas ask for
    std::string IconMonsterPath;

    REFLECT(MonsterData, ID, MonsterName, Note, CharacterType, CharacterID, ColliderRadius, ModelScale, IndicatorScale,
            CanSelect, IsInvincible, BehaviorTree, OverrideActiveSkillIDs, OverridePassiveSkillIDs, OverrideMoveSpeed,
            StatModifierID, ThemeID, NpcType, IconMonsterPath)
    static constexpr FieldCheck checks[]{
        {.fields = "MonsterName ColliderRadius ModelScale IndicatorScale BehaviorTree", .needed = true},
        {.fields = "CharacterType",
         .min = static_cast<int>(CharacterType::NormalMonster),
         .max = static_cast<int>(CharacterType::BossMonster)},
        {.fields = "CharacterID", .linksTo = "CharacterDatas", .min = 0},
        {.fields = "OverrideActiveSkillIDs OverridePassiveSkillIDs", .linksTo = "SpellDatas", .min = 0},
        {.fields = "StatModifierID", .linksTo = "MonsterStatModifiers", .min = 0},
        {.fields = "ThemeID", .linksTo = "DungeonThemeConfigs"},
        {.fields = "BehaviorTree", .assetIn = "BehaviorTrees/"},
        {.fields = "IconMonsterPath", .assetIn = ""},
    };
    void Check(RowReport& report) const;
};

} // namespace game
