/*
 * Unfolds a model, its lineage and the models that its pieces use into the flat lists of a Rig.
 * Build merges and adds the bones first, because pieces look them up by name, then walks the
 * pieces depth first and measures the result. A Seat is handed down by value, so what a piece does
 * to the bone, frame, palette or carrier reaches the pieces within it but not its neighbours.
 * Shapes and bones refer to each other by index, since the lists grow during the walk. Mistakes in
 * a model are reported and replaced by a fallback, such as bone 0 or a glaring colour.
 */
#include "engine/assets/Lineage.h"
#include "engine/core/Faults.h"
#include "engine/models/PieceGeometry.h"
#include "engine/models/Rig.h"

#include <algorithm>
#include <cmath>
#include <set>

namespace engine {
namespace {

using Palette = OrderedMap<std::string, std::string>;

constexpr float goldenAngle = 137.508f; // degrees; spreads copies evenly over a surface
constexpr float copyPhase = 0.382f;     // share of a period by which each copy moves later than the last
constexpr int deepestNesting = 16;
constexpr Color missingColor = Rgb(0xFF00FF);
const glm::mat3 mirrorX(-1, 0, 0, 0, 1, 0, 0, 0, 1);

bool IsRound(PieceShape shape) {
    return shape == PieceShape::Ball || shape == PieceShape::Ellipsoid;
}

/// The name of the twin on the other side: "Wrist_R" and "Wrist_L", "RightHand" and "LeftHand".
std::string OtherSide(const std::string& name) {
    if (name.ends_with("_R")) return name.substr(0, name.size() - 1) + 'L';
    if (name.ends_with("_L")) return name.substr(0, name.size() - 1) + 'R';
    if (name.starts_with("Right")) return "Left" + name.substr(5);
    if (name.starts_with("Left")) return "Right" + name.substr(4);
    // A name without a side stays as it is, so a mirrored twin of such a part has the same name as
    // the original.
    return name;
}

/// What pieces sit on.
struct Seat {
    int bone = 0;
    Frame frame; // within the bone
    bool isMirrored = false;
    Detail detail = Detail::Always;
    // Adds up over nested groups until a shape takes it, which sets it back to 0 for the pieces
    // within.
    float nearer = 0;
    Palette palette;
    // Grows by one per nested piece. It is 0 only for the model itself.
    int depth = 0;

