#pragma once
#include "engine/data/Reflect.h"

#include <fmt/format.h>
#include <string>

namespace game {

/// A prop of a theme. No table holds these.
struct ObjectPropConfig {
    int ID = 0;
    std::string ObjectType;
    int SkillID = 0;
    int ThemeID = 0;

    REFLECT(ObjectPropConfig, ID, ObjectType, SkillID, ThemeID)

    std::string GetPrefabName() const { return fmt::format("LevelProps/{}/{}", ThemeID, ID); }
};

} // namespace game
