#include "engine/animation/Animator.h"

#include "engine/core/Time.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float followRate = 18; // per second; how quickly the body takes a new pose

} // namespace

void Animator::OnCreated() {
    if (states.empty() && controller) SetController(controller);
}

void Animator::SetController(Ref<AnimatorController> newController) {
    auto oldParameters = std::move(parameters);
    controller = std::move(newController);
    parameters.clear();
    states.clear();
    starterOf.clear();
    speedOf.clear();
    layers.clear();
    if (!controller) return;

    for (const std::string& name : controller->triggers) parameters.push_back({.name = name, .isTrigger = true});
    for (const std::string& name : controller->flags) parameters.push_back({.name = name});
    for (const auto& [name, value] : controller->numbers) parameters.push_back({.name = name, .value = value});
    for (Parameter& parameter : parameters) {
        auto old = std::ranges::find(oldParameters, parameter.name, &Parameter::name);
        if (old != oldParameters.end()) parameter.value = old->value;
    }

    states = controller->states;
    for (int i = 0; i < static_cast<int>(states.size()); ++i) {
        const AnimationState& state = states[i];
        starterOf.push_back(const_cast<Parameter*>(Find(state.name)));
        speedOf.push_back(Find(state.name + "_speed"));
        if (state.layer >= static_cast<int>(layers.size())) layers.resize(state.layer + 1);
        Layer& layer = layers[state.layer];
        if (layer.resting == none) layer.resting = layer.state = i;
    }
    SetLayerWeight(0, 1);
}

bool Animator::ReplaceClip(std::string_view name, const AnimationClip& clip) {
    auto state = std::ranges::find(states, name, &AnimationState::name);
    if (state == states.end()) return false;
    state->motion = clip.motion;
    state->length = clip.length;
    state->strength = clip.strength;
    return true;
}

const Animator::Parameter* Animator::Find(std::string_view name) const {
    auto found = std::ranges::find(parameters, name, &Parameter::name);
    return found == parameters.end() ? nullptr : &*found;
}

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

void Animator::Play(std::string_view name) {
    auto state = std::ranges::find(states, name, &AnimationState::name);
    if (state != states.end()) Begin(layers[state->layer], static_cast<int>(state - states.begin()));
}

std::string_view Animator::CurrentState(int layer) const {
    if (layer < 0 || layer >= static_cast<int>(layers.size()) || layers[layer].state == none) return {};
    return states[layers[layer].state].name;
}

void Animator::OnFrame() {
    Advance(Time::Delta());
}

void Animator::Advance(float seconds) {
    if (layers.empty()) return;
    FollowParameters();
    for (Layer& layer : layers) Advance(layer, seconds * speed);
    pose = layers[0].pose;
    for (std::size_t i = 1; i < layers.size(); ++i) {
        if (layers[i].weight > 0) pose.ApproachArms(layers[i].pose, layers[i].weight);
    }
}

void Animator::Begin(Layer& layer, int state, const Parameter* flag) {
    layer.state = state;
    layer.flag = flag;
    layer.moment = 0;
}

void Animator::FollowParameters() {
    for (Layer& layer : layers) {
        if (layer.flag && layer.flag->value == 0) Begin(layer, layer.resting);
    }
    for (int i = 0; i < static_cast<int>(states.size()); ++i) {
        Parameter* starter = starterOf[i];
        if (!starter || starter->value == 0) continue;
        Layer& layer = layers[states[i].layer];
        if (starter->isTrigger) {
            starter->value = 0;
            Begin(layer, i);
        } else if (layer.flag ? layer.state < i : layer.state == layer.resting) {
            // A flag waits for what a trigger has begun, and gives way to a flag listed later.
            Begin(layer, i, starter);
        }
    }
}

void Animator::Advance(Layer& layer, float seconds) {
    if (layer.state == none) return;
    const AnimationState& state = states[layer.state];
    const Parameter* stateSpeed = speedOf[layer.state];
    layer.moment += seconds * (stateSpeed ? stateSpeed->value : 1);

    float length = std::max(state.length, 0.01f);
    if (layer.flag || layer.state == layer.resting) {
        layer.moment = std::fmod(layer.moment, length);
    } else if (layer.moment >= length) {
        layer.moment = length;
        if (!state.stays) return Begin(layer, layer.resting);
    }

    float moment = std::abs(layer.moment) / length;
    if (state.motion == Motion::Run && Number("move_y") < -0.1f) moment = 1 - moment; // walks backwards
    Pose target;
    target.Approach(PoseOf(state.motion, moment), state.strength);
    // A full turn is the same as none, so the body must not wind back through it.
    if (std::abs(layer.pose[Joint::Spin] - target[Joint::Spin]) > 180) layer.pose[Joint::Spin] = target[Joint::Spin];
    layer.pose.Approach(target, 1 - std::exp(-followRate * std::abs(seconds)));
}

} // namespace engine
