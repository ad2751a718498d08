/*
 * Turns a touch into a number within a span, and draws the track, its filled part and the handles
 * that show that number. The base class does the geometry in shares from 0 to 1, and the derived
 * classes say which part is filled and what pulling changes. A click or a drag first calls Grab to
 * choose a handle, then Pull with the value below the finger, which ends in the same setters that
 * code uses. The values are therefore fitted, compared and posted in one place, whoever changes
 * them.
 */
#include "engine/ui/Slider.h"

#include "engine/draw/Canvas.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UiRect.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float handleRadius = 26;
constexpr float trackHeight = 26;
constexpr float fillMargin = 4;
constexpr float shineHeight = 5;
constexpr float labelHeight = 50; // above the middle of a handle

void DrawHandle(Canvas& canvas, glm::vec2 center, bool isPressed) {
    float radius = isPressed ? handleRadius * 1.12f : handleRadius;
    canvas.FillCircle(center + glm::vec2(0, 5), radius, theme->ColorOf("ink").Faded(0.45f));
    canvas.FillCircle(center, radius, Paint(theme->ColorOf("text"), theme->ColorOf("muted")));
    canvas.FillCircle(center, radius * 0.42f, theme->ColorOf("blue"));
}

} // namespace

float SliderBase::Fit(float value) const {
    // Rounding comes first, so that the clamp has the last word and the result stays within the
    // span. The bounds are sorted because `min` may be the larger one, and std::clamp needs them
    // in order.
    if (wholeNumbers) value = std::round(value);
    return std::clamp(value, std::min(min, max), std::max(min, max));
}

float SliderBase::ShareOf(float value) const {
    // An empty span would divide by zero. A reversed one works: from 10 to 0, the value 7 has the
    // share 0.3.
    return max == min ? 0 : std::clamp((value - min) / (max - min), 0.0f, 1.0f);
}

float SliderBase::PreferredWidth() {
    return 400;
}
float SliderBase::PreferredHeight(float) {
    return HasHandles() ? 2 * handleRadius : trackHeight;
}

void SliderBase::Draw(Canvas& canvas, const Rect& area) {
    Rect track = area;
    if (HasHandles()) {
        float height = std::min(trackHeight, area.height);
        track = Rect::Around(area.Center(), area.width, height);
    }
    // A bar without handles can't be operated anyway, so it keeps its colours instead of looking
    // switched off.
    BoxState state{.isDisabled = HasHandles() && !IsInteractable()};
    DrawBox(canvas, track, theme->Box("track"), state);

    Rect inside = track.Inset(std::min(fillMargin, track.height / 4));
    float from = FilledFrom() * inside.width;
    float to = FilledTo() * inside.width;
    if (to > from) {
        // The fill is at least as wide as it is high, so that its round ends keep their shape. On
        // a track of 400 by 26 the inside is 392 by 18, and a share of 0.01 gives 18 units instead
        // of 3.92.
        Rect fill{inside.x + from, inside.y, std::max(to - from, std::min(inside.height, inside.width)), inside.height};
        // The widened fill may stand out on the right, so it is moved back to end at the inner
        // edge.
        fill.x = std::min(fill.x, inside.Right() - fill.width);
        DrawBox(canvas, fill, theme->Box(fillStyle), state);
        // The light leaves out half the height at each end, where the fill is round. A fill of the
        // least width has none.
        Rect shine{fill.x + fill.height / 2, fill.y + fill.height * 0.2f, fill.width - fill.height,
                   std::min(shineHeight, fill.height / 4)};
        if (shine.width > 0) canvas.FillRounded(shine, shine.height / 2, Rgb(0xFFFFFF, 80));
    }
    if (HasHandles()) DrawHandles(canvas, track);
}

/// Handles stand wholly within the track.
glm::vec2 SliderBase::HandlePlace(const Rect& track, float value) const {
    // The fill spans nearly the whole track but a handle's middle doesn't, so the two differ by up
    // to 22 units at the ends. That is less than the radius of 26, so the handle still covers the
    // end of the fill.
    return {track.x + handleRadius + ShareOf(value) * (track.width - 2 * handleRadius), track.Center().y};
}

