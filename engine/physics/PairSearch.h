#pragma once
#include "engine/physics/CollisionShape.h"

#include <vector>

namespace engine {

/// Finds colliders whose bounds meet. Keeps them sorted along z from step to step, since little changes in between.
/// Fixed ones stand apart: two of them never touch each other.
class PairSearch {
public:
    struct Entry {
        BoundingBox bounds;
        std::uint32_t slot;
        std::uint32_t life = 0; // of the slot
        std::uint32_t owner = 0;
        std::uint32_t layerBit = 0;
        std::uint32_t touches = 0; // layers; only moving ones need to know
        bool isPassive = false;
    };

    std::vector<Entry> moving;
    std::vector<Entry> fixed;

    /// Quick when the first `old` entries are nearly in order, wherever the others belong.
    static void Sort(std::vector<Entry>& entries, std::size_t old);

    /// Calls `found(slot, otherSlot)`.
    template <class Found>
    void ForEachPair(Found found) const {
        const Entry* movingEnd = moving.data() + moving.size();
        const Entry* fixedEnd = fixed.data() + fixed.size();
        const Entry* nextFixed = fixed.data();
        for (const Entry* a = moving.data(); a != movingEnd; ++a) {
            while (nextFixed != fixedEnd && nextFixed->bounds.low.z < a->bounds.low.z) ++nextFixed;
            Scan(*a, a + 1, movingEnd, found);
            Scan(*a, nextFixed, fixedEnd, found);
        }
        const Entry* nextMoving = moving.data();
        for (const Entry* a = fixed.data(); a != fixedEnd; ++a) {
            while (nextMoving != movingEnd && nextMoving->bounds.low.z <= a->bounds.low.z) ++nextMoving;
            Scan(*a, nextMoving, movingEnd, found);
        }
    }

private:
    /// Looks at those that begin, along z, while `a` lasts.
    template <class Found>
    static void Scan(const Entry& a, const Entry* first, const Entry* end, Found& found) {
        for (const Entry* b = first; b != end && b->bounds.low.z <= a.bounds.high.z; ++b) {
            if (MayTouch(a, *b)) found(a.slot, b->slot);
        }
    }

    static bool MayTouch(const Entry& a, const Entry& b) {
        // Few branches: four in five fail, none foreseeably.
        bool meet = (((a.touches & b.layerBit) | (b.touches & a.layerBit)) != 0) & (a.bounds.low.x <= b.bounds.high.x) &
                    (b.bounds.low.x <= a.bounds.high.x) & (a.bounds.low.y <= b.bounds.high.y) &
                    (b.bounds.low.y <= a.bounds.high.y);
        return meet && a.owner != b.owner && !(a.isPassive && b.isPassive);
    }
};

} // namespace engine
