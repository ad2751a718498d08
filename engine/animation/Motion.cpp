/*
 * Computes the pose of a motion at a moment from 0 to 1, purely by formula: no state is kept
 * between calls. PoseOf picks one function for each motion, and that function fills in the joints
 * it moves and leaves the rest at 0. Motions that repeat are built on Wave, whose period of 1
 * makes the end meet the start. Motions that happen once are built on Ramp and Pulse, which hold
 * still outside their span. Where two phases follow each other, one factor fades out over the same
 * span in which the next fades in, so that no joint jumps.
 */
#include "engine/animation/Motion.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

float Wave(float moment) {
    return std::sin(moment * 2 * std::numbers::pi_v<float>);
}

/// Runs smoothly from 0 to 1 between two moments.
float Ramp(float moment, float from, float to) {
    // The two moments must differ, or this divides by zero. From 0.3 to 0.45, moment 0.3375 gives
    // a share of 0.25 and a result of 0.15625.
    float share = std::clamp((moment - from) / (to - from), 0.0f, 1.0f);
    return share * share * (3 - 2 * share);
}

/// Up to 1 at the peak and back to 0 at the end.
float Pulse(float moment, float peak) {
    // The peak has to lie strictly between 0 and 1, because each side is a ramp of its own and
    // needs some length.
    return Ramp(moment, 0, peak) * (1 - Ramp(moment, peak, 1));
}

Pose Stand(float moment) {
    Pose pose;
    pose[Joint::Stretch] = 0.025f * Wave(moment);
    // Runs a fifth of a cycle ahead of the breath, so that head and chest don't move in step.
    pose[Joint::Nod] = 2 * Wave(moment + 0.2f);
    pose[Joint::LeftArm] = pose[Joint::RightArm] = 8 + 4 * Wave(moment);
    pose[Joint::LeftOut] = pose[Joint::RightOut] = 12 + 3 * Wave(moment);
    return pose;
}

Pose Present(float moment) {
    // Starts from Stand and overwrites the right arm, so the left arm and the chest go on
    // breathing.
    Pose pose = Stand(moment);
    pose[Joint::Look] = 6 * Wave(moment + 0.35f);
    pose[Joint::RightArm] = 56 + 3 * Wave(moment);
    pose[Joint::RightOut] = 40 + 4 * Wave(moment + 0.1f);
    pose[Joint::Weapon] = 60; // nearly upright
    return pose;
}

Pose Run(float moment) {
    float stride = Wave(moment);
    Pose pose;
    // The absolute value gives two bounces in a cycle, one for each step. At moment 0 the legs
    // pass each other and the body is highest at 0.07; at 0.25 they are 48 degrees out and it is
    // back at 0.
    pose[Joint::Lift] = 0.07f * std::abs(Wave(moment + 0.25f));
    pose[Joint::Lean] = 12;
    pose[Joint::Roll] = 4 * stride;
    pose[Joint::LeftLeg] = 48 * stride;
    pose[Joint::RightLeg] = -48 * stride;
    // Each arm swings against the leg of its own side.
    pose[Joint::LeftArm] = -40 * stride + 10;
    pose[Joint::RightArm] = 30 * stride + 20;
    pose[Joint::LeftOut] = pose[Joint::RightOut] = 16;
    return pose;
}

Pose Swing(float moment) {
    // The blade is up from 0.25 to 0.3, and the strike takes over until 0.45. Halfway, at 0.375,
    // both factors are 0.5, so the right arm is at 75 + 27.5 = 102.5 on its way from 150 to 55.
    float raised = Ramp(moment, 0, 0.25f) * (1 - Ramp(moment, 0.3f, 0.45f));
    float struck = Ramp(moment, 0.3f, 0.45f) * (1 - Ramp(moment, 0.7f, 1));
    Pose pose;
    pose[Joint::RightArm] = 150 * raised + 55 * struck;
    pose[Joint::Weapon] = 70 * raised - 35 * struck;
    pose[Joint::LeftArm] = -30 * struck;
    pose[Joint::LeftOut] = 25;
    pose[Joint::Lean] = -12 * raised + 20 * struck;
    pose[Joint::Advance] = 0.12f * struck;
    pose[Joint::RightLeg] = 25 * struck;
    pose[Joint::LeftLeg] = -25 * struck;
    return pose;
}

