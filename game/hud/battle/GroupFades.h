#pragma once
#include "engine/screens/Transition.h"
#include "engine/ui/UiGroup.h"

namespace game {

/// Base of the transitions that fade a group on game time.
class GroupFade : public engine::Transition {
public:
    engine::Ref<engine::UiGroup> canvasGroup;
    REFLECT(GroupFade, canvasGroup)

    void Reset(engine::SceneObject&) override { running.Kill(); }

protected:
    void Fade(float alpha, float seconds, float delay, std::function<void()> whenFinished);

private:
    engine::Tween running;
};

class NextStagePanelFadeIn final : public GroupFade {
public:
    float fadeDuration = 0.5f;
    REFLECT_DERIVED(NextStagePanelFadeIn, GroupFade, fadeDuration)

    void Animate(engine::SceneObject&, std::function<void()> whenFinished) override {
        Fade(1, fadeDuration, 0, std::move(whenFinished));
    }
};

class NextStagePanelFadeOut final : public GroupFade {
public:
    float fadeDuration = 0.5f;
    REFLECT_DERIVED(NextStagePanelFadeOut, GroupFade, fadeDuration)

    void Animate(engine::SceneObject&, std::function<void()> whenFinished) override {
        Fade(0, fadeDuration, 0, std::move(whenFinished));
    }
};

/// Stays out of sight for a while, then fades in.
class UIAnimationFadeIn final : public GroupFade {
public:
    float animationDuration = 0.3f;
    float delay = 3;
    REFLECT_DERIVED(UIAnimationFadeIn, GroupFade, animationDuration, delay)

    void Animate(engine::SceneObject&, std::function<void()> whenFinished) override {
        canvasGroup->alpha = 0;
        Fade(1, animationDuration, delay, std::move(whenFinished));
    }
};

} // namespace game
