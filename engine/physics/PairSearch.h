#pragma once
#include "engine/physics/CollisionShape.h"
#include <vector>

namespace engine {

/// Finds colliders whose bounds meet. Keeps them sorted along z from step to step, since little changes in between.
class PairSearch {
public:
    struct Entry {
        BoundingBox bounds;
        uint32_t slot;
        uint32_t owner;
        uint32_t layerBit;
        uint32_t touches; // layers
        bool isMobile;
    };

    std::vector<Entry> entries;

    /// `added` entries stand unsorted at the end.
    void Sort(size_t added);

    /// Calls `found(slot, otherSlot)`.
    template <class Found>
    void ForEachPair(Found found) const {
        for (size_t i = 0; i < entries.size(); ++i) {
            const Entry& a = entries[i];
            for (size_t j = i + 1; j < entries.size() && entries[j].bounds.low.z <= a.bounds.high.z; ++j) {
                if (MayTouch(a, entries[j])) found(a.slot, entries[j].slot);
            }
        }
    }

private:
    static bool MayTouch(const Entry& a, const Entry& b) {
        // One branch for all: four in five fail, none foreseeably. The sorting has settled z.
        return (a.bounds.low.x <= b.bounds.high.x) & (b.bounds.low.x <= a.bounds.high.x) &
               (a.bounds.low.y <= b.bounds.high.y) & (b.bounds.low.y <= a.bounds.high.y) & (a.isMobile | b.isMobile) &
               ((a.touches & b.layerBit) != 0) & (a.owner != b.owner);
    }
};

} // namespace engine
