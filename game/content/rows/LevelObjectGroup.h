#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>
#include <vector>

namespace game {

/// Props that can stand in for each other: each place of a map names a group and gets one of them.
struct LevelObjectGroup {
    int GroupID = 0;
    std::string Note;
    std::vector<int> ObjectIDs;

    REFLECT(LevelObjectGroup, GroupID, Note, ObjectIDs)
    static constexpr FieldCheck checks[]{{.fields = "ObjectIDs", .needed = true}};
};

} // namespace game
