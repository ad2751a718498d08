#pragma once
#include "engine/animation/Animator.h"
#include "engine/assets/Reference.h"
#include "engine/core/Task.h"

#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace game {

/// The animations that every unit knows, by the names of their animator parameters.
struct AnimationStates {
    static constexpr std::string_view idle = "idle";
    static constexpr std::string_view running = "running";
    static constexpr std::string_view die = "die";
    static constexpr std::string_view stun = "stun";
    static constexpr std::string_view hit = "hit";
    static constexpr std::string_view idle_lobby = "idle_lobby";
    static constexpr std::string_view playReward = "playReward";
    static constexpr std::string_view playMegaReward = "playMegaReward";
};

/// Animator numbers that blend the walk of a unit that faces elsewhere: sideways and forwards, each from -1 to 1.
inline constexpr std::string_view moveXId = "move_x";
inline constexpr std::string_view moveYId = "move_y";

/// A clip for an animator state.
struct StateClip {
    std::string state;
    engine::Ref<engine::AnimationClip> clip;
};

/// The clips that replace those of an animator controller, one entry for each of its states.
class AnimationClipOverrides {
public:
    explicit AnimationClipOverrides(const engine::AnimatorController& controller);

    /// None when the state keeps its own clip or doesn't exist.
    engine::AnimationClip* Get(std::string_view state) const;
    /// Ignores states that the controller doesn't have.
    void Set(std::string_view state, engine::Ref<engine::AnimationClip> clip);
    void ApplyTo(engine::Animator& animator) const;

private:
    std::vector<StateClip> overrides;
};

/// How the battle moves a model. An animation "N" plays as fast as the animator's number "N_speed" says, where there is
/// one. This base is for objects that don't move.
class BaseAnimationController : public engine::Component {
public:
    REFLECT(BaseAnimationController)

    virtual void SetAnimator(engine::Animator* modelAnimator) {}
    virtual void SetAnimatorController(engine::Ref<engine::AnimatorController> controller) {}
    /// Replaces the clips of some states, at the end of the frame.
    virtual void LoadAnimations(std::span<const StateClip> clips) {}

    virtual void PlayTriggerAnimation(std::string_view name, float speed = 1) {}
    virtual void ResetTriggerAnimation(std::string_view name) {}
    virtual void PlayBoolAnimation(std::string_view name, float speed = 1) {}
    virtual void PauseBoolAnimation(std::string_view name, float speed = 1) {}

    virtual void SetLayerWeight(int layer, float weight) {}
    virtual void SetIntAnimator(std::string_view name, int value) {}
    virtual void SetFloatAnimator(std::string_view name, float value) {}
};

/// Drives the animator of whichever model its unit has; does nothing while there is none.
class CharacterAnimationController : public BaseAnimationController {
public:
    REFLECT(CharacterAnimationController)

    void SetAnimator(engine::Animator* modelAnimator) override { animator = modelAnimator; }
    void SetAnimatorController(engine::Ref<engine::AnimatorController> controller) override;
    void LoadAnimations(std::span<const StateClip> clips) override;

    void PlayTriggerAnimation(std::string_view name, float speed = 1) override;
    void ResetTriggerAnimation(std::string_view name) override;
    void PlayBoolAnimation(std::string_view name, float speed = 1) override;
    void PauseBoolAnimation(std::string_view name, float speed = 1) override;

    void SetLayerWeight(int layer, float weight) override;
    void SetIntAnimator(std::string_view name, int value) override;
    void SetFloatAnimator(std::string_view name, float value) override;

private:
    engine::Task<> DelayToApplyOverrideAnimations(AnimationClipOverrides overrideClips);

    engine::Ref<engine::Animator> animator;
};

/// Drives the animator that an obstacle's template names.
class ObstacleAnimationController : public BaseAnimationController {
public:
    REFLECT(ObstacleAnimationController, animator)

    void PlayTriggerAnimation(std::string_view name, float speed = 1) override;
    void PlayBoolAnimation(std::string_view name, float speed = 1) override;
    void PauseBoolAnimation(std::string_view name, float speed = 1) override;

private:
    engine::Ref<engine::Animator> animator;
};

// The same steps for an animator that no controller drives.
void PlayTrigger(engine::Animator& animator, std::string_view name, float speed);
void SwitchAnimation(engine::Animator& animator, std::string_view name, bool isPlaying, float speed);

} // namespace game