float SliderBase::ValueAt(glm::vec2 place) const {
    const UiRect& rect = GetRect();
    // FromCanvas counts from the pivot; this makes it the distance from the left edge.
    float x = rect.FromCanvas(place).x + rect.pivot.x * rect.Width();
    float room = std::max(rect.Width() - 2 * handleRadius, 1.0f);
    // The inverse of HandlePlace, and the two must change together. At 400 wide with a span from 0
    // to 10, x = 200 gives 174 / 348, which is 5.
    return min + std::clamp((x - handleRadius) / room, 0.0f, 1.0f) * (max - min);
}

void SliderBase::OnPointerClick(const Pointer& pointer) {
    if (!IsInteractable() || pointer.isDragging) return;
    Grab(ValueAt(pointer.position));
    Pull(ValueAt(pointer.position));
}

void SliderBase::OnDragBegin(const Pointer& pointer) {
    // The place of the press counts, not where the finger has got to since, or the other handle
    // might be chosen.
    Grab(ValueAt(pointer.pressedAt));
}
void SliderBase::OnDrag(const Pointer& pointer) {
    if (IsInteractable()) Pull(ValueAt(pointer.position));
}

bool SliderBase::TakesDrag(const Pointer& pointer) const {
    glm::vec2 way = glm::abs(pointer.position - pointer.pressedAt);
    // A way that is more upright than level is left to others, such as a scrolling page: 10 across
    // and 4 down is taken, 4 across and 10 down isn't.
    return IsInteractable() && HasHandles() && way.x >= way.y;
}

void Slider::SetValue(float newValue) {
    // Fitting before comparing keeps pulls beyond the end quiet: at the maximum of 1, a 5 becomes
    // 1 again and nothing is posted.
    newValue = Fit(newValue);
    if (newValue == value) return;
    value = newValue;
    onValueChanged.Post(value);
}
void Slider::SetValueSilently(float newValue) {
    value = Fit(newValue);
}

void Slider::DrawHandles(Canvas& canvas, const Rect& track) {
    DrawHandle(canvas, HandlePlace(track, value), IsPressed());
}

void RangeSlider::SetValues(float newLow, float newHigh) {
    float lowBefore = low;
    float highBefore = high;
    SetValuesSilently(newLow, newHigh);
    if (low != lowBefore || high != highBefore) onValueChanged.Post(low, high);
}
void RangeSlider::SetValuesSilently(float newLow, float newHigh) {
    // Swapped arguments are sorted, so 8 and 3 become 3 and 8, and `low` doesn't exceed `high`.
    low = Fit(std::min(newLow, newHigh));
    high = Fit(std::max(newLow, newHigh));
}

void RangeSlider::DrawHandles(Canvas& canvas, const Rect& track) {
    const glm::vec2 lowPlace = HandlePlace(track, low);
    const glm::vec2 highPlace = HandlePlace(track, high);
    DrawHandle(canvas, lowPlace, IsPressed() && !pullsHigh);
    DrawHandle(canvas, highPlace, IsPressed() && pullsHigh);
    // Calling an empty std::function would throw.
    if (!handleText) return;
    DrawLabel(canvas, lowPlace, Handle::Min, low);
    DrawLabel(canvas, highPlace, Handle::Max, high);
}

void RangeSlider::DrawLabel(Canvas& canvas, glm::vec2 handlePlace, Handle handle, float value) const {
    const TextKind& kind = theme->Text("caption");
    canvas.Label(handlePlace - glm::vec2(0, labelHeight), handleText(handle, value),
                 {.face = kind.face, .size = kind.size, .color = kind.color, .align = TextAlign::Center});
}

void RangeSlider::Grab(float value) {
    float toLow = std::abs(value - low);
    float toHigh = std::abs(value - high);
    // Where both stand on one place, the side that was touched decides.
    pullsHigh = toHigh < toLow || (toHigh == toLow && value >= high);
}

void RangeSlider::Pull(float value) {
    // The pulled value stops at the other handle. Otherwise SetValues would sort the two, and the
    // finger would go on with the wrong one: with 3 and 7, pulling the high one to 1 gives 3 and
    // 3.
    if (pullsHigh) {
        SetValues(low, std::max(value, low));
    } else {
        SetValues(std::min(value, high), high);
    }
}

} // namespace engine
