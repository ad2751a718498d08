#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/Widget.h"

namespace engine {

/// A stick under the thumb: a ring, and a knob that follows the finger within it. Without a knob of its own it draws
/// one.
class Joystick : public Widget, public IDrag {
public:
    Ref<UiRect> handle;    // the knob; put back to the middle when let go
    float deadZone = 0;    // share of the ring's radius in which the stick rests
    float handleRange = 1; // how far the knob follows, in radii
    float reach = 0;       // units that the finger travels to full deflection; 0 is the ring's radius
    std::string icon = "run";
    Color color = Rgb(0x5D8BFF);
    REFLECT_DERIVED(Joystick, Widget, handle, deadZone, handleRange, reach, icon, color)

    /// Right and up, at most 1 long.
    glm::vec2 Direction() const { return input; }
    /// The place on the canvas at which a finger deflects the stick like this.
    glm::vec2 FingerPlace(glm::vec2 deflection) const;
    /// Where a finger lets go to call off what it has begun.
    virtual glm::vec2 CancellingDeflection() const { return {0, 0}; }

    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    void OnDragEnd(const Pointer& pointer) override { BackToOriginPosition(); }
    void OnDisabled() override;
    void Draw(Canvas& canvas, const Rect& area) override;

protected:
    /// From the middle, to the right and up; 1 is a full deflection.
    glm::vec2 OffsetOf(const Pointer& pointer) const;
    /// Turns the finger's offset, in radii, into what the stick says.
    virtual void HandleInput(glm::vec2 offset);
    virtual void BackToOriginPosition();

    glm::vec2 input{0};
};

/// The ring in which a stick's knob moves.
class StickRing final : public Image {
public:
    REFLECT_DERIVED(StickRing, Image)

    StickRing() { isRaycastTarget = false; }
    void Draw(Canvas& canvas, const Rect& area) override;
    bool Covers() const override { return false; }
};

/// A stick's knob, with its sprite's icon on it.
class StickKnob final : public Image {
public:
    REFLECT_DERIVED(StickKnob, Image)

    StickKnob() { isRaycastTarget = false; }
    void Draw(Canvas& canvas, const Rect& area) override;
    bool Covers() const override { return false; }
};

} // namespace engine
