#pragma once
#include <span>

namespace game {

class RowReport;
struct BuffData;
struct CharacterData;

/// Names every animation and body part that these spells ask of a character and that its animator or model lacks.
void CheckSpellsOnModel(const CharacterData& character, std::span<const int> spells, RowReport& report);

/// The same for the weapons that it can hold.
void CheckWeaponsOnModel(const CharacterData& hero, RowReport& report);

/// Names the body part that a buff's effect hangs on when no character has it. A debuff may land on anybody, so every
/// character needs its part.
void CheckBuffOnModels(const BuffData& buff, RowReport& report);

} // namespace game
