#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Widget.h"

#include <functional>
#include <string>

namespace engine {

/// What sliders share: a track, a span of numbers, a handle that follows the finger.
class SliderBase : public Widget, public IPointerClick, public IDrag {
public:
    float min = 0;
    float max = 1;
    bool wholeNumbers = false;
    std::string fillStyle = "fill.blue"; // a box of the theme
    REFLECT_DERIVED(SliderBase, Widget, min, max, wholeNumbers, fillStyle)

    void Draw(Canvas& canvas, const Rect& area) override;
    float PreferredWidth() override;
    float PreferredHeight(float width) override;
    /// Touching it changes nothing yet, so that a page of sliders can be scrolled.
    void OnPointerClick(const Pointer& pointer) override;
    void OnDragBegin(const Pointer& pointer) override;
    void OnDrag(const Pointer& pointer) override;
    bool TakesDrag(const Pointer& pointer) const override;

protected:
    float Fit(float value) const;
    float ShareOf(float value) const;
    glm::vec2 HandlePlace(const Rect& track, float value) const;

private:
    virtual bool HasHandles() const { return true; }
    virtual float FilledFrom() const = 0; // shares of the track
    virtual float FilledTo() const = 0;
    virtual void DrawHandles(Canvas& canvas, const Rect& track) = 0;
    /// Chooses the handle that a hand at this value means.
    virtual void Grab(float value) {}
    virtual void Pull(float value) = 0;
    float ValueAt(glm::vec2 place) const;
};

/// Chooses a number by hand. Without its handle it is a progress bar.
class Slider : public SliderBase {
public:
    bool hasHandle = true; // a bar without one can't be operated
    REFLECT_DERIVED(Slider, SliderBase, hasHandle, value)
    Event<float> onValueChanged;

    float Value() const { return value; }
    /// By code: raises `onValueChanged` if it changes, as a hand does.
    void SetValue(float newValue);
    void SetValueSilently(float newValue);

    bool HearsPointers() const override { return hasHandle; }

private:
    bool HasHandles() const override { return hasHandle; }
    float FilledFrom() const override { return 0; }
    float FilledTo() const override { return ShareOf(value); }
    void DrawHandles(Canvas& canvas, const Rect& track) override;
    void Pull(float newValue) override { SetValue(newValue); }

    float value = 0;
};

/// Chooses a span between two numbers by two handles that never pass each other.
class RangeSlider : public SliderBase {
public:
    Event<float, float> onValueChanged;
    REFLECT_DERIVED(RangeSlider, SliderBase, low, high)

    /// What stands above a handle. Without it there is nothing.
    enum class Handle : std::uint8_t { Min, Max };
    std::function<std::string(Handle handle, float value)> handleText;

    float Low() const { return low; }
    float High() const { return high; }
    void SetValues(float newLow, float newHigh);
    void SetValuesSilently(float newLow, float newHigh);

private:
    float FilledFrom() const override { return ShareOf(low); }
    float FilledTo() const override { return ShareOf(high); }
    void DrawHandles(Canvas& canvas, const Rect& track) override;
    void Grab(float value) override;
    void Pull(float value) override;
    void DrawLabel(Canvas& canvas, glm::vec2 handlePlace, Handle handle, float value) const;

    float low = 0;
    float high = 1;
    bool pullsHigh = false;
};

} // namespace engine
