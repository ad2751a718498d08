#include "game/content/rows/StatAddedConfig.h"

#include "game/content/BaseStatDefinitions.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/Stat.h"

namespace game {

void StatAddedConfig::Check(RowReport& report) const {
    if (RaisesStat(BaseStatID, AddMethod)) return;
    report.Mistake(fmt::format("{} never raises stat {}", engine::EnumName(AddMethod), BaseStatID));
}

void CheckShownBonuses(const std::vector<int>& bonuses, RowReport& report) {
    for (int id : bonuses) {
        const StatAddedConfig* bonus = report.Storage().StatAddedConfigs.Find(id);
        if (!bonus) continue;
        bool isHidden =
            bonus->AddMethod == StatAddedMethod::FlatBonus || bonus->AddMethod == StatAddedMethod::PercentBonus;
        if (isHidden) report.Mistake(fmt::format("screens show bonus {} as +0.00%; use one for the base", id));
    }
}

} // namespace game
