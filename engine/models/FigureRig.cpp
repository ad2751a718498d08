/*
 * Works out where the joints of a figure are in the world from its look, a pose and a place. The
 * constructor builds in order: height, root and body first, since hips, chest, head and limbs are
 * all placed through them, and the turn of held things last. Lengths stay shares of the height
 * until they are multiplied by it.
 */
#include "engine/models/FigureRig.h"

#include "engine/core/Rotation.h"
#include "engine/models/FigureLook.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

// Indexed by the value of BodyShape, so the rows must keep the order of that enum. A chest of 0
// moves the shoulders to the head, and a leg of 0 leaves the foot at the hip.
constexpr Build builds[]{
    {.hips = 0.2f,
     .chest = 0.39f,
     .head = 0.71f,
     .headAhead = 0,
     .hipsRadius = 0.17f,
     .chestRadius = 0.185f,
     .headRadius = 0.275f,
     .shoulders = 0.2f,
     .arm = 0.2f,
     .leg = 0.16f,
     .limb = 0.058f}, // Human
    {.hips = 0.2f,
     .chest = 0,
     .head = 0.52f,
     .headAhead = 0,
     .hipsRadius = 0,
     .chestRadius = 0,
     .headRadius = 0.42f,
     .shoulders = 0.4f,
     .arm = 0.16f,
     .leg = 0.14f,
     .limb = 0.06f}, // Round
    {.hips = 0.22f,
     .chest = 0.5f,
     .head = 0.72f,
     .headAhead = 0,
     .hipsRadius = 0.23f,
     .chestRadius = 0.25f,
     .headRadius = 0.25f,
     .shoulders = 0.25f,
     .arm = 0.22f,
     .leg = 0.14f,
     .limb = 0.055f}, // Long
    {.hips = 0.26f,
     .chest = 0.5f,
     .head = 0.66f,
     .headAhead = 0.2f,
     .hipsRadius = 0.2f,
     .chestRadius = 0.3f,
     .headRadius = 0.21f,
     .shoulders = 0.33f,
     .arm = 0.3f,
     .leg = 0.2f,
     .limb = 0.085f}, // Beast
    {.hips = 0.2f,
     .chest = 0.42f,
     .head = 0.7f,
     .headAhead = 0,
     .hipsRadius = 0.11f,
     .chestRadius = 0.2f,
     .headRadius = 0.27f,
     .shoulders = 0.22f,
     .arm = 0.2f,
     .leg = 0,
     .limb = 0.055f}, // Ghost
};

constexpr float restingGrip = 25; // degrees that a held thing points up while the arm hangs
constexpr float kneeLift = 0.3f;  // how far a foot leaves the ground on its way forwards
constexpr float ghostHeight = 0.1f;

glm::quat About(const glm::vec3& axis, float degrees) {
    return glm::angleAxis(glm::radians(degrees), axis);
}

const glm::vec3 sideways(1, 0, 0);
const glm::vec3 upwards(0, 1, 0);
const glm::vec3 ahead(0, 0, 1);

/// Leans everything back, as far as the camera needs it to.
glm::quat UprightAlong(const glm::vec3& standing) {
    glm::vec3 axis = glm::cross(upwards, standing);
    float length = glm::length(axis);
    // Both arguments of atan2 grow with the length of the vector, so it needn't be normalized: (0,
    // 1, 1) gives 45 degrees. The early case avoids dividing by a zero axis.
    return length < 1e-4f ? glm::quat(1, 0, 0, 0) : glm::angleAxis(std::atan2(length, standing.y), axis / length);
}

/// A limb that hangs down, swung forwards and out to its side.
glm::vec3 Hang(float swing, float out) {
    // A swing of 90 points straight ahead; turning outwards comes second and about that same axis,
    // so it no longer moves such a limb.
    return About(ahead, out) * (About(sideways, -swing) * glm::vec3(0, -1, 0));
}

float GripOf(float arm) {
    // Falls from 25 degrees at a hanging arm through 12.5 at 45 to 0 at 90, then rises with the
    // arm: 30 at 120. Both branches meet at 0, so nothing jumps.
    return arm < 90 ? restingGrip * (1 - arm / 90) : arm - 90;
}

} // namespace

const Build& Build::Of(BodyShape shape) {
    return builds[static_cast<int>(shape)];
}

FigureRig::FigureRig(const FigureLook& look, const Pose& pose, const FigurePlace& place) {
    const Build& build = Build::Of(look.shape);
    height = look.height * place.scale;
    // Yaw applies first, so the lean for the camera is the same whichever way the figure faces.
    glm::quat upright = UprightAlong(place.standing) * Rotation::FromYaw(place.yaw + pose[Joint::Spin]);
    float hover = look.shape == BodyShape::Ghost ? ghostHeight : 0;
    root =
        place.ground + upright * glm::vec3(pose[Joint::Side], pose[Joint::Lift] + hover, pose[Joint::Advance]) * height;
    body = upright * About(sideways, pose[Joint::Lean]) * About(ahead, -pose[Joint::Roll]);

    float tall = 1 + pose[Joint::Stretch];
    // Stretching makes it narrower: a Stretch of 0.44 divides the width by 1.2. The floor of 0.2
    // keeps the root above zero when squashed flat.
    float wide = look.width / std::sqrt(std::max(tall, 0.2f));
    auto at = [&](float x, float y, float z) { return root + body * glm::vec3(x * wide, y * tall, z) * height; };
    hips = at(0, build.hips, 0);
    chest = at(0, build.chest, 0);
    headTurn = body * About(upwards, pose[Joint::Look]) * About(sideways, pose[Joint::Nod]);
    head = at(0, build.head, build.headAhead) + headTurn * glm::vec3(0, 0.04f, 0) * height;

    auto limbs = [&](float side, float arm, float out, float leg) {
        Side limbs;
        float shoulderHeight = build.chest > 0 ? build.chest + 0.05f : build.head - 0.08f;
        limbs.shoulder = at(side * build.shoulders, shoulderHeight, 0);
        // The 14 degrees hold a resting arm away from the body; multiplying by side makes a
        // positive angle point outwards on both sides.
        limbs.hand = limbs.shoulder + body * Hang(arm, side * (out + 14)) * (build.arm * height);
        limbs.hip = at(side * 0.1f, build.hips - 0.02f, 0);
        glm::vec3 step = Hang(leg, 0) * build.leg;
        // Added to the rise of the swing itself: a leg of 0.16 at 30 degrees gains 0.16 * 0.5 *
        // 0.3 = 0.024, the same forwards and backwards.
        step.y += std::abs(std::sin(glm::radians(leg))) * build.leg * kneeLift;
        limbs.foot = limbs.hip + body * step * height;
        return limbs;
    };
    left = limbs(-1, pose[Joint::LeftArm], pose[Joint::LeftOut], pose[Joint::LeftLeg]);
    right = limbs(1, pose[Joint::RightArm], pose[Joint::RightOut], pose[Joint::RightLeg]);
    hold = body * About(sideways, -GripOf(pose[Joint::RightArm]) - pose[Joint::Weapon]);
}

} // namespace engine
