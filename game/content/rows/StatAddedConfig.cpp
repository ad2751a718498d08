#include "game/content/rows/StatAddedConfig.h"

#include "game/combat/Stat.h"
#include "game/content/BaseStatDefinitions.h"
#include "game/content/ContentCheck.h"

namespace game {

void StatAddedConfig::Check(RowReport& report) const {
    if (RaisesStat(BaseStatID, AddMethod)) return;
    report.Mistake(fmt::format("{} never raises stat {}", engine::EnumName(AddMethod), BaseStatID));
}

} // namespace game
