#include "engine/physics/PairSearch.h"

#include <algorithm>

namespace engine {

void PairSearch::Sort(std::vector<Entry>& entries) {
    constexpr std::size_t fewMoves = 8; // for each entry; beyond that sorting anew is quicker
    auto before = [](const Entry& a, const Entry& b) { return a.bounds.low.z < b.bounds.low.z; };
    std::size_t moves = 0;
    for (std::size_t i = 1; i < entries.size(); ++i) {
        if (!before(entries[i], entries[i - 1])) continue;
        Entry moved = entries[i];
        std::size_t place = i;
        for (; place > 0 && before(moved, entries[place - 1]); --place) entries[place] = entries[place - 1];
        entries[place] = moved;
        moves += i - place;
        if (moves > fewMoves * entries.size()) {
            std::sort(entries.begin(), entries.end(), before);
            return;
        }
    }
}

} // namespace engine
