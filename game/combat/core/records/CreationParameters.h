#pragma once
#include "game/content/CharacterType.h"
#include "game/core/TeamId.h"

#include <glm/vec3.hpp>
#include <optional>
#include <string>
#include <vector>

namespace game {

/// The keys of what a hero wears.
struct ChampionData {
    std::string WeaponIDKey;
    std::string GloverIDKey;
    std::string UpperArmorIDKey;
    std::string LowerArmorIDKey;
    std::string RingIDKey;
    std::string NecklaceIDKey;
};

/// Asks for the player's hero.
struct CreateChampionParameters {
    int CharacterID = 0;
    std::optional<int> SkinID; // none: the default skin
    int Level = 0;
    ChampionData Worn;
};

/// Asks for a monster. Its type and spells replace those of the character row that it is built on.
struct CreateNpcParameter {
    int CharacterID = 0;
    std::optional<int> SkinID; // none: the default skin
    std::string Name;
    std::string Description;
    game::CharacterType CharacterType{};
    TeamId Team{};
    unsigned Level = 0;
    std::vector<int> OverridePassiveSpellIDs;
    std::vector<int> OverrideActiveSpellIDs;
};

/// Asks for a summoned monster, which jumps from `OriginPos` to `Position`.
struct SpawnMonsterParameter {
    int MonsterID = 0;
    glm::vec3 Position{0};
    unsigned Level = 0;
    bool UseDungeonLevel = false; // the floor's monster level instead of `Level`
    glm::vec3 OriginPos{0};
};

} // namespace game
