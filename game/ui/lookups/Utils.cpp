/*
 * Puts the length of a lease into words and maps the index of a choice to its days.
 */
#include "game/ui/lookups/Utils.h"

#include "game/ui/lookups/Localization.h"

#include <fmt/format.h>
#include <iterator>

namespace game {
namespace {

constexpr int longestLease = 28;                    // days; whatever is longer has no end
// Index 0 is no choice. Index 4 gives 28 days, still shown as "28 days"; index 5 gives 3650, which
// is above `longestLease` and so shown as unlimited.
constexpr int periods[]{0, 1, 7, 14, 28, 10 * 365}; // days

} // namespace

std::string Utils::GetLeaseTimeString(std::optional<int> days) {
    if (!days) return "Not setup yet";
    if (*days > longestLease) return Localization::Get(TextId::Common_Unlimited);
    return *days == 1 ? "1 day" : fmt::format("{} days", *days);
}

int Utils::GetPeriodTimeByIndex(int index) {
    return index > 0 && index < static_cast<int>(std::size(periods)) ? periods[index] : 0;
}

} // namespace game
