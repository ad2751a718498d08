#pragma once
#include "engine/physics/CollisionShape.h"
#include <vector>

namespace engine {

/// Finds colliders whose bounds meet. Keeps them sorted along z from step to step, since little changes in between.
class PairSearch {
public:
    struct Entry {
        BoundingBox bounds;
        uint64_t group = 0;    // its layer's bit, in the upper half if it is mobile
        uint64_t partners = 0; // groups that it may touch
        uint32_t slot;
        uint32_t owner = 0;

        /// Two colliders that never move don't touch each other.
        void SetLayers(uint32_t layerBit, uint32_t touchedLayers, bool isMobile) {
            group = uint64_t(layerBit) << (isMobile ? 32 : 0);
            partners = uint64_t(touchedLayers) << 32 | (isMobile ? touchedLayers : 0);
        }
    };

    std::vector<Entry> entries;

    /// `added` entries stand unsorted at the end.
    void Sort(size_t added);

    /// Calls `found(slot, otherSlot)`.
    template <class Found>
    void ForEachPair(Found found) const {
        const Entry* end = entries.data() + entries.size();
        for (const Entry* a = entries.data(); a != end; ++a) {
            for (const Entry* b = a + 1; b != end && b->bounds.low.z <= a->bounds.high.z; ++b) {
                if (MayTouch(*a, *b)) found(a->slot, b->slot);
            }
        }
    }

private:
    static bool MayTouch(const Entry& a, const Entry& b) {
        // Few branches: four in five fail, none foreseeably. The sorting has settled z.
        bool meet = ((a.partners & b.group) != 0) & (a.bounds.low.x <= b.bounds.high.x) &
                    (b.bounds.low.x <= a.bounds.high.x) & (a.bounds.low.y <= b.bounds.high.y) &
                    (b.bounds.low.y <= a.bounds.high.y);
        return meet && a.owner != b.owner;
    }
};

} // namespace engine
