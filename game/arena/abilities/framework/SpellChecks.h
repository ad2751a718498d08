#pragma once
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/entities/content/RecordCheck.h"

namespace arena {

/// The id names a projectile whose template is of this class.
template <class P>
void CheckProjectile(RecordCheck& check, std::string_view projectileId) {
    if (const auto* projectile = check.Record<ScriptableBaseProjectileData>(records::projectile, projectileId))
        check.Template<P>(templates::projectile, projectile->entityLogicController);
}

} // namespace arena
