/*
 * A table row that pairs a character class with a name and an icon; its checks demand all three.
 */
#pragma once
#include "game/content/CharacterClass.h"
#include "game/content/FieldCheck.h"

#include <string>

namespace game {

/// How screens show a character class.
struct CharacterClassData {
    // `game::` is needed because the member takes the name of its own type.
    game::CharacterClass CharacterClass{};
    std::string Name;
    std::string IconPath;

    REFLECT(CharacterClassData, CharacterClass, Name, IconPath)
    static constexpr FieldCheck checks[]{
        {.fields = "CharacterClass Name IconPath", .needed = true},
        {.fields = "IconPath", .assetIn = ""},
    };
};

} // namespace game