Pose Sweep(float moment) {
    Pose pose;
    // Stays at 360 from 0.8 on, which looks the same as 0, instead of winding back.
    pose[Joint::Spin] = 360 * Ramp(moment, 0.1f, 0.8f);
    pose[Joint::RightArm] = pose[Joint::LeftArm] = 40 * Pulse(moment, 0.3f);
    pose[Joint::RightOut] = pose[Joint::LeftOut] = 80 * Pulse(moment, 0.3f);
    pose[Joint::Lift] = 0.08f * Pulse(moment, 0.4f);
    return pose;
}

Pose Thrust(float moment) {
    // Drawing back peaks at 0.2 without a pause, while the thrust is held from 0.4 to 0.6. The
    // right arm goes from -35 to 88 in between.
    float back = Ramp(moment, 0, 0.2f) * (1 - Ramp(moment, 0.2f, 0.4f));
    float out = Ramp(moment, 0.2f, 0.4f) * (1 - Ramp(moment, 0.6f, 1));
    Pose pose;
    pose[Joint::RightArm] = -35 * back + 88 * out;
    pose[Joint::Lean] = -8 * back + 16 * out;
    pose[Joint::Advance] = -0.06f * back + 0.2f * out;
    pose[Joint::LeftArm] = -35 * out;
    pose[Joint::LeftOut] = 15;
    return pose;
}

Pose Aim(float moment) {
    Pose pose;
    pose[Joint::RightArm] = 82 + 1.5f * Wave(moment);
    pose[Joint::LeftArm] = 68 + 1.5f * Wave(moment);
    pose[Joint::LeftOut] = -22;
    pose[Joint::RightOut] = -6;
    return pose;
}

Pose Shoot(float moment) {
    float kick = Pulse(moment, 0.15f);
    // Takes Aim at a fixed moment, so its sway doesn't mix with the recoil. The right arm starts
    // and ends at 82 and peaks at 96 when the moment is 0.15.
    Pose pose = Aim(0);
    pose[Joint::RightArm] += 14 * kick;
    pose[Joint::Weapon] = 22 * kick;
    pose[Joint::Advance] = -0.07f * kick;
    pose[Joint::Lean] = -7 * kick;
    return pose;
}

Pose Cast(float moment) {
    float up = Pulse(moment, 0.4f);
    Pose pose;
    pose[Joint::RightArm] = 165 * up;
    pose[Joint::LeftArm] = 150 * up;
    pose[Joint::LeftOut] = pose[Joint::RightOut] = 25 * up;
    pose[Joint::Weapon] = 60 * up;
    pose[Joint::Lift] = 0.1f * up;
    pose[Joint::Stretch] = 0.08f * up;
    pose[Joint::Nod] = -12 * up;
    return pose;
}

Pose Throw(float moment) {
    float back = Ramp(moment, 0, 0.3f) * (1 - Ramp(moment, 0.3f, 0.5f));
    float out = Ramp(moment, 0.3f, 0.5f) * (1 - Ramp(moment, 0.6f, 1));
    Pose pose;
    // The arm passes 0 at moment 0.4, where both factors are 0.5.
    pose[Joint::RightArm] = -110 * back + 110 * out;
    pose[Joint::Roll] = 10 * back - 8 * out;
    pose[Joint::Lean] = -14 * back + 18 * out;
    pose[Joint::LeftArm] = 60 * back;
    return pose;
}

Pose Hit(float moment) {
    float jolt = Pulse(moment, 0.2f);
    Pose pose;
    pose[Joint::Lean] = -22 * jolt;
    pose[Joint::Advance] = -0.1f * jolt;
    pose[Joint::Stretch] = -0.14f * jolt;
    pose[Joint::Nod] = 18 * jolt;
    pose[Joint::LeftArm] = pose[Joint::RightArm] = 45 * jolt;
    pose[Joint::LeftOut] = pose[Joint::RightOut] = 35 * jolt;
    return pose;
}

Pose Stun(float moment) {
    Pose pose;
    pose[Joint::Roll] = 9 * Wave(moment);
    // A quarter cycle ahead of the roll, so the body circles instead of rocking along one line.
    pose[Joint::Lean] = 8 + 5 * Wave(moment + 0.25f);
    pose[Joint::Nod] = 16;
    pose[Joint::Look] = 20 * Wave(moment + 0.1f);
    pose[Joint::LeftArm] = pose[Joint::RightArm] = 12;
    pose[Joint::Stretch] = -0.05f;
    return pose;
}

