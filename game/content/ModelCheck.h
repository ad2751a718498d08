#pragma once
#include <span>

namespace game {

class RowReport;
struct CharacterData;

/// Names every animation and body part that these spells ask of a character and that its animator or model lacks.
void CheckSpellsOnModel(const CharacterData& character, std::span<const int> spells, RowReport& report);

/// The same for the weapons that it can hold.
void CheckWeaponsOnModel(const CharacterData& hero, RowReport& report);

} // namespace game
