#pragma once
#include "engine/assets/DrawnPicture.h"
#include "engine/tween/Ease.h"

#include <optional>

namespace engine {

class AnimationClip;
class Model;
class Poster;

enum class PosterShape : std::uint8_t { Group, Box, Disc, Haze, Polygon, Icon, Model, Specks, Burst, Poster };
REFLECT_ENUM(PosterShape, Group, Box, Disc, Haze, Polygon, Icon, Model, Specks, Burst, Poster)

/// What a model on a poster does from one moment on.
struct PosterAct {
    float from = 0; // seconds
    Ref<AnimationClip> clip;
    float length = 0;   // seconds; 0 takes the clip's
    bool stays = false; // holds its end; else it repeats
    REFLECT(PosterAct, from, clip, length, stays)
};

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
    Ref<Model> held;
    std::optional<float> facing; // degrees by which the model is turned sideways
    Ref<Poster> poster;
    int count = 0;                   // of specks, strewn over `size`, or of a burst's sparks
    std::vector<glm::vec3> copies;   // x, y and scale of each copy; a negative scale mirrors it
    std::vector<PosterLayer> layers; // back to front

    // For posters that are played as a film. Each key is a time in seconds and the value at that time.
    std::vector<glm::vec3> moves;
    std::vector<glm::vec2> scales, turns, fades;
    Ease ease = Ease::InOutSine; // from key to key
    std::vector<PosterAct> acts;
    REFLECT(PosterLayer, shape, at, size, turn, color, bottomColor, points, icon, model, held, facing, poster, count,
            copies, layers, moves, scales, turns, fades, ease, acts)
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
    /// As it looks at this time, with its upper left corner at the canvas's origin. Nothing is cut off.
    void DrawAt(Canvas& canvas, float seconds) const;
};

} // namespace engine
