/*
 * Turns named parameters into a figure's pose, frame by frame. SetController merges the
 * controller's lineage into lists of parameters and states, and links each state to the parameters
 * that steer it. Every layer has a held state, chosen by flags, and may have a played one on top,
 * started by a trigger or by Play. Advance picks these states, moves their moments on, and lets
 * each layer's pose glide towards its target; then the arms of the higher layers are blended over
 * layer 0. The links are pointers into the parameter list and numbers into the state list, so
 * neither list may be reordered or grow after the setup.
 */
#include "engine/animation/Animator.h"

#include "engine/assets/Lineage.h"
#include "engine/core/App.h"
#include "engine/core/IdleClock.h"
#include "engine/core/Time.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

namespace engine {
namespace {

constexpr float followRate = 18;       // per second; how quickly the body takes a new pose
constexpr float quickestBlow = 4;      // times its usual pace; a faster wind-up can't be seen
constexpr float leastWay = 0.1f;       // a shorter one is none
constexpr float backwardsFrom = -0.1f; // the way's share ahead below which the steps go backwards

/// Replaces the entry of the same name, or appends.
template <class T>
void SetByName(std::vector<T>& list, const T& entry) {
    // A replaced entry keeps its place. The order of states matters, since the first of a layer is
    // its resting state and the last raised flag wins.
    auto known = std::ranges::find(list, entry.name, &T::name);
    if (known == list.end()) return list.push_back(entry);
    *known = entry;
}

} // namespace

void Animator::OnCreated() {
    // For a controller that was assigned without SetController; after a call of that, the states
    // are there already.
    if (states.empty() && controller) SetController(controller);
}

void Animator::SetController(Ref<AnimatorController> newController) {
    // Kept aside so that values survive a change of controller: a raised flag stays raised if the
    // new controller has a parameter of that name.
    auto oldParameters = std::move(parameters);
    controller = std::move(newController);
    parameters.clear();
    states.clear();
    starterOf.clear();
    speedOf.clear();
    asideOf.clear();
    aheadOf.clear();
    layers.clear();
    // Without a controller there are no layers, and Advance then leaves the pose as it is.
    if (!controller) return;

    TakeIn(*controller);
    for (Parameter& parameter : parameters) {
        auto old = std::ranges::find(oldParameters, parameter.name, &Parameter::name);
        if (old != oldParameters.end()) parameter.value = old->value;
    }

    constexpr int mostLayers = 8;
    for (int i = 0; i < static_cast<int>(states.size()); ++i) {
        AnimationState& state = states[i];
        state.layer = std::clamp(state.layer, 0, mostLayers - 1);
        // A state is started by the parameter of its own name, and null means that none starts it.
        // The pointers are taken after the list is complete, as a growing vector would move its
        // elements.
        starterOf.push_back(const_cast<Parameter*>(Find(state.name)));
        speedOf.push_back(Find(state.name + "_speed"));
        asideOf.push_back(Find(state.aside));
        aheadOf.push_back(Find(state.ahead));
        if (state.layer >= static_cast<int>(layers.size())) layers.resize(state.layer + 1);
        Layer& layer = layers[state.layer];
        // The first state met in a layer is its resting one. A layer number that no state uses
        // keeps none, and is skipped when layers advance.
        if (layer.resting == none) layer.resting = layer.held.state = i;
    }
    SetLayerWeight(0, 1);
}

// Later links override earlier ones by name. All kinds of parameters share one list, so the last
// declaration of a name also decides whether it is a trigger.
void Animator::TakeIn(const AnimatorController& source) {
    for (const AnimatorController* link : Lineage(source)) {
        auto add = [&](const Parameter& parameter) { SetByName(parameters, parameter); };
        for (const std::string& name : link->triggers) add({.name = name, .isTrigger = true});
        for (const std::string& name : link->flags) add({.name = name});
        for (const auto& [name, value] : link->numbers) add({.name = name, .value = value});
        for (const AnimationState& state : link->states) SetByName(states, state);
    }
}

// The state keeps its index, so the links and whatever is playing stay valid. Fields not named
// here, such as strength, fall back to their defaults.
bool Animator::ReplaceClip(std::string_view name, const AnimationClip& clip) {
    auto state = std::ranges::find(states, name, &AnimationState::name);
    if (state == states.end()) return false;
    *state = {
        .name = state->name, .clip = const_cast<AnimationClip*>(&clip), .layer = state->layer, .stays = state->stays};
    return true;
}

const Animator::Parameter* Animator::Find(std::string_view name) const {
    auto found = std::ranges::find(parameters, name, &Parameter::name);
    return found == parameters.end() ? nullptr : &*found;
}

// A name that the controller doesn't know is ignored, and Number reads it as 0.
void Animator::Set(std::string_view name, float value) {
    if (auto* parameter = const_cast<Parameter*>(Find(name))) parameter->value = value;
}

float Animator::Number(std::string_view name) const {
    const Parameter* parameter = Find(name);
    return parameter ? parameter->value : 0;
}

void Animator::SetLayerWeight(int layer, float weight) {
    if (layer >= 0 && layer < static_cast<int>(layers.size())) layers[layer].weight = std::clamp(weight, 0.0f, 1.0f);
}

float Animator::LayerWeight(int layer) const {
    return layer >= 0 && layer < static_cast<int>(layers.size()) ? layers[layer].weight : 0;
}

// Starts the state at once in its own layer, in place of whatever was played there. Unknown names
// do nothing.
void Animator::Play(std::string_view name) {
    auto state = std::ranges::find(states, name, &AnimationState::name);
    if (state != states.end()) layers[state->layer].played = {static_cast<int>(state - states.begin())};
}

// A played state hides the held one. The returned view points into the state list, so it doesn't
// outlive a change of controller.
std::string_view Animator::CurrentState(int number) const {
    if (number < 0 || number >= static_cast<int>(layers.size())) return {};
    const Layer& layer = layers[number];
    int state = layer.played.state != none ? layer.played.state : layer.held.state;
    return state == none ? std::string_view() : states[state].name;
}

void Animator::OnFrame() {
    if (!App::Current().IsServer()) Advance(Time::Delta());
}

void Animator::Advance(float seconds) {
    if (layers.empty()) return;
    // Flags come before triggers: a changed flag may end a played state that stays, and would
    // otherwise end one that was triggered in this very frame.
    for (std::size_t i = 0; i < layers.size(); ++i) FollowFlags(layers[i], static_cast<int>(i));
    FollowTriggers();
    for (Layer& layer : layers) Advance(layer, seconds * speed);
    pose = layers[0].pose;
    for (std::size_t i = 1; i < layers.size(); ++i) {
        // Layer 0 gives the whole body; from the others just the arms are taken, by weight.
        if (layers[i].weight > 0) pose.ApproachArms(layers[i].pose, layers[i].weight);
    }
}

// With several flags raised, the last state in the list wins; with none, the layer rests. An
// unchanged choice returns early, so that its moment runs on instead of starting over.
void Animator::FollowFlags(Layer& layer, int layerNumber) {
    int held = layer.resting;
    for (int i = 0; i < static_cast<int>(states.size()); ++i) {
        const Parameter* starter = starterOf[i];
        if (starter && !starter->isTrigger && starter->value != 0 && states[i].layer == layerNumber) held = i;
    }
    if (held == layer.held.state) return;
    layer.held = {held};
    // Whoever runs again has got up.
    if (held != layer.resting && layer.played.state != none && states[layer.played.state].stays) layer.played = {};
}

void Animator::FollowTriggers() {
    bool hasStarted = false;
    for (int i = 0; i < static_cast<int>(states.size()); ++i) {
        Parameter* starter = starterOf[i];
        if (!starter || !starter->isTrigger || starter->value == 0) continue;
        // A trigger works once. If two of a layer are set in the same frame, the later state
        // replaces the earlier.
        starter->value = 0;
        layers[states[i].layer].played = {.state = i, .pace = PaceOfBlow(i)};
        hasStarted = true;
    }
    // Cleared after the loop, so that all blows started in this frame share the time, and later
    // ones don't inherit it.
    if (hasStarted) SetNumber(blowAfter, 0);
}

// The pace that makes the blow land after the milliseconds in blowAfter; 0 means that none is
// asked for. With a clip of 1 s and its blow at 0.4, the usual time is 0.4 + 1 / 18 = 0.456 s: to
// land after 200 ms takes a pace of 2.28, while 100 ms would take 4.56 and gets 4.
float Animator::PaceOfBlow(int state) const {
    const float seconds = Number(blowAfter) / 1000;
    const AnimationClip* clip = states[state].clip.Get();
    if (!clip || clip->blow == 0 || seconds <= 0) return 0;
    const float usual = clip->blow * states[state].Length() + 1 / followRate; // the body comes a little later
    return std::min(usual / seconds, quickestBlow);
}

float Animator::SpeedOf(const Playing& playing) const {
    const AnimationState& state = states[playing.state];
    // Without a pace, the state's own speed parameter counts, if it has one. PaceOfBlow gives a
    // pace only to states with a clip, so the clip can be read below.
    if (playing.pace == 0) return speedOf[playing.state] ? speedOf[playing.state]->value : 1;
    const bool hasLanded = playing.moment >= state.clip->blow * state.Length();
    return hasLanded ? std::max(playing.pace, 1.0f) : playing.pace; // a long wind-up doesn't make the rest slow
}

// Tells whether the state goes on. A repeating one always does; any other stops at its end, and
// returns false there.
bool Animator::Advance(Playing& playing, float seconds, bool repeats) const {
    const float length = states[playing.state].Length();
    seconds *= SpeedOf(playing);
    if (repeats) {
        playing.moment = idleClock->Advance(playing.moment, seconds, length);
        return true;
    }
    playing.moment = std::clamp(playing.moment + seconds, 0.0f, length);
    return playing.moment < length;
}

Pose Animator::PoseOf(const Playing& playing) const {
    const AnimationState& state = states[playing.state];
    if (!state.clip) return {};
    const float moment = playing.moment / state.Length();
    const glm::vec2 way = WayOf(playing.state);
    // Straight ahead, the clip needs no turning.
    if (way == glm::vec2(0, 1)) return state.clip->PoseAt(moment, state.strength);

    // Nobody turns the hips right round: from the side on, the steps go backwards.
    const float sense = way.y < backwardsFrom ? -1 : 1;
    // Going backwards plays the clip in reverse and turns the hips the short way: for the way
    // (0.6, -0.8) they turn by -37 degrees instead of 143.
    Pose walk = state.clip->PoseAt(sense < 0 ? 1 - moment : moment, state.strength);
    walk[Joint::Hips] += glm::degrees(std::atan2(sense * way.x, sense * way.y));
    const float lean = walk[Joint::Lean]; // into the way
    // The lean is split along the way: 10 degrees with the way (0.6, -0.8) become a lean of -8 and
    // a roll of 6.
    walk[Joint::Lean] = lean * way.y;
    walk[Joint::Roll] += lean * way.x;
    return walk;
}

// A way of length 1, aside and ahead. A missing parameter counts as 0, and too short a way as
// straight ahead, which also avoids dividing by zero.
glm::vec2 Animator::WayOf(int state) const {
    const glm::vec2 way(asideOf[state] ? asideOf[state]->value : 0, aheadOf[state] ? aheadOf[state]->value : 0);
    const float length = glm::length(way);
    return length > leastWay ? way / length : glm::vec2(0, 1);
}

void Animator::Advance(Layer& layer, float seconds) {
    if (layer.held.state == none) return;
    const AnimationState& held = states[layer.held.state];
    // The held state moves on even beneath a played one, so the legs keep their step and it
    // doesn't jump when it shows again.
    Advance(layer.held, seconds, !held.stays);
    Pose target = PoseOf(layer.held);
    float haste = 1;
    if (layer.played.state != none) {
        const AnimationState& played = states[layer.played.state];
        // A hurried blow also hurries the gliding, or the body would lag behind the quicker
        // wind-up.
        if (layer.played.pace > 0) haste = SpeedOf(layer.played);
        // A state that stays keeps its last moment until a flag, a trigger or Play ends it.
        bool goesOn = Advance(layer.played, seconds, false) || played.stays;
        Pose legs = target;
        target = PoseOf(layer.played);
        if (held.clip && held.clip->walks && !played.stays) { // strikes without standing still
            for (Joint joint : {Joint::LeftLeg, Joint::RightLeg, Joint::Hips, Joint::Stride})
                target[joint] = legs[joint];
        }
        // Dropped after its pose was taken, so the last moment still shows in this frame.
        if (!goesOn) layer.played = {};
    }
    // A full turn is the same as none, so the body must not wind back through it.
    for (Joint joint : {Joint::Spin, Joint::Tumble, Joint::Stride}) {
        float behind = layer.pose[joint] - target[joint];
        // From 350 towards 10 the body is 340 ahead; the remainder is -20, so it starts at -10 and
        // turns 20 onwards instead of 340 back.
        if (std::abs(behind) > 180) layer.pose[joint] = target[joint] + std::remainder(behind, 360.0f);
    }
    // The exponential makes the gliding independent of the frame rate: a frame of 1/30 s covers 45
    // percent of the gap, and two of 1/60 s, at 26 percent each, cover the same. A speed of 0
    // freezes the pose.
    layer.pose.Approach(target, 1 - std::exp(-followRate * haste * std::abs(seconds)));
}

} // namespace engine
