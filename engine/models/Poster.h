#pragma once
#include "engine/assets/DrawnPicture.h"

#include <optional>

namespace engine {

class Model;

enum class PosterShape : std::uint8_t { Group, Box, Disc, Haze, Polygon, Icon, Model, Specks };
REFLECT_ENUM(PosterShape, Group, Box, Disc, Haze, Polygon, Icon, Model, Specks)

/// One shape of a poster, or a group of them. Places are units to the right and down, from the group's origin.
struct PosterLayer {
    PosterShape shape = PosterShape::Group;
    glm::vec2 at{0}; // the middle; of a model, its feet
    glm::vec2 size{0};
    float turn = 0; // degrees, clockwise
    Color color;
    std::optional<Color> bottomColor;
    std::vector<glm::vec2> points; // of a polygon
    std::string icon;
    Ref<Model> model;
    int count = 0;                   // of specks, strewn over `size`
    std::vector<glm::vec3> copies;   // x, y and scale of each copy; a negative scale mirrors it
    std::vector<PosterLayer> layers; // back to front
    REFLECT(PosterLayer, shape, at, size, turn, color, bottomColor, points, icon, model, count, copies, layers)
};

/// A scene of flat shapes and models, such as the landscape of a chapter.
///
///     "moonrise": {"class": "Poster", "size": [600, 400], "layers": [
///         {"shape": "Box", "at": [300, 200], "size": [600, 400], "color": "#171A45", "bottomColor": "#6C55D9"},
///         {"shape": "Disc", "size": [80, 80], "color": "cream", "copies": [[150, 90, 1], [420, 60, 0.3]]}]}
class Poster : public DrawnPicture {
public:
    std::vector<PosterLayer> layers;
    REFLECT_DERIVED(Poster, DrawnPicture, layers)

    std::shared_ptr<Picture> Paint() const override;
};

} // namespace engine
