/*
 * Checks the cookies of a buff effect, whose meaning depends on its script: the first may have to
 * name a row of another table, and a stat change may only use amounts that the stat takes.
 */
#include "game/content/rows/BuffEffectData.h"

#include "game/content/ContentCheck.h"
#include "game/content/Scripts.h"
#include "game/content/Stat.h"
#include "game/content/rows/StatTypes.h"

namespace game {

namespace {

/// A buff that changes a stat in a way that the stat ignores.
void CheckStatChange(const BuffEffectData& effect, RowReport& report) {
    // Pairs a cookie with the way its amount is added, so that one loop can check them all.
    struct Part {
        std::string_view field;
        float BuffEffectData::* amount;
        StatAddedMethod method;
    };
    static constexpr Part parts[]{{"Cookie2", &BuffEffectData::Cookie2, StatAddedMethod::FlatBonus},
                                  {"Cookie3", &BuffEffectData::Cookie3, StatAddedMethod::PercentBonus},
                                  {"Cookie4", &BuffEffectData::Cookie4, StatAddedMethod::BaseBonus},
                                  {"Cookie5", &BuffEffectData::Cookie5, StatAddedMethod::PercentBaseBonus},
                                  {"Cookie6", &BuffEffectData::Cookie6, StatAddedMethod::BaseValue}};
    // The cookie is a float that holds the number of a stat, hence the cast.
    auto stat = static_cast<int>(effect.Cookie1);
    for (const Part& part : parts) {
        // An amount of 0 changes nothing, so it passes even where the stat ignores that method.
        if (effect.*part.amount == 0 || RaisesStat(stat, part.method)) continue;
        report.Mistake(fmt::format("{} never raises stat {}", part.field, stat));
    }
}

} // namespace

void BuffEffectData::Check(RowReport& report) const {
    const ScriptInfo* script = scriptCatalog->Find(ScriptKind::BuffEffect, ScriptName);
    // Without a known script, or without a table for its first cookie, there is no row to look up.
    if (script && !script->firstCookieLinksTo.empty()) {
        report.NeedsRow("Cookie1", static_cast<int>(Cookie1), script->firstCookieLinksTo);
    }
    if (ScriptName == "StatAdjustBuff") CheckStatChange(*this, report);
}

} // namespace game
