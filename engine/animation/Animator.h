#pragma once
#include "engine/animation/AnimatorController.h"
#include "engine/core/Component.h"

#include <cstdint>
#include <glm/vec2.hpp>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// Moves a figure: keeps named parameters and turns them into the pose that the figure is drawn in.
/// Only what is seen depends on it; no rule of the game may wait for an animation.
/// Parameters that the controller doesn't have are ignored when set, and read as 0.
class Animator : public Component {
public:
    /// Starts anew in the resting states; parameters of the same name keep their value.
    void SetController(Ref<AnimatorController> newController);
    const Ref<AnimatorController>& Controller() const { return controller; }
    /// Gives a state another movement until the controller is set again; false when there is no such state.
    bool ReplaceClip(std::string_view state, const AnimationClip& clip);

    /// The number that lets the blow of the next movement land after so many milliseconds, whatever its speed.
    static constexpr char blowAfter[] = "blow_after";

    float speed = 1; // 0 freezes the pose
    REFLECT(Animator, controller, speed)

    bool HasParameter(std::string_view name) const { return Find(name) != nullptr; }
    void SetTrigger(std::string_view name) { Set(name, 1); }
    /// Takes back a trigger that no frame has seen yet.
    void ResetTrigger(std::string_view name) { Set(name, 0); }
    void SetFlag(std::string_view name, bool value) { Set(name, value ? 1.0f : 0.0f); }
    void SetNumber(std::string_view name, float value) { Set(name, value); }
    bool Flag(std::string_view name) const { return Number(name) != 0; }
    float Number(std::string_view name) const;

    /// How much a layer shows. The first always does; the others move only the arms and start unseen.
    void SetLayerWeight(int layer, float weight);
    float LayerWeight(int layer) const;

    /// Starts a state by its name, whatever the parameters say. Unknown names are ignored.
    void Play(std::string_view state);
    /// The state that a layer is in; empty without a controller.
    std::string_view CurrentState(int layer = 0) const;

    const Pose& CurrentPose() const { return pose; }
    /// Moves on by some seconds; each frame does it by itself.
    void Advance(float seconds);

    void OnCreated() override;
    void OnFrame() override;

private:
    static constexpr int none = -1;

    struct Parameter {
        std::string name;
        float value = 0;
        bool isTrigger = false;
    };
    /// One state with how far it has come, in seconds at normal speed.
    struct Playing {
        int state = none; // by its index
        float moment = 0;
        float pace = 0; // until its blow has landed; 0 goes by the state's own speed
    };
    struct Layer {
        int resting = none;
        Playing held;   // by a flag, or at rest
        Playing played; // by a trigger, over the held one
        float weight = 0;
        Pose pose;
    };

    void TakeIn(const AnimatorController& source);
    const Parameter* Find(std::string_view name) const;
    void Set(std::string_view name, float value);
    void FollowFlags(Layer& layer, int layerNumber);
    void FollowTriggers();
    /// How fast a state has to play for its blow to be seen in time; 0 when no time was set.
    float PaceOfBlow(int state) const;
    float SpeedOf(const Playing& playing) const;
    /// False when the state has come to its end.
    bool Advance(Playing& playing, float seconds, bool repeats) const;
    void Advance(Layer& layer, float seconds);
    Pose PoseOf(const Playing& playing) const;
    /// Where a state's body goes, seen from where it looks: x to the right, y ahead.
    glm::vec2 WayOf(int state) const;

    Ref<AnimatorController> controller;
    std::vector<Parameter> parameters;
    std::vector<AnimationState> states;
    std::vector<Parameter*> starterOf; // of each state, where it has one
    std::vector<const Parameter*> speedOf;
    std::vector<const Parameter*> asideOf, aheadOf;
    std::vector<Layer> layers;
    Pose pose;
};

} // namespace engine