    // The nearest piece above that has a shape, and what the groups and patches since have done to places on it.
    const Piece* carrier = nullptr;
    // An index into the rig's shapes, valid exactly while `carrier` is set.
    int carrierShape = Rig::none;
    int carrierBone = 0;
    Frame carrierFrame;
    // Turns and mirrorings of the copies since the carrier.
    glm::mat3 around{1};
    // On a ball, degrees around and up; on other shapes the second number is a share of the
    // height.
    glm::vec2 spot{0};
    float spotScale = 1;
};

/// How one copy of a piece differs from the piece.
struct PieceCopy {
    Frame shift;
    // Empty if the copy does not lie on the carrier's surface.
    std::optional<glm::vec2> on;
    float scale = 1;
    bool isMirrored = false;
    int number = 0;
};

// Begins with one copy, and each rule then replaces every copy so far by its own series, so the
// counts multiply: a row of 3 in a ring of 4 makes 12, and a mirror 24. The order matters, as the
// ring carries whole rows around and the mirror doubles all that came before.
std::vector<PieceCopy> CopiesOf(const Piece& piece, bool isOnBall) {
    std::vector<PieceCopy> copies{{.on = piece.on}};
    // `change` gets a copy, its index, and its share of the way from the first to the last; false leaves it out.
    auto repeat = [&](const std::optional<PieceRepeat>& rule, auto change) {
        if (!rule) return;
        // The exchange empties `copies`, so the loop reads the old list while the new one fills.
        for (const PieceCopy& original : std::exchange(copies, {})) {
            for (int i = 0; i < rule->count; ++i) {
                // A single copy has share 0; the maximum avoids dividing by zero.
                float share = static_cast<float>(i) / static_cast<float>(std::max(rule->count - 1, 1));
                PieceCopy copy = original;
                copy.scale *= glm::mix(1.0f, rule->lastScale, share);
                // Counted in the new list, so copies that were left out make no gap in the
                // numbers.
                copy.number = static_cast<int>(copies.size());
                if (change(*rule, copy, static_cast<float>(i), share)) copies.push_back(copy);
            }
        }
    };
    auto height = [&](const PieceRepeat& rule, float share, bool byArea) {
        float from = rule.from.value_or(isOnBall ? -90 : 0);
        float to = rule.to.value_or(isOnBall ? 90 : 1);
        if (!byArea) return glm::mix(from, to, share);
        // The area of a ball between two heights goes by the difference of their sines, so the
        // sines are spaced evenly. From -90 to 90 degrees a share of 0.75 has the sine 0.5, which
        // is 30 degrees rather than 45.
        return glm::degrees(std::asin(glm::mix(std::sin(glm::radians(from)), std::sin(glm::radians(to)), share)));
    };
    repeat(piece.along, [&](const PieceRepeat& rule, PieceCopy& copy, float index, float share) {
        copy.on = {piece.on.value_or(glm::vec2(0)).x + rule.twist * index, height(rule, share, false)};
        return true;
    });
    repeat(piece.over, [&](const PieceRepeat& rule, PieceCopy& copy, float index, float) {
        // The half step puts copies in the middle of equal bands and keeps them off both ends: 4
        // copies get the shares 0.125, 0.375, 0.625 and 0.875.
        copy.on = {goldenAngle * index, height(rule, (index + 0.5f) / static_cast<float>(rule.count), isOnBall)};
        // Leaves a gap around the front, the z axis: with `clear` at 60, points with z above 0.5
        // are dropped. Off a ball the height is not in degrees, so just the angle around counts.
        return SpherePoint({copy.on->x, isOnBall ? copy.on->y : 0}).z <= std::cos(glm::radians(rule.clear));
    });
    repeat(piece.row, [&](const PieceRepeat& rule, PieceCopy& copy, float index, float) {
        copy.shift.origin += rule.step * index;
        return true;
    });
    repeat(piece.ring, [&](const PieceRepeat& rule, PieceCopy& copy, float index, float share) {
        // A full ring divides by the count so that the last copy does not land on the first: 4
        // copies stand at 0, 90, 180 and 270. An arc of 90 with 3 copies reaches both its ends:
        // -45, 0 and 45.
        float yaw = rule.arc >= 360 ? 360 * index / static_cast<float>(rule.count) : rule.arc * (share - 0.5f);
        copy.shift = Frame::Turned({0, yaw, 0}) * copy.shift;
        return true;
    });
    // The count is fixed beforehand because the twins go into the same list. A twin keeps the
    // number of its original, so both move in step.
    for (std::size_t i = 0, count = piece.mirror ? copies.size() : 0; i < count; ++i) {
        PieceCopy twin = copies[i];
        twin.shift = Frame{mirrorX} * twin.shift;
        twin.isMirrored = true;
        copies.push_back(twin);
    }
    return copies;
}

class RigBuilder {
public:
    explicit RigBuilder(const Model& model) : model(model) {}
    Rig Build();

private:
    void Report(const std::string& mistake);
    void MergeBone(const std::string& name, const ModelBone& change);
    int AddBone(const std::string& name, int depth = 0);
    std::vector<Rig::Drive> DrivesOf(const OrderedMap<std::string, glm::vec3>& amounts);

    Color ColorOf(std::string_view text, const Palette& palette, int depth = 0);
    Swatch SwatchOf(const std::string& text, const Palette& palette);

