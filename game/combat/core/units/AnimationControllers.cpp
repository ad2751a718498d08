/*
 * Drives the animators of characters and obstacles by parameter name, and swaps the clips of a
 * character's states. Triggers and flags each come with a playback speed in a second parameter.
 * Clips are gathered in a table built from the controller's states and applied at the end of the
 * frame, so the controller has to be set before LoadAnimations. Without an animator, the calls do
 * nothing, apart from an error logged by LoadAnimations.
 */
#include "game/combat/core/units/AnimationControllers.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"

#include <algorithm>

namespace game {
namespace {

void SetPlaybackSpeed(engine::Animator& animator, std::string_view name, float speed) {
    // Walking units come here every frame; the buffer lies on the stack.
    fmt::memory_buffer parameter;
    // The name running gives the parameter running_speed. The buffer has no terminating zero, so
    // it is passed on with its size.
    parameter.append(name);
    parameter.append(std::string_view("_speed"));
    animator.SetNumber({parameter.data(), parameter.size()}, speed);
}

} // namespace

void PlayTrigger(engine::Animator& animator, std::string_view name, float speed) {
    // The speed goes first, so it is already in place when the trigger is set.
    SetPlaybackSpeed(animator, name, speed);
    animator.SetTrigger(name);
}

void SwitchAnimation(engine::Animator& animator, std::string_view name, bool isPlaying, float speed) {
    animator.SetFlag(name, isPlaying);
    SetPlaybackSpeed(animator, name, speed);
}

AnimationClipOverrides::AnimationClipOverrides(const engine::AnimatorController& controller) {
    // One entry for each state, with no clip yet. This fixes which names Set accepts.
    for (const engine::AnimationState& state : controller.states) overrides.push_back({state.name, nullptr});
}

engine::AnimationClip* AnimationClipOverrides::Get(std::string_view state) const {
    auto found = std::ranges::find(overrides, state, &StateClip::state);
    return found == overrides.end() ? nullptr : found->clip.Get();
}

void AnimationClipOverrides::Set(std::string_view state, engine::Ref<engine::AnimationClip> clip) {
    auto found = std::ranges::find(overrides, state, &StateClip::state);
    // A clip for a state that the controller doesn't have is dropped without notice, so a set of
    // clips may cover more states than this controller uses.
    if (found != overrides.end()) found->clip = std::move(clip);
}

void AnimationClipOverrides::ApplyTo(engine::Animator& animator) const {
    for (const auto& [state, clip] : overrides) {
        // States without a new clip keep the one that they have.
        if (clip) animator.ReplaceClip(state, *clip);
    }
}

void CharacterAnimationController::SetAnimatorController(engine::Ref<engine::AnimatorController> controller) {
    if (animator) animator->SetController(std::move(controller));
}

void CharacterAnimationController::LoadAnimations(std::span<const StateClip> clips) {
    if (!animator || !animator->Controller()) return engine::Log::Error("animator is null");
    AnimationClipOverrides overrideClips(*animator->Controller());
    for (const auto& [state, clip] : clips) overrideClips.Set(state, clip);
    // The table is moved into the task, which therefore doesn't depend on the caller's clips once
    // this call returns.
    Start(DelayToApplyOverrideAnimations(std::move(overrideClips)));
}

engine::Task<> CharacterAnimationController::DelayToApplyOverrideAnimations(AnimationClipOverrides overrideClips) {
    co_await engine::EndOfFrame();
    // The animator may have gone during the wait, so the test in LoadAnimations no longer counts.
    if (!animator) co_return;
    overrideClips.ApplyTo(*animator);
    // A step of length zero updates the animator after the swap without moving time on.
    animator->Advance(0);
}

void CharacterAnimationController::PlayTriggerAnimation(std::string_view name, float speed) {
    if (animator) PlayTrigger(*animator, name, speed);
}

void CharacterAnimationController::ResetTriggerAnimation(std::string_view name) {
    if (animator) animator->ResetTrigger(name);
}

void CharacterAnimationController::PlayBoolAnimation(std::string_view name, float speed) {
    if (animator) SwitchAnimation(*animator, name, true, speed);
}

void CharacterAnimationController::PauseBoolAnimation(std::string_view name, float speed) {
    if (!animator) return;
    SwitchAnimation(*animator, name, false, speed);
    // Only running has a direction to reset. Both movement numbers go back to 0, so that the last
    // direction doesn't linger after the unit stops.
    if (name != AnimationStates::running) return;
    animator->SetNumber(moveXId, 0);
    animator->SetNumber(moveYId, 0);
}

void CharacterAnimationController::SetLayerWeight(int layer, float weight) {
    if (animator) animator->SetLayerWeight(layer, weight);
}

void CharacterAnimationController::SetIntAnimator(std::string_view name, int value) {
    // Whole numbers share the animator's float parameters; up to 16,777,216 either side of zero
    // they arrive exactly.
    SetFloatAnimator(name, static_cast<float>(value));
}

void CharacterAnimationController::SetFloatAnimator(std::string_view name, float value) {
    if (animator) animator->SetNumber(name, value);
}

void ObstacleAnimationController::PlayTriggerAnimation(std::string_view name, float speed) {
    if (animator) PlayTrigger(*animator, name, speed);
}

void ObstacleAnimationController::PlayBoolAnimation(std::string_view name, float speed) {
    if (animator) SwitchAnimation(*animator, name, true, speed);
}

void ObstacleAnimationController::PauseBoolAnimation(std::string_view name, float speed) {
    // Unlike the character's version, this leaves the movement numbers alone, whatever the name.
    if (animator) SwitchAnimation(*animator, name, false, speed);
}

} // namespace game
