/*
 * Works out where the bones of a rig are for a pose and a time, and derives the colours of a
 * swatch. Place goes through the bones once, takes each one's local frame from LocalFrame, which
 * adds joint drives and idle motion to the rest frame, and joins it to frames that it has already
 * written. This relies on parents and `turnsWith` bones standing earlier in the list.
 */
#include "engine/models/Rig.h"

#include "engine/core/IdleClock.h"
#include "engine/core/Rotation.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr Color sunlight = Rgb(0xFFFBEA);
constexpr glm::vec3 dusk(0.7f, 0.6f, 0.8f); // shades are multiplied with it,
constexpr float shadeSaturation = 0.3f;     // and by this share with their own hue, which keeps them colourful
constexpr Color nightInk = Rgb(0x1E1238);
// Keeps a shrinking bone from being flattened to nothing or turned inside out.
constexpr float smallestGrowth = 0.01f;

glm::vec3 Driven(const std::vector<Rig::Drive>& drives, const Pose& pose) {
    glm::vec3 sum(0);
    for (const Rig::Drive& drive : drives) sum += drive.amount * pose[drive.joint];
    return sum;
}

Frame LocalFrame(const Rig::Bone& bone, const Pose& pose, float time) {
    if (bone.turns.empty() && bone.moves.empty() && bone.grows.empty() && !bone.motion) return bone.rest;
    glm::vec3 turn = Driven(bone.turns, pose);
    glm::vec3 move = Driven(bone.moves, pose);
    glm::vec3 growth = Driven(bone.grows, pose);
    if (const auto& motion = bone.motion) {
        // The phase is a share of the period: 0.5 starts half a wave ahead. The period is a
        // divisor and must not be 0.
        float wave = std::sin((time / motion->period + motion->phase) * 2 * std::numbers::pi_v<float>);
        turn += motion->spin * time + motion->sway * wave;
        move += motion->bob * wave;
        growth += motion->pulse * wave;
    }
    Frame local = bone.rest;
    local.origin += move;
    // The turn is multiplied on the right, so it goes about the bone's own axes at rest, while the
    // move above is along those of the parent.
    if (turn != glm::vec3(0)) local.axes *= Frame::Turned(turn).axes;
    return growth == glm::vec3(0) ? local : local.Scaled(glm::max(growth + 1.0f, smallestGrowth));
}

} // namespace

Frame Frame::Turned(const glm::vec3& degrees, const glm::vec3& origin) {
    return {glm::mat3_cast(Rotation::FromEuler(degrees)), origin};
}

Frame Frame::Standing(const glm::vec3& ground, float yaw, const glm::vec3& standing) {
    // The yaw is applied first, about the upright axis, and the result is then tilted to
    // `standing`.
    return {glm::mat3_cast(glm::quat(glm::vec3(0, 1, 0), standing) * Rotation::FromYaw(yaw)), ground};
}

Swatch Swatch::Of(const Color& color, std::optional<Color> shade) {
    glm::vec3 plain(color.r, color.g, color.b);
    // The strongest channel becomes 1. The 0.01 keeps black from dividing by zero.
    glm::vec3 hue = plain / std::max({color.r, color.g, color.b, 0.01f});
    // For (0.8, 0.4, 0.2) the hue is (1, 0.5, 0.25), the factor (0.79, 0.57, 0.635) and the shade
    // about (0.63, 0.23, 0.13).
    glm::vec3 shaded = plain * glm::mix(dusk, hue, shadeSaturation);
    Color dark = shade.value_or(Color{shaded.r, shaded.g, shaded.b, color.a});
    auto towards = [](const Color& from, const Color& to, float share) { return Mix(from, to.Faded(from.a), share); };
    return {towards(color, sunlight, 0.24f), color, dark, towards(dark, nightInk, 0.76f)};
}

int Rig::FindBone(std::string_view name) const {
    auto found = std::ranges::find(bones, name, &Bone::name);
    return found == bones.end() ? none : static_cast<int>(found - bones.begin());
}

bool Rig::HasPart(std::string_view name) const {
    return std::ranges::any_of(bones, [&](const Bone& bone) { return bone.isPart && bone.name == name; });
}

void Rig::Place(const Pose& pose, float time, std::vector<Frame>& frames) const {
    frames.resize(bones.size());
    frames[0] = {};
    for (std::size_t i = 1; i < bones.size(); ++i) {
        const Bone& bone = bones[i];
        Frame local = LocalFrame(bone, pose, time);
        // A bone with `turnsWith` takes its axes from that bone but is still carried along by its
        // parent.
        frames[i] = {frames[bone.turnsWith != none ? bone.turnsWith : bone.parent].axes * local.axes,
                     frames[bone.parent](local.origin)};
    }
}

float IdleTime() {
    constexpr double wrap = 3600; // seconds; floats stay exact enough below it
    return static_cast<float>(std::fmod(idleClock->Now(), wrap));
}

} // namespace engine
