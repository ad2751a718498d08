/*
 * Reports a projectile whose Speed is 0, unless its FlyType is Static and it needs none.
 */
#include "game/content/rows/ProjectileData.h"

#include "game/content/ContentCheck.h"

namespace game {

void ProjectileData::Check(RowReport& report) const {
    bool staysInPlace = FlyType == SpellProjectileFlyType::Static;
    if (Speed == 0 && !staysInPlace) report.Mistake("Speed is 0; was it forgotten?");
}

} // namespace game
