#pragma once
#include "engine/animation/Pose.h"
#include "engine/data/Reflect.h"

namespace engine {

/// The movements that figures know. Each is a formula, so every figure can do all of them.
enum class Motion {
    Stand, // breathes
    Run,
    Swing,  // a blade from above
    Sweep,  // all around
    Thrust, // a spear, or a punch
    Shoot,  // recoils
    Aim,    // holds a gun at the ready
    Cast,   // raises both arms
    Throw,
    Hit,  // flinches
    Stun, // sways
    Die,  // falls and lies
    Jump,
    Dash,
    Cheer,
    Fly,
    Rise,    // out of the ground
    Present, // shows what it holds, at ease
};
REFLECT_ENUM(Motion, Stand, Run, Swing, Sweep, Thrust, Shoot, Aim, Cast, Throw, Hit, Stun, Die, Jump, Dash, Cheer, Fly,
             Rise, Present)

/// The pose at a moment of a motion, from 0 at its start to 1 at its end; motions that repeat end as they start.
Pose PoseOf(Motion motion, float moment);

} // namespace engine
