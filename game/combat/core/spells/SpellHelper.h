#pragma once
#include "game/content/TargetFilter.h"

#include <string>

namespace game {

class AttackableUnit;
struct SpellData;
struct SpellOverrideData;

/// Rules that all spells share. What a row alone can say, it says itself: `spell.HasDashPhase()`.
class SpellHelper {
public:
    /// Whether something that `attacker` does may affect `target`.
    static bool IsValidTarget(const AttackableUnit* attacker, const AttackableUnit* target, TargetFilter filter);

    /// Whether a finishing blow kills `target` outright. Heroes and bosses are beaten to the end.
    static bool CanBeFinishedOff(const AttackableUnit& target);

    /// Changes a spell's own copy of its row.
    static void ApplySpellOverrideData(SpellData& spell, const SpellOverrideData& changes);

    /// JSON as it was before a spreadsheet quoted it.
    static std::string GetOriginJsonText(std::string text);
};

} // namespace game
