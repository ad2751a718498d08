/*
 * Checks power-ups and supplies two helpers for dungeon pools: one builds a pool from the whole
 * table, the other reports entries of a pool that only heal. That test follows a power-up's
 * EffectID to its buff, then to the buff's effects, and through AddBuff effects on to further
 * buffs. Findings go to the RowReport; no row is changed.
 */
#include "game/content/rows/DungeonBuffConfig.h"

#include "game/content/BaseStatDefinitions.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/rows/BuffData.h"
#include "game/content/rows/BuffEffectData.h"

#include <algorithm>

namespace game {
namespace {

bool Heals(const BuffEffectData& effect) {
    // Cookie1 of a StatAdjustBuff is compared as a stat number, hence the cast to float.
    constexpr auto healing = static_cast<float>(AdditionalStatDefinitions::healing_modify);
    return effect.EffectType == BuffEffectType::Heal || effect.ScriptName == "HealingAdjustBuff" ||
           (effect.ScriptName == "StatAdjustBuff" && effect.Cookie1 == healing);
}

/// Whether a buff and those that it grants do nothing but heal.
bool OnlyHeals(int buffId, const ContentDataStorage& storage) {
    const BuffData* buff = storage.BuffDatas.Find(buffId);
    // An unknown buff gives false, but one without effects gives true, because all_of holds for an
    // empty list.
    return buff && std::ranges::all_of(buff->EffectsID, [&](int id) {
               const BuffEffectData* effect = storage.BuffEffectDatas.Find(id);
               // Such effects don't decide: None beside Heal still only heals, while Heal beside
               // an adjustment of another stat doesn't.
               if (!effect || effect->EffectType == BuffEffectType::None) return true; // merely seen
               if (effect->EffectType != BuffEffectType::AddBuff) return Heals(*effect);
               const auto granted =
                   std::ranges::find(effect->AdditionalData, "buff_should_add_id", &AdditionalKeyValue::label);
               // An AddBuff effect without this label counts as more than healing.
               return granted != effect->AdditionalData.end() && OnlyHeals(std::stoi(granted->value), storage);
           });
}

} // namespace

void DungeonBuffConfig::Check(RowReport& report) const {
    // Level 3 with Turn 0 needs a parent; with Turn 1 it doesn't.
    bool needsParent = Level > 1 && Turn < 1;
    if (needsParent && ParentBuffID < 0)
        report.Mistake(fmt::format("has level {} and no parent, so nobody is offered it", Level));
    for (int id : ClashesWith) {
        if (report.Storage().DungeonBuffConfigs.Find(id) || report.Storage().EquipmentDataDatas.Find(id)) continue;
        report.Mistake(fmt::format("ClashesWith names {}, which is neither a power-up nor a weapon", id));
    }
}

std::vector<int> DungeonBuffConfig::AllBut(const std::vector<int>& leftOut, const ContentDataStorage& storage) {
    std::vector<int> offered;
    for (const DungeonBuffConfig* powerUp : storage.DungeonBuffConfigs.Rows()) {
        // Keeps the order of the table; an empty `leftOut` gives every power-up.
        if (std::ranges::count(leftOut, powerUp->BuffID) == 0) offered.push_back(powerUp->BuffID);
    }
    return offered;
}

void DungeonBuffConfig::CheckStarterPool(std::string_view field, const std::vector<int>& powerUps, RowReport& report) {
    for (int id : powerUps) {
        const DungeonBuffConfig* powerUp = report.Storage().DungeonBuffConfigs.Find(id);
        if (!powerUp || !OnlyHeals(powerUp->EffectID, report.Storage())) continue;
        report.Mistake(fmt::format("{} offers {} before a fight, when there is nothing to heal", field, powerUp->Name));
    }
}

} // namespace game
