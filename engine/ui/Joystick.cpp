#include "engine/ui/Joystick.h"

#include "engine/core/SceneObject.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/UiRect.h"

#include <algorithm>
#include <glm/geometric.hpp>

namespace engine {
namespace {

/// Units from the middle to full deflection.
float TravelOf(const Joystick& stick) {
    return stick.reach > 0 ? stick.reach : std::max(stick.GetRect().Width() / 2, 1.0f);
}

constexpr Color stickInk = Rgb(0x0C1024);
constexpr float knobShare = 0.46f; // of the ring's radius

void DrawRing(Canvas& canvas, const Rect& area, const Color& color) {
    const glm::vec2 middle = area.Center();
    const float radius = area.width / 2;
    canvas.FillCircle(middle, radius, stickInk.Faded(0.4f));
    canvas.FillCircle(middle, radius - 6, Rgb(0xFFFFFF, 22));
    canvas.StrokeCircle(middle, radius, 6, color.Faded(0.75f));
    for (glm::vec2 way : {glm::vec2(1, 0), {0, 1}, {-1, 0}, {0, -1}}) {
        const glm::vec2 base = middle + way * radius * 0.74f;
        const glm::vec2 across = glm::vec2(-way.y, way.x) * radius * 0.07f;
        canvas.FillConvex({base - across, base + way * radius * 0.12f, base + across}, Rgb(0xFFFFFF, 130));
    }
}

void DrawKnob(Canvas& canvas, glm::vec2 knob, float radius, const Color& color, const std::string& icon) {
    canvas.FillSoft(Rect::Around(knob + glm::vec2(0, 8), 2 * radius, 2 * radius), radius, 16, stickInk.Faded(0.45f));
    canvas.FillCircle(knob, radius, Mix(color, stickInk, 0.45f));
    const glm::vec2 face = knob - glm::vec2(0, 3);
    canvas.FillCircle(face, radius * 0.935f, Paint(Mix(color, Rgb(0xFFFFFF), 0.35f), color));
    if (!icon.empty()) canvas.Icon(face, icon, radius, Rgb(0xF5F7FF), 3);
}

} // namespace

void Joystick::OnPointerDown(const Pointer& pointer) {
    Widget::OnPointerDown(pointer);
    OnDrag(pointer); // answers before the finger has moved
}

void Joystick::OnDrag(const Pointer& pointer) {
    if (!IsInteractable()) return;
    HandleInput(OffsetOf(pointer));
    if (handle) handle->anchoredPosition = input * TravelOf(*this) * handleRange;
}

glm::vec2 Joystick::OffsetOf(const Pointer& pointer) const {
    const UiRect& rect = GetRect();
    const glm::vec2 middle = rect.Size() * (0.5f - rect.pivot);
    return (rect.FromCanvas(pointer.position) - middle) / TravelOf(*this);
}

void Joystick::HandleInput(glm::vec2 offset) {
    float length = glm::length(offset);
    input = length <= deadZone ? glm::vec2(0) : length > 1 ? offset / length : offset;
}

glm::vec2 Joystick::FingerPlace(glm::vec2 deflection) const {
    const UiRect& rect = GetRect();
    return rect.ToCanvas(rect.Size() * (0.5f - rect.pivot) + deflection * TravelOf(*this));
}

void Joystick::OnPointerUp(const Pointer& pointer) {
    Widget::OnPointerUp(pointer);
    BackToOriginPosition();
}

void Joystick::OnDisabled() {
    Widget::OnDisabled();
    BackToOriginPosition();
}

void Joystick::BackToOriginPosition() {
    input = {};
    if (handle) handle->anchoredPosition = {};
}

void Joystick::Draw(Canvas& canvas, const Rect& area) {
    if (handle) return; // drawn by its own pictures
    DrawRing(canvas, area, color);
    const float radius = area.width / 2;
    const glm::vec2 knob = area.Center() + glm::vec2(input.x, -input.y) * radius * 0.5f * handleRange;
    DrawKnob(canvas, knob, radius * knobShare, color, icon);
}

void StickRing::Draw(Canvas& canvas, const Rect& area) {
    DrawRing(canvas, area, ShownColor());
}

void StickKnob::Draw(Canvas& canvas, const Rect& area) {
    DrawKnob(canvas, area.Center(), area.width / 2, ShownColor(), sprite);
}

} // namespace engine
