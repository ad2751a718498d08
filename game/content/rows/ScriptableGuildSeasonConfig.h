#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Reflect.h"

namespace game {

/// A place for settings of the guild seasons. There are none yet: the server sends what the seasons need.
class ScriptableGuildSeasonConfig : public engine::DataAsset {
public:
    REFLECT(ScriptableGuildSeasonConfig)
};

} // namespace game