    void AddPiecesOf(const Model& source, Seat seat);
    void AddPieces(const std::vector<Piece>& pieces, const Seat& seat);
    void AddCopy(const Piece& piece, const PieceCopy& copy, Seat seat);
    void SitOnBone(const std::string& name, Seat& seat);
    void MoveSeat(const Piece& piece, const PieceCopy& copy, Seat& seat);
    void AddOwnBone(const Piece& piece, const PieceCopy& copy, Seat& seat);
    Rig::Shape PaintedShape(const Piece& piece, const Seat& seat);
    void AddShape(const Piece& piece, Seat& seat);
    void AddPatch(const Piece& piece, const Seat& seat);
    void Measure();

    const Model& model;
    Rig rig;
    OrderedMap<std::string, ModelBone> bones;
    float outline = 1;
    std::set<std::string> reported;
};

Rig RigBuilder::Build() {
    // Later links of the lineage override earlier ones, and a value that a link leaves open stays
    // as it was.
    for (const Model* link : Lineage(model)) {
        rig.scale = link->scale.value_or(rig.scale);
        rig.shadow = link->shadow.value_or(rig.shadow);
        rig.stance = link->stance.value_or(rig.stance);
        rig.sitting = link->sitting.value_or(rig.sitting);
        outline = link->outline.value_or(outline);
        for (const auto& [name, bone] : link->bones) MergeBone(name, bone);
    }
    // Bone 0 is the model itself. Its empty name is what AddBone looks up for a bone without a
    // parent.
    rig.bones.emplace_back();
    for (const auto& [name, bone] : bones) AddBone(name);
    // Pieces that name no bone sit on the body, or on the model itself if it has none.
    AddPiecesOf(model, {.bone = std::max(rig.FindBone("Body"), 0)});
    Measure();
    // A member is not moved by a plain return. The builder is used up afterwards.
    return std::move(rig);
}

void RigBuilder::Report(const std::string& mistake) {
    // Copies and bases can repeat a mistake many times, so the same text is reported once per
    // build.
    if (reported.insert(mistake).second) Faults::Report("Model '{}': {}", model.Name(), mistake);
}

void RigBuilder::MergeBone(const std::string& name, const ModelBone& change) {
    ModelBone& bone = bones[name];
    if (change.parent) bone.parent = change.parent;
    if (change.at) bone.at = change.at;
    if (change.turn) bone.turn = change.turn;
    if (change.isPart) bone.isPart = change.isPart;
    if (change.turnsWith) bone.turnsWith = change.turnsWith;
    if (change.motion) bone.motion = change.motion;
    // Drives are merged joint by joint. A later link cancels one by setting it to zero, as
    // DrivesOf drops those.
    for (auto drives : {&ModelBone::turns, &ModelBone::moves, &ModelBone::grows}) {
        for (const auto& [joint, amount] : change.*drives) (bone.*drives)[joint] = amount;
    }
}

int RigBuilder::AddBone(const std::string& name, int depth) {
    if (int known = rig.FindBone(name); known != Rig::none) return known;
    auto found = bones.find(name);
    // A bone enters the list after its parents, so a circle of parents never finds itself there
    // and is stopped by the depth alone.
    if (found == bones.end() || depth > deepestNesting) {
        Report(fmt::format("there is no bone '{}', or it is its own parent", name));
        return 0;
    }
    const ModelBone& bone = found->second;
    // Parents, and below the bone it turns with, are added first, because Rig::Place reads their
    // frames in a single pass.
    int parent = AddBone(bone.parent.value_or(""), depth + 1);
    int turnsWith = bone.turnsWith ? AddBone(*bone.turnsWith, depth + 1) : Rig::none;
    rig.bones.push_back({.name = name,
                         .parent = parent,
                         .turnsWith = turnsWith,
                         .rest = Frame::Turned(bone.turn.value_or(glm::vec3(0)), bone.at.value_or(glm::vec3(0))),
                         .turns = DrivesOf(bone.turns),
                         .moves = DrivesOf(bone.moves),
                         .grows = DrivesOf(bone.grows),
                         .motion = bone.motion,
                         .isPart = bone.isPart.value_or(false),
                         .hasMaterial = name == "Body" || name == "Head"});
    return static_cast<int>(rig.bones.size()) - 1;
}

std::vector<Rig::Drive> RigBuilder::DrivesOf(const OrderedMap<std::string, glm::vec3>& amounts) {
    std::vector<Rig::Drive> drives;
    for (const auto& [name, amount] : amounts) {
        std::optional<Joint> joint = EnumFromName<Joint>(name);
        if (!joint) Report(fmt::format("there is no joint '{}'", name));
        // Leaving out zeros lets LocalFrame return the rest frame at once for bones that nothing
        // moves.
        if (joint && amount != glm::vec3(0)) drives.push_back({*joint, amount});
    }
    return drives;
}

Color RigBuilder::ColorOf(std::string_view text, const Palette& palette, int depth) {
    if (text == "none") return {0, 0, 0, 0};
    // A role may lead to another role. Roles that lead in a circle run into the depth limit, fall
    // through to the end and are reported as unknown.
    if (auto role = palette.find(text); role != palette.end() && depth < deepestNesting) {
        return ColorOf(role->second, palette, depth + 1);
    }
    // Comes after the palette, so a role given as "cloth.dark" wins over the one derived from
    // "cloth".
    if (text.ends_with(".light") || text.ends_with(".dark")) {
        Swatch plain = Swatch::Of(ColorOf(text.substr(0, text.rfind('.')), palette, depth + 1));
        // The light is applied twice because one step is faint: 24% towards sunlight each time
        // makes 1 - 0.76 * 0.76, or about 42%. A dark colour is one step into the shade.
        return text.ends_with(".dark") ? plain.shade : Swatch::Of(plain.light).light;
    }
    std::optional<Color> color = text.starts_with('#') ? Color::Parse(text) : std::nullopt;
    if (!color) Report(fmt::format("there is no colour '{}'", text));
    return color.value_or(missingColor);
}

Swatch RigBuilder::SwatchOf(const std::string& text, const Palette& palette) {
    std::string shade = text + ".shade";
    // A role such as "main.shade" sets the shade by hand; without it Swatch::Of derives one.
    if (!palette.contains(shade)) return Swatch::Of(ColorOf(text, palette));
    return Swatch::Of(ColorOf(text, palette), ColorOf(shade, palette));
}

void RigBuilder::AddPiecesOf(const Model& source, Seat seat) {
    std::vector<const Model*> line = Lineage(source);
    // A model's colours only fill the roles that its user leaves open, and a shade goes with its colour.
    for (auto link = line.rbegin(); link != line.rend(); ++link) {
        // A snapshot per link: checked against the growing palette, a model's own "cloth" would
        // shut out its "cloth.shade".
        const Palette given = seat.palette;
        for (const auto& [role, color] : (*link)->colors) {
            // If the user gives "cloth", both "cloth" and "cloth.shade" of the model are skipped,
            // so a foreign shade does not end up under the user's colour. The links are taken last
            // to first, which lets later ones win.
            if (!given.contains(role) && !given.contains(role.substr(0, role.find('.')))) seat.palette[role] = color;
        }
    }
    if (seat.depth == 0 && seat.palette.contains("main")) rig.mainColor = ColorOf("main", seat.palette);
    // The pieces of the whole lineage get the finished palette, so a derived model recolours what
    // it inherits.
    for (const Model* link : line) AddPieces(link->pieces, seat);
}

void RigBuilder::AddPieces(const std::vector<Piece>& pieces, const Seat& seat) {
    // A model that uses itself would otherwise unfold without end.
    if (seat.depth > deepestNesting) return Report("it uses itself");
    // Decides whether heights on the carrier are degrees or shares from 0 to 1.
    bool isOnBall = seat.carrier && IsRound(seat.carrier->shape);
    for (const Piece& piece : pieces) {
        for (const PieceCopy& copy : CopiesOf(piece, isOnBall)) AddCopy(piece, copy, seat);
    }
}

void RigBuilder::AddCopy(const Piece& piece, const PieceCopy& copy, Seat seat) {
    ++seat.depth;
    // Comes before the flip below: the frame takes over the mirroring of the groups above, and the
    // copy's own follows in MoveSeat through its shift. The other order would mirror twice.
    if (!piece.bone.empty()) SitOnBone(piece.bone, seat);
    // A twin within a mirrored group is back on the original side.
    seat.isMirrored ^= copy.isMirrored;
    // The twin of a piece on "Wrist_R" sits on "Wrist_L".
    if (!piece.bone.empty() && seat.isMirrored) seat.bone = std::max(rig.FindBone(OtherSide(piece.bone)), 0);
    if (piece.detail != Detail::Always) seat.detail = piece.detail;
    seat.nearer += piece.nearer;
    for (const auto& [role, color] : piece.colors) seat.palette[role] = color;

    MoveSeat(piece, copy, seat);
    // Follows MoveSeat, since the finished frame becomes the rest frame of the new bone.
    if (!piece.name.empty() || piece.motion) AddOwnBone(piece, copy, seat);
    if (piece.shape == PieceShape::Patch) {
        AddPatch(piece, seat);
    } else if (piece.shape != PieceShape::None) {
        // Makes this shape the carrier in `seat`, so the pieces added below lie on it. A patch
        // does not, and pieces within it stay on the patch's ball.
        AddShape(piece, seat);
    }
    if (piece.use) AddPiecesOf(*piece.use, seat);
    AddPieces(piece.pieces, seat);
}

void RigBuilder::SitOnBone(const std::string& name, Seat& seat) {
    if (rig.FindBone(name) == Rig::none) Report(fmt::format("there is no bone '{}'", name));
    seat.bone = std::max(rig.FindBone(name), 0);
    // A fresh start on the bone: places and scales of the groups above are dropped and just their
    // mirroring is kept.
    seat.frame = {seat.isMirrored ? mirrorX : glm::mat3(1)};
    seat.carrier = nullptr;
    seat.carrierShape = Rig::none;
}

void RigBuilder::MoveSeat(const Piece& piece, const PieceCopy& copy, Seat& seat) {
    float scale = piece.scale * copy.scale;
    seat.around *= copy.shift.axes;
    seat.frame = seat.frame * copy.shift;
    if (copy.on && !seat.carrier) Report("a piece lies 'on' nothing");
    // Starts again from the carrier's frame, which drops the offsets of groups in between; their
    // places on the surface are added up in `spot` instead. A group on (30, 10) with scale 0.5 and
    // a piece in it on (20, 0) give (40, 10).
    if (copy.on && seat.carrier) {
        seat.spot += *copy.on * seat.spotScale;
        // The carrier's frame is within the carrier's bone, so bones added since by groups must be
        // left again.
        seat.bone = seat.carrierBone;
        seat.frame = (seat.carrierFrame * Frame{seat.around} * SurfaceFrame(*seat.carrier, seat.spot))
                         .Scaled(glm::vec3(seat.spotScale));
    }
    // After the surface frame, because a piece's scale affects what lies within it but not its own
    // spot.
    seat.spotScale *= scale;
    Frame own = Frame::Turned(piece.turn, piece.at);
    // The piece is turned first and then aimed from `at` to `to`.
    if (piece.to) own.axes = Aimed(*piece.to - piece.at) * own.axes;
    seat.frame = seat.frame * own.Scaled(glm::vec3(scale));
}

void RigBuilder::AddOwnBone(const Piece& piece, const PieceCopy& copy, Seat& seat) {
    std::string name = seat.isMirrored ? OtherSide(piece.name) : piece.name;
    bool isPart = !name.empty();
    // Both bones are added all the same, and a search by name finds the first.
    if (isPart && rig.FindBone(name) != Rig::none) Report(fmt::format("two parts are called '{}'", name));
    Rig::Bone bone{.name = name,
                   .parent = seat.bone,
                   .rest = seat.frame,
                   .motion = piece.motion,
                   .isPart = isPart,
                   .hasMaterial = isPart && (piece.shape != PieceShape::None || piece.use || !piece.pieces.empty()),
                   .isHidden = piece.isHidden};
    // The third copy is number 2 and gets 0.764 of a period added. The bone has its own copy of
    // the motion, so the piece is left unchanged.
    if (bone.motion) bone.motion->phase += copyPhase * static_cast<float>(copy.number);
    seat.bone = static_cast<int>(rig.bones.size());
    // The bone now holds the place, so frames start from zero within it; keeping the old one would
    // apply it twice.
    seat.frame = {};
    rig.bones.push_back(std::move(bone));
}

// Fills in what shapes and patches share; the frame and geometry are up to the caller. A patch is
// flat and has no outline unless the piece says otherwise, and the outline is multiplied by the
// model's. A shape is main only if its colour is literally "main", not if another role leads
// there.
Rig::Shape RigBuilder::PaintedShape(const Piece& piece, const Seat& seat) {
    bool isPatch = piece.shape == PieceShape::Patch;
    Rig::Shape shape{.kind = piece.shape,
                     .bone = seat.bone,
                     .swatch = SwatchOf(piece.color, seat.palette),
                     .finish = piece.finish.value_or(isPatch ? Finish::Flat : Finish::Matte),
                     .detail = seat.detail,
                     .outline = piece.outline.value_or(isPatch ? 0 : 1) * outline,
                     .isMain = piece.color == "main",
                     .isJoined = piece.isJoined,
                     .blinks = piece.blinks};
    for (const PieceBand& band : piece.bands) {
        shape.bands.push_back({band.from, band.to, SwatchOf(band.color, seat.palette), band.detail});
    }
    return shape;
}

// Reduces the kinds of pieces to fewer kinds of shapes: a capsule becomes a chain, a box a polygon
// with thickness and a ball an ellipsoid.
void RigBuilder::AddShape(const Piece& piece, Seat& seat) {
    Rig::Shape shape = PaintedShape(piece, seat);
    glm::vec3 size = SizeOf(piece);
    shape.frame = seat.frame;
    shape.nearer = std::exchange(seat.nearer, 0);
    shape.taper = TaperOf(piece);
    if (piece.shape == PieceShape::Cone || piece.shape == PieceShape::Leaf) {
        // The width is halved because the unit shape has radius 1, while its height of 1 takes the
        // full size.
        shape.frame = seat.frame.Scaled({size.x / 2, size.y, size.z / 2});
        shape.middle.y = 0.4f;
    } else if (piece.shape == PieceShape::Capsule || piece.shape == PieceShape::Chain) {
        shape.kind = PieceShape::Chain;
        shape.links = {LinksOf(piece, false), LinksOf(piece, true)};
        for (const Rig::Link& link : shape.links.large) shape.middle += link.place / float(shape.links.large.size());
    } else if (piece.shape == PieceShape::Polygon || piece.shape == PieceShape::Box) {
        shape.kind = PieceShape::Polygon;
        shape.corners = {PolygonOf(piece, false), PolygonOf(piece, true)};
        shape.thickness = piece.shape == PieceShape::Box ? size.z : piece.thickness;
        shape.isConvex = IsConvexPolygon(shape.corners.small);
        for (const glm::vec3& corner : shape.corners.small) shape.middle += corner / float(shape.corners.small.size());
    } else {
        if (IsRound(piece.shape)) shape.kind = PieceShape::Ellipsoid;
        // The unit sphere has radius 1, so a size of 6 becomes a scale of 3.
        shape.frame = seat.frame.Scaled(size / 2.0f);
    }

    // The index is taken before the shape is appended; the carrier's list of children or the roots
    // then refer to it.
    int index = static_cast<int>(rig.shapes.size());
    (seat.carrier ? rig.shapes[seat.carrierShape].children : rig.roots).push_back(index);
    rig.shapes.push_back(std::move(shape));
    seat.carrier = &piece;
    seat.carrierShape = index;
    seat.carrierBone = seat.bone;
    // Without the size, which went into `shape.frame` alone, so pieces on a flat ellipsoid are not
    // flattened themselves.
    seat.carrierFrame = seat.frame;
    // Places on the surface start anew with each carrier.
    seat.around = glm::mat3(1);
    seat.spot = {};
    seat.spotScale = 1;
}

void RigBuilder::AddPatch(const Piece& piece, const Seat& seat) {
    if (!seat.carrier || !IsRound(seat.carrier->shape)) return Report("a patch needs a ball or an ellipsoid to lie on");
    Rig::Shape shape = PaintedShape(piece, seat);
    // The corners are directions on the ball, so the seat's frame is not used and the scale has to
    // be passed in.
    shape.corners = {PatchOf(piece, seat.spotScale, false), PatchOf(piece, seat.spotScale, true)};
    // A patch with its own points or a large spread is not taken as convex. A size of 50 at scale
    // 0.5 counts as 25 and passes.
    shape.isConvex = piece.points.empty() && std::max(piece.size.value.x, piece.size.value.y) * seat.spotScale < 40;
    // Tilts the patch's middle, the z axis, up by the spot's height and around by its angle. The
    // height is negated because a positive turn about x points z down.
    glm::mat3 turn = seat.around * Frame::Turned({-seat.spot.y, seat.spot.x, piece.turn.z}).axes;
    for (glm::vec3& corner : shape.corners.small) corner = turn * corner;
    for (glm::vec3& corner : shape.corners.large) corner = turn * corner;
    shape.middle = turn[2];
    rig.shapes[seat.carrierShape].patches.push_back(static_cast<int>(rig.shapes.size()));
    rig.shapes.push_back(std::move(shape));
}

void RigBuilder::Measure() {
    std::vector<Frame> frames;
    // Measured with an empty pose at time 0, so height and reach do not follow later movement.
    rig.Place({}, 0, frames);
    for (const Rig::Shape& shape : rig.shapes) {
        // Patches lie on the surface of a ball that is measured itself.
        if (shape.kind == PieceShape::Patch) continue;
        Frame frame = frames[shape.bone] * shape.frame;
        auto take = [&](const glm::vec3& point, float radius) {
            // A glow counts towards the reach but does not make the figure taller. The height
            // starts at 0, so parts below the ground do not lower it.
            if (shape.kind != PieceShape::Glow) rig.height = std::max(rig.height, frame(point).y + radius);
            rig.reach = std::max(rig.reach, glm::length(frame(point)) + radius);
        };
        for (const Rig::Link& link : shape.links.small) take(link.place, link.radius * glm::length(frame.axes[0]));
        for (const glm::vec3& corner : shape.corners.small) {
            // The corners lie in the middle of the thickness, so both faces are tried.
            for (float side : {-0.5f, 0.5f}) take(corner + glm::vec3(0, 0, side * shape.thickness), 0);
        }
        if (shape.kind == PieceShape::Chain || shape.kind == PieceShape::Polygon) continue;
        // An ellipsoid's middle is at 0. Cones and leaves have it at 0.4 and stand on their base
        // at y 0, so for them nothing below the base is tried.
        bool isCentred = shape.middle.y == 0;
        for (glm::vec3 end :
             {glm::vec3(1, 0, 0), {-1, 0, 0}, {0, 1, 0}, {0, isCentred ? -1 : 0, 0}, {0, 0, 1}, {0, 0, -1}}) {
            take(end, 0);
        }
    }
}

} // namespace

Rig BuildRig(const Model& model) {
    return RigBuilder(model).Build();
}

} // namespace engine
