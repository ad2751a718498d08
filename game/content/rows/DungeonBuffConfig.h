#pragma once
#include "game/content/AttackType.h"
#include "game/content/FieldCheck.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

class ContentDataStorage;
class RowReport;

enum class DungeonBuffType { Undefined, HeroBuff, GunBuff, SupportBuff, PassiveSpellBuff };
REFLECT_ENUM(DungeonBuffType, Undefined, HeroBuff, GunBuff, SupportBuff, PassiveSpellBuff)

/// A power-up that heroes may choose between the floors of a run.
struct DungeonBuffConfig {
    int BuffID = 0;
    int ParentBuffID = 0; // the power-up that this one replaces
    std::string Name;
    std::string IconPath;
    int Level = 0; // from 2 on only offered to those who have its parent
    std::string Note;
    std::string Description;
    int Tier = 0;
    int EffectID = 0; // the buff that it grants
    DungeonBuffType BuffType{};
    AttackType TargetHeroAttackType{}; // None: for all
    std::string BuffTypeIconPath;
    std::string BuffTypeBackgroundPath;
    std::vector<int> ClashesWith; // power-ups and weapons that it would switch off; not offered to who has one
    int Turn = 0;                 // below 1 it can be taken once in a run, else again and again, whatever its level

    REFLECT(DungeonBuffConfig, BuffID, ParentBuffID, Name, IconPath, Level, Note, Description, Tier, EffectID, BuffType,
            TargetHeroAttackType, BuffTypeIconPath, BuffTypeBackgroundPath, ClashesWith, Turn)
    static constexpr FieldCheck checks[]{
        {.fields = "Name IconPath Level Description BuffTypeIconPath BuffTypeBackgroundPath", .needed = true},
        {.fields = "ParentBuffID", .linksTo = "DungeonBuffConfigs"},
        {.fields = "Tier", .linksTo = "TierPriorityConfigs", .min = 0},
        {.fields = "EffectID", .linksTo = "BuffDatas", .min = 0},
        {.fields = "IconPath BuffTypeIconPath BuffTypeBackgroundPath", .assetIn = ""},
    };
    void Check(RowReport& report) const;
    static std::vector<int> AllBut(const std::vector<int>& leftOut, const ContentDataStorage& storage);
    /// For pools that are only offered before a fight, where everybody is in good health.
    static void CheckStarterPool(std::string_view field, const std::vector<int>& powerUps, RowReport& report);
};

} // namespace game
