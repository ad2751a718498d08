#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/OrderedMap.h"
#include "engine/data/Vectors.h"
#include "engine/ui/Fields.h"

#include <string>
#include <string_view>

namespace engine {

/// Named values that change how something of the world looks. Which names count stands at the class of the renderer;
/// all others are kept and shown as nothing.
struct Material {
    OrderedMap<std::string, float> numbers;
    OrderedMap<std::string, Color> colors;
    OrderedMap<std::string, glm::vec2> vectors;    // scales and offsets of patterns
    OrderedMap<std::string, std::string> textures; // paths of pictures
    REFLECT(Material, numbers, colors, vectors, textures)

    float Number(std::string_view name, float fallback = 0) const {
        auto found = numbers.find(name);
        return found == numbers.end() ? fallback : found->second;
    }
    Color ColorOf(std::string_view name, const Color& fallback) const {
        auto found = colors.find(name);
        return found == colors.end() ? fallback : found->second;
    }
    glm::vec2 Vector(std::string_view name, glm::vec2 fallback = {}) const {
        auto found = vectors.find(name);
        return found == vectors.end() ? fallback : found->second;
    }
    void Set(std::string_view name, float value) { numbers[name] = value; }
    void Set(std::string_view name, const Color& value) { colors[name] = value; }
    void Set(std::string_view name, glm::vec2 value) { vectors[name] = value; }
};

/// A material that ships with the app and that many may share.
class MaterialAsset : public DataAsset {
public:
    Material material;
    REFLECT(MaterialAsset, material)
};

} // namespace engine
