#pragma once
#include "engine/core/Destroyable.h"
#include "game/content/Stat.h"

#include <optional>

namespace game {

class AttackableUnit;
struct LevelUpIngameData;

/// What one power-up of a run adds to a hero's stats.
struct LeveUpIngame {
    const LevelUpIngameData* Data = nullptr;

    void InitData(const LevelUpIngameData* data) { Data = data; }
    /// None without a row.
    std::optional<CharacterStatsModifier> GetCharacterStatModifier() const;
};

/// The gains of the local hero, which the mode controller keeps for one run.
class NormalLevelUpIngameSystem {
public:
    engine::Ref<AttackableUnit> Character;
    LeveUpIngame LevelUpIngame;

    explicit NormalLevelUpIngameSystem(AttackableUnit& character);

    /// None for a hero that gains nothing.
    std::optional<CharacterStatsModifier> GetChaStatModifier() const {
        return LevelUpIngame.GetCharacterStatModifier();
    }
};

} // namespace game
