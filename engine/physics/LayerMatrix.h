#pragma once
#include <array>
#include <cstdint>

namespace engine {

/// Which of the 32 collision layers touch which. At first everything touches everything.
class LayerMatrix {
public:
    static constexpr int layerCount = 32;

    LayerMatrix() { masks.fill(~0u); }

    void Set(int layer, int other, bool touch) {
        SetOneWay(layer, other, touch);
        SetOneWay(other, layer, touch);
    }
    std::uint32_t MaskOf(int layer) const { return masks[layer]; }

private:
    void SetOneWay(int layer, int other, bool touch) {
        std::uint32_t bit = 1u << other;
        masks[layer] = touch ? masks[layer] | bit : masks[layer] & ~bit;
    }

    std::array<std::uint32_t, layerCount> masks;
};

} // namespace engine
