#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// One of the 32 layers that objects lie in, as data assets name it.
struct SingleLayer {
    std::int32_t m_LayerIndex = 0;
    REFLECT(SingleLayer, m_LayerIndex)

    int LayerIndex() const { return m_LayerIndex; }
    std::uint32_t Mask() const { return 1u << m_LayerIndex; }
    /// Layer 0 and what is no layer are ignored.
    void Set(int layer) {
        if (layer > 0 && layer < 32) m_LayerIndex = layer;
    }
};

} // namespace game
