#pragma once
#include "engine/animation/Motion.h"
#include "engine/assets/DataAsset.h"
#include "engine/data/OrderedMap.h"
#include "engine/data/Reflect.h"

#include <string>
#include <vector>

namespace engine {

/// A movement that can take the place of another one in an animator.
class AnimationClip : public DataAsset {
public:
    Motion motion = Motion::Stand;
    float length = 1;   // seconds
    float strength = 1; // 0.5 moves half as far
    REFLECT(AnimationClip, motion, length, strength)
};

/// Plays its movement when the parameter of its name says so: a trigger once, a flag as long as it is set.
struct AnimationState {
    std::string name;
    Motion motion = Motion::Stand;
    float length = 1; // seconds
    float strength = 1;
    int layer = 0;
    bool stays = false; // holds its end until something else begins
    REFLECT(AnimationState, name, motion, length, strength, layer, stays)
};

/// What an animator can do.
///
///     {"flags": ["running"], "triggers": ["attack"], "numbers": {"attack_speed": 1},
///      "states": [{"name": "idle", "motion": "Stand", "length": 1.6},
///                 {"name": "running", "motion": "Run", "length": 0.5},
///                 {"name": "attack", "motion": "Swing", "length": 0.4}]}
///
/// The first state of a layer is the one it rests in. Of several flags the last listed state counts. A number named
/// after a state with "_speed" behind it sets how fast that state plays.
class AnimatorController : public DataAsset {
public:
    std::vector<std::string> triggers;
    std::vector<std::string> flags;
    OrderedMap<std::string, float> numbers; // with their first values
    std::vector<AnimationState> states;
    REFLECT(AnimatorController, triggers, flags, numbers, states)
};

} // namespace engine
