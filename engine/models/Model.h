#pragma once
#include "engine/animation/AnimatorController.h"
#include "engine/assets/DataAsset.h"
#include "engine/assets/Reference.h"
#include "engine/data/OrderedMap.h"
#include "engine/data/Vectors.h"

#include <memory>
#include <optional>
#include <string>
#include <vector>

// Models as files describe them; docs/models.md explains the format. x is right, y up, z ahead; angles are degrees.

namespace engine {

class Model;
struct Rig;

enum class PieceShape {
    None,      // a group, or a named place
    Ball,      // around its place
    Ellipsoid, // the same with three sizes
    Capsule,   // from its place upwards, like the next two
    Cone,      // with a `taper` a stump or a cylinder
    Leaf,
    Chain,   // a curved, tapering tube through `points`
    Polygon, // flat and facing ahead; with a `thickness` a prism
    Box,
    Patch, // painted on the ball or ellipsoid that it belongs to
    Glow
};
REFLECT_NAMED_ENUM(PieceShape, None, Ball, Ellipsoid, Capsule, Cone, Leaf, Chain, Polygon, Box, Patch, Glow)

enum class Finish { Matte, Glossy, Flat, Luminous };
REFLECT_NAMED_ENUM(Finish, Matte, Glossy, Flat, Luminous)

/// At which size of the whole model a piece is drawn.
enum class Detail { Always, Large, Small };
REFLECT_NAMED_ENUM(Detail, Always, Large, Small)

enum class Stance {
    Leaning, // leans back from a high camera to show its face
    Fixed,   // in true perspective, so that neighbours join: walls and crates
    Inlay    // the same, as part of the ground: pits and pools
};
REFLECT_NAMED_ENUM(Stance, Leaning, Fixed, Inlay)

/// Width, height and depth. In files also one number for all, or two: the depth then follows the width.
struct PieceSize {
    glm::vec3 value{0.1f};
    bool hasDepth = false;
    bool operator==(const PieceSize&) const = default;
};
template <>
struct FieldConverter<PieceSize> {
    static void Read(JsonReader& reader, PieceSize& size);
    static void Write(JsonWriter& writer, const PieceSize& size);
};

/// What a bone or piece does by itself.
struct IdleMotion {
    glm::vec3 spin{0}; // degrees a second
    glm::vec3 sway{0}; // degrees to either side
    glm::vec3 bob{0};  // a distance to either side
    float pulse = 0;   // share of its size
    float period = 2;  // seconds
    float phase = 0;   // share of the period
    REFLECT(IdleMotion, spin, sway, bob, pulse, period, phase)
};

/// Copies of a piece.
struct PieceRepeat {
    int count = 1;
    float arc = 360;           // ring: the part of the circle that it fills, centred on the piece
    std::optional<float> from; // along, over: heights on the surface
    std::optional<float> to;
    float twist = 0;     // along: degrees around from one copy to the next
    float clear = 0;     // over: degrees around the front that stay free for a face
    glm::vec3 step{0};   // row
    float lastScale = 1; // the copies shrink or grow to this
    REFLECT(PieceRepeat, count, arc, from, to, twist, clear, step, lastScale)
};

/// A stripe around a piece, between two shares of its height or length.
struct PieceBand {
    float from = 0;
    float to = 1;
    std::string color;
    Detail detail = Detail::Always;
    REFLECT(PieceBand, from, to, color, detail)
};

struct Piece {
    std::string name; // makes it a part that scripts can find
    std::string bone; // without one it sits on the piece that lists it, or on "Body"
    PieceShape shape = PieceShape::None;
    PieceSize size;
    std::optional<float> taper;             // width of the upper end as a share of the lower one
    std::vector<std::vector<float>> points; // [x, y] of polygons and patches, [x, y, z, width] of chains
    float thickness = 0;
    bool isRounded = false; // the corners of `points`

    std::optional<glm::vec2> on; // a place on the surface of the piece that lists it; y then points outwards
    glm::vec3 at{0};
    glm::vec3 turn{0};
    std::optional<glm::vec3> to; // where its upper end lies, in place of a turn and a height
    float scale = 1;             // also of all that sits on it

    std::string color = "main"; // a role or "#RRGGBB", with ".light" or ".dark" behind it; "none" is not drawn
    std::optional<Finish> finish;
    std::optional<float> outline; // times the usual width
    bool isJoined = false;        // shares one outline with the piece that lists it
    float nearer = 0;             // is sorted as if it were this much nearer to the camera
    Detail detail = Detail::Always;
    bool blinks = false;
    bool isHidden = false; // a part that starts switched off
    std::vector<PieceBand> bands;

    bool mirror = false;
    std::optional<PieceRepeat> ring;
    std::optional<PieceRepeat> along;
    std::optional<PieceRepeat> over;
    std::optional<PieceRepeat> row;
    std::optional<IdleMotion> motion;

    Ref<Model> use;                              // its pieces sit here
    OrderedMap<std::string, std::string> colors; // roles for all that sits here
    std::vector<Piece> pieces;
    REFLECT(Piece, name, bone, shape, size, taper, points, thickness, isRounded, on, at, turn, to, scale, color, finish,
            outline, isJoined, nearer, detail, blinks, isHidden, bands, mirror, ring, along, over, row, motion, use,
            colors, pieces)
};

/// What is left out stays as the model's base has it.
struct ModelBone {
    std::optional<std::string> parent;
    std::optional<glm::vec3> at;
    std::optional<glm::vec3> turn;
    std::optional<bool> isPart;
    std::optional<std::string> turnsWith; // another bone, in place of its parent: a grip that stays level
    // By the name of a `Joint`: what one unit of it does to the bone.
    OrderedMap<std::string, glm::vec3> turns;
    OrderedMap<std::string, glm::vec3> moves;
    OrderedMap<std::string, glm::vec3> grows;
    std::optional<IdleMotion> motion;
    REFLECT(ModelBone, parent, at, turn, isPart, turnsWith, turns, moves, grows, motion)
};

/// How a model sits for its picture.
struct Sitting {
    glm::vec3 turn{8, -14, 0}; // seen from above, from its left, and tilted clockwise
    Ref<AnimationClip> clip;   // whose first pose it takes
    float bust = 0;            // the height that an avatar shows around "Head"; 0 shows all
    REFLECT(Sitting, turn, clip, bust)
};

/// What something looks like: pieces on bones. It has all that its base has; a build is a model of bones only.
///
///     "Models/Figures": {"Plum": {"base": "Models/Builds/Round", "scale": 0.8, "colors": {"main": "#7A3E8E"},
///         "pieces": [{"shape": "Ball", "size": 0.8, "pieces": [
///             {"use": "Models/Pieces/AngryFace"},
///             {"shape": "Leaf", "on": [0, 80], "size": [0.2, 0.4], "color": "#6FBF5A", "ring": {"count": 3}}]}]}}
class Model : public DataAsset {
public:
    Ref<Model> base;
    std::optional<float> scale;   // metres to a unit
    std::optional<float> shadow;  // its radius
    std::optional<float> outline; // times the usual width
    std::optional<Stance> stance;
    std::optional<Sitting> sitting;
    OrderedMap<std::string, std::string> colors; // by role; "main.shade" replaces the shade that "main" would get
    OrderedMap<std::string, ModelBone> bones;
    std::vector<Piece> pieces;
    REFLECT(Model, base, scale, shadow, outline, stance, sitting, colors, bones, pieces)

    /// Made at the first call, which logs the model's mistakes.
    const Rig& GetRig() const;

private:
    mutable std::shared_ptr<const Rig> rig;
};

} // namespace engine
