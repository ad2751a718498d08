#pragma once
#include "engine/draw/Color.h"
#include "engine/models/Model.h"

#include <glm/mat3x3.hpp>
#include <span>
#include <string_view>

namespace engine {

/// An affine transform. Its axes may be scaled and mirrored.
struct Frame {
    glm::mat3 axes{1};
    glm::vec3 origin{0};

    glm::vec3 operator()(const glm::vec3& point) const { return origin + axes * point; }
    Frame operator*(const Frame& inner) const { return {axes * inner.axes, (*this)(inner.origin)}; }
    Frame Scaled(const glm::vec3& by) const { return {{axes[0] * by.x, axes[1] * by.y, axes[2] * by.z}, origin}; }

    static Frame Turned(const glm::vec3& degrees, const glm::vec3& origin = glm::vec3(0));
    /// Standing at a place of the world with its up axis along `standing`; see `Projection::Standing`.
    static Frame Standing(const glm::vec3& ground, float yaw, const glm::vec3& standing);
};

/// A colour in the light, in the shade and as an outline.
struct Swatch {
    Color light;
    Color color;
    Color shade;
    Color ink;

    static Swatch Of(const Color& color, std::optional<Color> shade = {});
};

/// A model made ready for drawing: its bases, repeats and borrowed pieces unfolded into flat lists.
struct Rig {
    static constexpr int none = -1;

    /// What one joint of a pose does to a bone.
    struct Drive {
        Joint joint;
        glm::vec3 amount;
    };
    /// A bone of the model, or a piece that has a name or moves by itself. Parents come before their children.
    struct Bone {
        std::string name;
        int parent = none;
        int turnsWith = none;
        Frame rest;
        std::vector<Drive> turns;
        std::vector<Drive> moves;
        std::vector<Drive> grows;
        std::optional<IdleMotion> motion;
        bool isPart = false;
        bool hasMaterial = false;
        bool isHidden = false;
    };
    struct Band {
        float from;
        float to;
        Swatch swatch;
        Detail detail;
    };
    /// The centre and radius of a ball that a chain runs through, and the share of the chain's length before it.
    struct Link {
        glm::vec3 place;
        float radius;
        float share;
    };
    /// What a small and a large picture each draw.
    template <class T>
    struct Sized {
        std::vector<T> small;
        std::vector<T> large;
        const std::vector<T>& For(bool isLarge) const { return isLarge ? large : small; }
    };
    /// One copy of a piece. In its frame an ellipsoid is the unit sphere, and a cone or leaf has radius and height 1.
    struct Shape {
        PieceShape kind = PieceShape::None;
        int bone = 0;
        Frame frame;
        glm::vec3 middle{0}; // what it is sorted by; of a patch, its direction
        float nearer = 0;
        float taper = 0;
        float thickness = 0;
        Sized<glm::vec3> corners; // of a polygon, anticlockwise; of a patch, on the unit sphere
        Sized<Link> links;
        Swatch swatch;
        Finish finish = Finish::Matte;
        Detail detail = Detail::Always;
        float outline = 1;
        bool isMain = false; // has the colour that a material may replace
        bool isJoined = false;
        bool isConvex = true;
        bool blinks = false;
        std::vector<Band> bands;
        std::vector<int> patches;
        std::vector<int> children; // drawn with it, before or behind it
    };

    std::vector<Bone> bones; // the first is the model itself
    std::vector<Shape> shapes;
    std::vector<int> roots; // shapes that sit on bones
    float scale = 1;
    float shadow = 0;
    Stance stance = Stance::Leaning;
    Sitting sitting;
    Color mainColor;
    float height = 0; // at rest, in units
    float reach = 0;

    int FindBone(std::string_view name) const;
    bool HasPart(std::string_view name) const;
    /// The frames of all bones within the model. `time` in seconds runs what moves by itself.
    void Place(const Pose& pose, float time, std::vector<Frame>& frames) const;
};

Rig BuildRig(const Model& model);

/// The time that idle motions go by.
float IdleTime();

} // namespace engine
