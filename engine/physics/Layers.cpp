#include "engine/physics/Layers.h"

#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/physics/PhysicsScene.h"

#include <algorithm>
#include <optional>

namespace engine {
namespace {

PerApp<std::vector<std::string>> layerNames;

std::optional<int> NumberOf(std::string_view name) {
    auto found = std::find(layerNames->begin(), layerNames->end(), name);
    if (found != layerNames->end()) return static_cast<int>(found - layerNames->begin());
    Log::Warning("There is no layer '{}'", name);
    return std::nullopt;
}

} // namespace

void Layers::Use(const LayerTable& table) {
    layerNames->clear();
    for (const LayerTable::Layer& layer : table.layers) layerNames->push_back(layer.name);
    if (layerNames->size() > LayerMatrix::layerCount) {
        Log::Error("{} layers are listed, but only the first {} count", layerNames->size(), LayerMatrix::layerCount);
        layerNames->resize(LayerMatrix::layerCount);
    }
    LayerMatrix matrix;
    for (size_t i = 0; i < layerNames->size(); ++i) {
        for (const std::string& ignored : table.layers[i].ignores) {
            if (auto number = NumberOf(ignored)) matrix.Set(static_cast<int>(i), *number, false);
        }
    }
    PhysicsScene::Current().World().layers = matrix;
}

int Layers::Find(std::string_view name) {
    return NumberOf(name).value_or(0);
}

uint32_t Layers::Mask(std::initializer_list<std::string_view> names) {
    uint32_t mask = 0;
    for (std::string_view name : names) {
        if (auto number = NumberOf(name)) mask |= 1u << *number;
    }
    return mask;
}

} // namespace engine
