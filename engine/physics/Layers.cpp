#include "engine/physics/Layers.h"

#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Faults.h"
#include "engine/core/Log.h"
#include "engine/data/Json.h"
#include "engine/physics/PhysicsScene.h"

#include <algorithm>
#include <optional>

namespace engine {
namespace {

class KnownLayers {
public:
    KnownLayers() {
        auto text = Assets::TryLoad<std::string>("Layers");
        if (!text) return;
        try {
            Read(FromJson<LayerTable>(*text));
        } catch (const JsonError& error) {
            Faults::Report("The table of layers can't be read: {}", error.what());
        }
    }

    void Read(const LayerTable& table) {
        names.clear();
        matrix = {};
        for (const LayerTable::Layer& layer : table.layers) names.push_back(layer.name);
        if (names.size() > LayerMatrix::layerCount) {
            Faults::Report("{} layers are listed, but there can only be {}", names.size(), LayerMatrix::layerCount);
            names.resize(LayerMatrix::layerCount);
        }
        for (std::size_t i = 0; i < names.size(); ++i) {
            for (const std::string& ignored : table.layers[i].ignores) {
                if (auto number = Find(ignored)) matrix.Set(static_cast<int>(i), *number, false);
            }
        }
    }

    std::optional<int> Find(std::string_view name) const {
        auto found = std::find(names.begin(), names.end(), name);
        if (found != names.end()) return static_cast<int>(found - names.begin());
        Log::Warning("There is no layer '{}'", name);
        return std::nullopt;
    }

    std::vector<std::string> names;
    LayerMatrix matrix;
};

const PerApp<KnownLayers> known;

} // namespace

void Layers::Use(const LayerTable& table) {
    known->Read(table);
    physicsScene->World().layers = known->matrix;
}

int Layers::Find(std::string_view name) {
    return known->Find(name).value_or(0);
}

std::uint32_t Layers::Mask(const std::vector<std::string>& names) {
    std::uint32_t mask = 0;
    for (const std::string& name : names) {
        if (auto number = known->Find(name)) mask |= 1u << *number;
    }
    return mask;
}

const LayerMatrix& Layers::Matrix() {
    return known->matrix;
}

} // namespace engine
