#pragma once
#include "engine/core/Component.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Fields.h"

#include <functional>
#include <glm/vec2.hpp>
#include <optional>

namespace engine {

/// How something comes into sight or leaves it: named as `animIn` or `animOut` by a window, popup, view or panel.
/// Derive from it for moves of a screen's own.
class Transition : public Component {
public:
    /// Moves the target and then calls back, in any case: a screen that waits for it takes no taps. Tweens do so with
    /// `OnKill`.
    virtual void Animate(SceneObject& target, std::function<void()> whenFinished) = 0;
    /// Ends a running move without calling back and leaves the target as its layout has it.
    virtual void Reset(SceneObject& target) {}
};

/// What the ready-made transitions share. They run on while game time stands still.
class TimedTransition : public Transition {
public:
    bool isOut = false; // from the layout's state away from it
    float seconds = 0.2f;
    float delay = 0;
    std::optional<Ease> ease; // none: what suits the move
    REFLECT(TimedTransition, isOut, seconds, delay, ease)

    void Animate(SceneObject& target, std::function<void()> whenFinished) override;
    void Reset(SceneObject& target) override;

protected:
    /// How the target looks at a share of its way in; 1 is as its layout has it.
    virtual void Show(SceneObject& target, float share) = 0;
    virtual Ease UsualEase() const { return isOut ? Ease::InQuad : Ease::OutQuad; }

private:
    void Move(SceneObject& target, float newShare);
    Tween running;
    float share = 1;
};

class FadeTransition final : public TimedTransition {
public:
    REFLECT_DERIVED(FadeTransition, TimedTransition)

private:
    void Show(SceneObject& target, float share) override;
};

/// Grows to its full size and fades in meanwhile.
class ScaleTransition final : public TimedTransition {
public:
    float smallest = 0.7f; // of its full size
    REFLECT_DERIVED(ScaleTransition, TimedTransition, smallest)

private:
    void Show(SceneObject& target, float share) override;
    Ease UsualEase() const override { return isOut ? Ease::InQuad : Ease::OutBack; }
};

class SlideTransition final : public TimedTransition {
public:
    glm::vec2 from{0, -1}; // in its own sizes: (0, -1) is from below and, on the way out, down there
    REFLECT_DERIVED(SlideTransition, TimedTransition, from)

private:
    void Show(SceneObject& target, float share) override;
    Ease UsualEase() const override { return isOut ? Ease::InCubic : Ease::OutCubic; }
    glm::vec2 shift{0}; // from its place in the layout
};

} // namespace engine
