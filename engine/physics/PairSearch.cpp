#include "engine/physics/PairSearch.h"

#include <algorithm>

namespace engine {

void PairSearch::Sort(size_t added) {
    constexpr size_t fewAdded = 32; // moving single entries into place beats sorting anew up to about here
    auto before = [](const Entry& a, const Entry& b) { return a.bounds.low.z < b.bounds.low.z; };
    if (added > fewAdded) {
        std::sort(entries.begin(), entries.end(), before);
        return;
    }
    for (size_t i = 1; i < entries.size(); ++i) {
        if (!before(entries[i], entries[i - 1])) continue;
        Entry moved = entries[i];
        size_t place = i;
        for (; place > 0 && before(moved, entries[place - 1]); --place) entries[place] = entries[place - 1];
        entries[place] = moved;
    }
}

} // namespace engine
