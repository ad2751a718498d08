/*
 * Checks a level and rarity against a perk's requirements and reports its skill through a
 * callback.
 */
#pragma once
#include "game/content/rows/PerkData.h"

#include <functional>

namespace game {

/// A skill that a hero gains with a level and a rarity.
struct Perk {
    // Held by reference, so the row must outlive the perk.
    const PerkData& Data;
    std::function<void(int skillId)> OnUnlockSucess{};

    // A negative requirement means none; with 5, level 4 fails and 5 passes.
    bool EligibleLevelUnlock(int level) const { return Data.LevelUnlock < 0 || level >= Data.LevelUnlock; }
    bool EligibleRarityUnlock(int rarity) const { return Data.RarityUnlock < 0 || rarity >= Data.RarityUnlock; }
    bool CanUnlock(int level, int rarity) const { return EligibleLevelUnlock(level) && EligibleRarityUnlock(rarity); }

    // Checks no requirements itself.
    void Unlock() const {
        if (OnUnlockSucess) OnUnlockSucess(Data.SkillID);
    }
    void Unlock(int level, int rarity) const {
        if (CanUnlock(level, rarity)) Unlock();
    }
};

} // namespace game
