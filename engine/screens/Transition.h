#pragma once
#include "engine/core/Component.h"
#include "engine/tween/Ease.h"

#include <functional>
#include <glm/vec2.hpp>
#include <optional>

namespace engine {

/// How something comes into sight or leaves it: named as `animIn` or `animOut` by a window, popup, view or panel.
/// Derive from it for moves of a screen's own.
class Transition : public Component {
public:
    /// Moves the target and then calls back, once, in any case; a move that takes no time calls back at once.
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
    std::optional<Ease> ease; // none: fits the move

    void Animate(SceneObject& target, std::function<void()> whenFinished) override;
    void Reset(SceneObject& target) override;

protected:
    /// How it looks at a share of the way into sight; 1 is the layout's state.
    virtual void Show(SceneObject& target, float share) = 0;
    virtual Ease UsualEase() const { return isOut ? Ease::InQuad : Ease::OutQuad; }
};

class FadeTransition final : public TimedTransition {
private:
    void Show(SceneObject& target, float share) override;
};

class ScaleTransition final : public TimedTransition {
public:
    float smallest = 0.7f; // of its full size
    bool fades = true;

private:
    void Show(SceneObject& target, float share) override;
    Ease UsualEase() const override { return isOut ? Ease::InBack : Ease::OutBack; }
};

class SlideTransition final : public TimedTransition {
public:
    glm::vec2 from{0, -1}; // where it comes from or goes to, in its own sizes: (0, -1) is from below

    void Animate(SceneObject& target, std::function<void()> whenFinished) override;

private:
    void Show(SceneObject& target, float share) override;
    Ease UsualEase() const override { return isOut ? Ease::InCubic : Ease::OutCubic; }

    std::optional<glm::vec2> home; // place in the layout
};

} // namespace engine
