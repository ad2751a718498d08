#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The collision layers as data: the place in the list is a layer's number.
///
///     {"layers": [{"name": "Default"}, {"name": "Projectile", "ignores": ["Projectile", "Default"]}]}
struct LayerTable {
    struct Layer {
        std::string name;
        std::vector<std::string> ignores;
        REFLECT(Layer, name, ignores)
    };
    std::vector<Layer> layers;
    REFLECT(LayerTable, layers)
};

/// The running app's names for the 32 layers on which objects lie. Masks hold one bit for each layer.
class Layers {
public:
    static constexpr uint32_t everything = ~0u;

    /// Replaces all names, and what touches what. Layers that the table doesn't name touch everything.
    static void Use(const LayerTable& table);

    /// A name that nobody uses is logged and gives the first layer.
    static int Find(std::string_view name);
    /// Names that nobody uses are logged and left out.
    static uint32_t Mask(std::initializer_list<std::string_view> names);
};

} // namespace engine
