#pragma once
#include "engine/animation/Pose.h"
#include "engine/assets/DataAsset.h"
#include "engine/assets/Reference.h"
#include "engine/data/OrderedMap.h"
#include "engine/data/Reflect.h"

#include <string>
#include <vector>

namespace engine {

/// A movement: poses at moments from 0 to 1, with an ease between them. One that repeats ends as it starts.
///
///     "Animations": {"Bow": {"length": 0.8, "keys": [{"at": 0}, {"at": 0.4, "pose": {"Lean": 40}}, {"at": 1}]}}
class AnimationClip : public DataAsset {
public:
    struct Key {
        float at = 0;
        Pose pose;
        REFLECT(Key, at, pose)
    };
    float length = 1; // seconds
    std::vector<Key> keys;
    Pose held;          // added to every key
    Pose turns;         // added evenly from the start to the end: wheels and rolls
    bool walks = false; // its legs go on under what a trigger plays
    float blow = 0;     // the moment at which it strikes, throws or lands; 0 when it does none of that
    REFLECT(AnimationClip, length, keys, held, turns, walks, blow)

    /// A `strength` of 0.5 moves half as far.
    Pose PoseAt(float moment, float strength = 1) const;
};

/// Plays its movement when the parameter of its name says so: a trigger once, a flag as long as it is set.
struct AnimationState {
    std::string name;
    Ref<AnimationClip> clip;
    float length = 0; // seconds; 0 takes the clip's
    float strength = 1;
    int layer = 0;
    bool stays = false; // holds its end until something else begins
    /// The numbers that say where the body goes, as its face sees it: to the right, and ahead. The legs step that way.
    std::string aside, ahead;
    REFLECT(AnimationState, name, clip, length, strength, layer, stays, aside, ahead)

    float Length() const;
};

/// What an animator can do: all that its base can, with states of the same name replaced.
///
///     {"base": "Animators/Standard", "triggers": ["skill_2"], "numbers": {"skill_2_speed": 1},
///      "states": [{"name": "skill_2", "clip": "Animations/Slam", "length": 0.9}]}
///
/// The first state of a layer is the one it rests in. Of several flags the last listed state counts. A number named
/// after a state with "_speed" behind it sets how fast that state plays; "blow_after" sets when the next blow lands.
class AnimatorController : public DataAsset {
public:
    Ref<AnimatorController> base;
    std::vector<std::string> triggers;
    std::vector<std::string> flags;
    OrderedMap<std::string, float> numbers; // with their first values
    std::vector<AnimationState> states;
    REFLECT(AnimatorController, base, triggers, flags, numbers, states)

    /// Whether a trigger or flag of this name starts a state.
    bool Plays(std::string_view name) const;
};

} // namespace engine
