#pragma once
#include "engine/data/Reflect.h"
#include "engine/physics/LayerMatrix.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// The collision layers as data, in the text asset "Layers". The place in the list is a layer's number.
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
    static constexpr std::uint32_t everything = ~0u;

    /// Takes the place of the table that ships with the app.
    static void Use(const LayerTable& table);

    /// A name that nobody knows is logged and gives the first layer.
    static int Find(std::string_view name);
    /// Names that nobody knows are logged and left out.
    static std::uint32_t Mask(const std::vector<std::string>& names);
    static const LayerMatrix& Matrix();
};

} // namespace engine
