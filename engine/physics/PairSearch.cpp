#include "engine/physics/PairSearch.h"

#include <algorithm>
#include <span>

namespace engine {
namespace {

constexpr auto beginsEarlier = [](const PairSearch::Entry& a, const PairSearch::Entry& b) {
    return a.bounds.low.z < b.bounds.low.z;
};

/// An insertion sort that gives up when the entries are far from their order.
void RestoreOrder(std::span<PairSearch::Entry> entries) {
    constexpr std::size_t fewMoves = 8; // for each entry; beyond that sorting anew is quicker
    std::size_t moves = 0;
    for (std::size_t i = 1; i < entries.size(); ++i) {
        if (!beginsEarlier(entries[i], entries[i - 1])) continue;
        PairSearch::Entry moved = entries[i];
        std::size_t place = i;
        for (; place > 0 && beginsEarlier(moved, entries[place - 1]); --place) entries[place] = entries[place - 1];
        entries[place] = moved;
        moves += i - place;
        if (moves > fewMoves * entries.size()) return std::sort(entries.begin(), entries.end(), beginsEarlier);
    }
}

} // namespace

void PairSearch::Sort(std::vector<Entry>& entries, std::size_t old) {
    auto firstNew = entries.begin() + static_cast<std::ptrdiff_t>(old);
    RestoreOrder({entries.begin(), firstNew});
    std::sort(firstNew, entries.end(), beginsEarlier);
    std::inplace_merge(entries.begin(), firstNew, entries.end(), beginsEarlier);
}

} // namespace engine
