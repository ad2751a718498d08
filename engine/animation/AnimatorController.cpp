/*
 * Turns poses into JSON and back, finds the pose of a clip between its keys, and answers how long
 * a state lasts and whether a name starts one.
 */
#include "engine/animation/AnimatorController.h"

#include "engine/assets/Lineage.h"
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"

#include <algorithm>

namespace engine {

// Clears the pose first, so joints that the file leaves out are 0 whatever the pose held before.
void FieldConverter<Pose>::Read(JsonReader& reader, Pose& pose) {
    pose = {};
    std::string_view key;
    reader.BeginObject();
    while (reader.NextKey(key)) {
        std::optional<Joint> joint = EnumFromName<Joint>(key);
        if (!joint) reader.Fail(fmt::format("there is no joint '{}'", key));
        pose[*joint] = static_cast<float>(reader.ReadReal());
    }
}

void FieldConverter<Pose>::Write(JsonWriter& writer, const Pose& pose) {
    OrderedMap<std::string, float> moved;
    for (Joint joint : EnumValues<Joint>()) {
        if (pose[joint] != 0) moved[EnumName(joint)] = pose[joint];
    }
    writer.Write(moved);
}

Pose AnimationClip::PoseAt(float moment, float strength) const {
    Pose keyed;
    // Keys must be sorted by `at`. With keys at 0, 0.4 (Lean 40) and 1, moment 0.2 lies halfway to
    // the second, so Lean is 20. Before the first key or after the last, that key holds.
    auto next = std::ranges::upper_bound(keys, moment, {}, &Key::at);
    if (!keys.empty()) keyed = (next == keys.begin() ? next : next - 1)->pose;
    if (next != keys.begin() && next != keys.end()) {
        keyed.Approach(next->pose, glm::smoothstep(next[-1].at, next->at, moment));
    }
    Pose pose;
    pose.Add(keyed, strength);
    pose.Add(held, strength);
    // Goes by the moment and not by strength, so a weakened movement still makes whole turns.
    pose.Add(turns, moment);
    return pose;
}

float AnimationState::Length() const {
    constexpr float shortest = 0.01f;
    return std::max(length > 0 ? length : clip ? clip->length : 1, shortest);
}

bool AnimatorController::Plays(std::string_view name) const {
    bool hasStarter = false;
    bool hasState = false;
    // Trigger and state may sit in different links, such as a base's trigger with a derived state.
    for (const AnimatorController* link : Lineage(*this)) {
        hasStarter |= std::ranges::count(link->triggers, name) + std::ranges::count(link->flags, name) > 0;
        hasState |= std::ranges::count(link->states, name, &AnimationState::name) > 0;
    }
    return hasStarter && hasState;
}

} // namespace engine
