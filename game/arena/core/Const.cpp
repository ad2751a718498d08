/*
 * Small conversions that give a defined result for awkward input too: numbers an `int` can't hold,
 * vectors too short to have a direction, and passive numbers without a spell.
 */
#include "game/arena/core/Const.h"

#include <cmath>
#include <glm/geometric.hpp>
#include <limits>

namespace arena {

int Truncate(float value) {
    // This is 2 to the power of 31, which a float holds exactly, while the largest `int` is not a
    // float value.
    constexpr float beyondInt = 2147483648.0f;
    // NaN fails both comparisons below and would reach the cast, which is undefined for it.
    if (std::isnan(value)) return 0;
    if (value >= beyondInt) return std::numeric_limits<int>::max();
    if (value <= -beyondInt) return std::numeric_limits<int>::min();
    return static_cast<int>(value);
}

glm::vec3 Normalized(const glm::vec3& vector) {
    const float length = glm::length(vector);
    // (3, 0, 4) has length 5 and gives (0.6, 0, 0.8). The threshold keeps a zero vector from being
    // divided by zero.
    return length > 1e-5f ? vector / length : glm::vec3(0);
}

// The views point at literals and stay valid. 8 has no case and gives an empty view, like 0 or 14.
std::string_view Const::NftPassiveIdConverter::Convert(int id) {
    switch (id) {
    case 1: return "nft_passive_life_stealer";
    case 2: return "nft_passive_healing_factor";
    case 3: return "nft_passive_toxic_touch";
    case 4: return "nft_passive_snap_freeze";
    case 5: return "nft_passive_burning_strike";
    case 6: return "nft_passive_heavy_blow";
    case 7: return "nft_passive_battle_frenzy";
    case 9: return "nft_passive_deadly_precision";
    case 10: return "nft_passive_escape_artist";
    case 11: return "nft_passive_raging_spirit";
    case 12: return "nft_passive_berserker";
    case 13: return "nft_passive_final_focus";
    default: return {};
    }
}

} // namespace arena