Pose Die(float moment) {
    float fallen = Ramp(moment, 0.05f, 0.7f);
    Pose pose;
    pose[Joint::Lean] = -88 * fallen;
    // The hop is squeezed into the first 0.7, the time of the fall. After that only 0.1 of lift
    // remains, and since `fallen` never goes back, the last pose is the lying one.
    pose[Joint::Lift] = 0.18f * Pulse(std::min(moment / 0.7f, 1.0f), 0.35f) + 0.1f * fallen;
    pose[Joint::Advance] = -0.2f * fallen;
    pose[Joint::LeftOut] = pose[Joint::RightOut] = 70 * fallen;
    pose[Joint::LeftLeg] = 15 * fallen;
    return pose;
}

Pose Jump(float moment) {
    float up = Pulse(moment, 0.5f);
    Pose pose;
    pose[Joint::Lift] = 0.6f * up;
    // Squashes twice: before take-off, from 0 to 0.2 and deepest at 0.1, and on landing, from 0.85
    // to 1 and deepest at 0.92. In between the body stretches with the height.
    pose[Joint::Stretch] = 0.12f * up - 0.12f * (Pulse(std::min(moment * 5, 1.0f), 0.5f) +
                                                 Ramp(moment, 0.85f, 0.92f) * (1 - Ramp(moment, 0.92f, 1)));
    pose[Joint::LeftLeg] = 35 * up;
    pose[Joint::RightLeg] = -20 * up;
    pose[Joint::LeftOut] = pose[Joint::RightOut] = 60 * up;
    return pose;
}

Pose Dash(float moment) {
    Pose pose;
    pose[Joint::Lean] = 38;
    pose[Joint::Lift] = 0.04f;
    pose[Joint::Stretch] = -0.06f;
    pose[Joint::LeftArm] = pose[Joint::RightArm] = -70;
    pose[Joint::LeftLeg] = 40 + 4 * Wave(moment);
    pose[Joint::RightLeg] = -50;
    return pose;
}

Pose Cheer(float moment) {
    // Half a wave made positive: one hop from 0 to 1 and back, so it can repeat without a break.
    float up = std::abs(Wave(moment / 2));
    Pose pose;
    pose[Joint::Lift] = 0.22f * up;
    pose[Joint::RightArm] = 165;
    pose[Joint::LeftArm] = 40 + 110 * up;
    pose[Joint::LeftOut] = pose[Joint::RightOut] = 20;
    pose[Joint::Weapon] = 70;
    pose[Joint::Stretch] = 0.06f * up;
    return pose;
}

Pose Fly(float moment) {
    Pose pose;
    pose[Joint::Lift] = 0.35f + 0.05f * Wave(moment);
    pose[Joint::Lean] = 10;
    pose[Joint::LeftOut] = pose[Joint::RightOut] = 55 + 25 * Wave(moment);
    pose[Joint::LeftLeg] = pose[Joint::RightLeg] = -25;
    return pose;
}

Pose Rise(float moment) {
    // Begins squashed by 0.7 and turned half round. At 0.7 nothing of that is left and the pulse
    // peaks, so the figure overshoots to 0.15 taller before it settles.
    float hidden = 1 - Ramp(moment, 0, 0.7f);
    Pose pose;
    pose[Joint::Stretch] = -0.7f * hidden + 0.15f * Pulse(moment, 0.7f);
    pose[Joint::Spin] = -180 * hidden;
    pose[Joint::LeftArm] = pose[Joint::RightArm] = 120 * hidden;
    return pose;
}

} // namespace

Pose PoseOf(Motion motion, float moment) {
    switch (motion) {
    case Motion::Stand: return Stand(moment);
    case Motion::Run: return Run(moment);
    case Motion::Swing: return Swing(moment);
    case Motion::Sweep: return Sweep(moment);
    case Motion::Thrust: return Thrust(moment);
    case Motion::Shoot: return Shoot(moment);
    case Motion::Aim: return Aim(moment);
    case Motion::Cast: return Cast(moment);
    case Motion::Throw: return Throw(moment);
    case Motion::Hit: return Hit(moment);
    case Motion::Stun: return Stun(moment);
    case Motion::Die: return Die(moment);
    case Motion::Jump: return Jump(moment);
    case Motion::Dash: return Dash(moment);
    case Motion::Cheer: return Cheer(moment);
    case Motion::Fly: return Fly(moment);
    case Motion::Rise: return Rise(moment);
    case Motion::Present: return Present(moment);
    }
    // Reached only by a value that is no named motion; it gives the resting pose.
    return {};
}

} // namespace engine
