/*
 * Scrolls content by shifting its anchoredPosition. The offset isn't stored: Offset works it out
 * from the rectangles, and SetOffset turns a wanted offset into a shift. Fingers, wheel steps and
 * ScrollTo all end there, while OnLateFrame does what takes time: it measures the velocity of a
 * held finger, else follows a timed glide, else lets the content coast or spring back. SetOffset
 * doesn't limit what it is given; callers clamp where the ends must hold.
 */
#include "engine/ui/ScrollView.h"

#include "engine/core/Time.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Theme.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr float slowing = 2.2f;    // how quickly a glide ends; larger is quicker
constexpr float springing = 14;    // how quickly the content comes back from over its ends
constexpr float slowest = 12;      // units a second; below it, it stands
constexpr float looseness = 0.45f; // share of the finger's way that the content follows over its ends
constexpr float wheelStep = 120;   // units
constexpr float wheelSeconds = 0.15f;
constexpr float barWidth = 8;
constexpr float barMargin = 8;
constexpr float shortestBar = 60;

float EaseOut(float share) {
    return 1 - std::pow(1 - share, 3.0f);
}

} // namespace

UiRect* ScrollView::Content() const {
    if (content) return content.Get();
    for (SceneObject* child : GetObject().Children()) {
        if (child->rect) return child->rect;
    }
    return nullptr;
}

float ScrollView::PreferredHeight(float) {
    UiRect* shown = maxHeight > 0 ? Content() : nullptr;
    return shown ? std::min(WishedLength(*shown, 1), maxHeight) : 0;
}

glm::vec2 ScrollView::ViewSize() const {
    const UiRect* moved = Content();
    const UiRect* view = moved ? moved->Parent() : nullptr;
    return view ? view->Size() : GetRect().Size();
}

// How far the view's left and upper edges lie inside the content. Content 3000 high, anchored and
// pivoted at its top in a view of 1000 and shifted up by 200, has its top at 1200, so y is 200.
glm::vec2 ScrollView::Offset() const {
    const UiRect* moved = Content();
    if (!moved) return {};
    glm::vec2 view = ViewSize();
    glm::vec2 size = moved->Size();
    glm::vec2 anchor = view * glm::mix(moved->anchorMin, moved->anchorMax, moved->pivot) + moved->anchoredPosition;
    float left = anchor.x - size.x * moved->pivot.x;
    float top = anchor.y + size.y * (1 - moved->pivot.y);
    return {-left, top - view.y};
}

void ScrollView::SetOffset(glm::vec2 offset) {
    UiRect* moved = Content();
    if (!moved) return;
    glm::vec2 way = offset - Offset();
    if (horizontal) moved->anchoredPosition.x -= way.x;
    if (vertical) moved->anchoredPosition.y += way.y;
    TellIfMoved();
}

glm::vec2 ScrollView::MaxOffset() const {
    const UiRect* moved = Content();
    return moved ? glm::max(moved->Size() - ViewSize(), 0.0f) : glm::vec2{};
}

glm::vec2 ScrollView::Share() const {
    return glm::clamp(Offset() / glm::max(MaxOffset(), 1.0f), 0.0f, 1.0f);
}
void ScrollView::SetShare(glm::vec2 share) {
    StopMoving();
    SetOffset(share * MaxOffset());
}

void ScrollView::ScrollTo(glm::vec2 offset, float seconds) {
    StopMoving();
    if (seconds <= 0) return SetOffset(offset);
    glide = {.from = Offset(), .to = offset, .length = seconds};
}

void ScrollView::Reveal(const UiRect& object) {
    const UiRect* moved = Content();
    if (!moved) return;
    const UiRect& view = moved->Parent() ? *moved->Parent() : GetRect();
    Rect window = view.CanvasArea();
    Rect area = object.CanvasArea();
    if (window.width <= 0 || window.height <= 0) return;
    glm::vec2 way{};
    if (area.Right() > window.Right()) way.x = area.Right() - window.Right();
    // The left and upper edges are checked last and win, so an object larger than the view shows
    // its start.
    if (area.x < window.x) way.x = area.x - window.x;
    if (area.Bottom() > window.Bottom()) way.y = area.Bottom() - window.Bottom();
    if (area.y < window.y) way.y = area.y - window.y;
    // From canvas units to the view's own: a view 500 long that covers 250 on the canvas doubles
    // the way.
    way *= view.Size() / glm::vec2(window.width, window.height);
    StopMoving();
    SetOffset(glm::clamp(Offset() + way, glm::vec2(0), MaxOffset()));
}

void ScrollView::StopMoving() {
    velocity = {};
    glide = {};
}

/// How far an offset lies beyond the nearer end.
glm::vec2 ScrollView::OverEnds(glm::vec2 offset) const {
    return offset - glm::clamp(offset, glm::vec2(0), MaxOffset());
}

bool ScrollView::TakesDrag(const Pointer& pointer) const {
    glm::vec2 way = glm::abs(pointer.position - pointer.pressedAt);
    if (horizontal && vertical) return true;
    return way.x > way.y ? horizontal : vertical;
}

void ScrollView::OnDragBegin(const Pointer& pointer) {
    if (finger) return;
    StopMoving();
    finger = pointer.id;
    grabbedAt = GetRect().FromCanvas(pointer.position);
    grabbedOffset = lastOffset = Offset();
    onDragBegan.Post();
}

void ScrollView::OnDrag(const Pointer& pointer) {
    if (finger != pointer.id) return;
    glm::vec2 way = GetRect().FromCanvas(pointer.position) - grabbedAt;
    glm::vec2 offset = grabbedOffset + glm::vec2(-way.x, way.y);
    glm::vec2 over = OverEnds(offset);
    // The offset is reckoned from where the drag began, so this applies to the whole excess: 100
    // units over an end become 45 when elastic, otherwise 0.
    SetOffset(offset - over * (isElastic ? 1 - looseness : 1));
}

void ScrollView::OnDragEnd(const Pointer& pointer) {
    if (finger != pointer.id) return;
    finger.reset();
    if (!hasInertia) velocity = {};
    onDragEnded.Post();
}

void ScrollView::OnScroll(const Pointer&, glm::vec2 steps) {
    // During a glide, steps count from its target, so quick ones add up: two make 240 units,
    // wherever the content is by then.
    glm::vec2 from = glide.length > 0 ? glide.to : Offset();
    // Without vertical scrolling, an ordinary wheel moves the content sideways.
    glm::vec2 way = vertical ? glm::vec2(steps.x, -steps.y) : glm::vec2(steps.x - steps.y, 0);
    ScrollTo(glm::clamp(from + way * wheelStep, glm::vec2(0), MaxOffset()), wheelSeconds);
}

void ScrollView::OnDisabled() {
    StopMoving();
    finger.reset();
}

void ScrollView::OnLateFrame() {
    float seconds = Time::UnscaledDelta();
    // Move divides by the time that has passed, so a frame without any is left out.
    if (seconds > 0) Move(seconds);
    TellIfMoved();
    lastOffset = Offset();
}

void ScrollView::Move(float seconds) {
    glm::vec2 offset = Offset();
    if (finger) {
        // Smoothed, so that one late event doesn't decide how far it glides.
        velocity = glm::mix(velocity, (offset - lastOffset) / seconds, std::min(seconds * 10, 1.0f));
        return;
    }
    if (glide.length > 0) {
        glide.time = std::min(glide.time + seconds, glide.length);
        // Copied, because the glide is cleared before its last step is applied. That step has a
        // share of 1 and lands on the target.
        Glide now = glide;
        if (now.time >= now.length) glide = {};
        return SetOffset(glm::mix(now.from, now.to, EaseOut(now.time / now.length)));
    }
    glm::vec2 next = offset;
    if (horizontal) GlideOn(0, next, seconds);
    if (vertical) GlideOn(1, next, seconds);
    if (next != offset) SetOffset(next);
}

void ScrollView::GlideOn(int axis, glm::vec2& offset, float seconds) {
    float over = OverEnds(offset)[axis];
    if (over != 0) {
        velocity[axis] = 0;
        // The pull takes about 21 of 100 units in a sixtieth of a second and would never quite
        // arrive, so the last half unit is taken at once.
        bool isNear = std::abs(over) < 0.5f || !isElastic;
        offset[axis] -= isNear ? over : over * (1 - std::exp(-springing * seconds));
        return;
    }
    if (std::abs(velocity[axis]) < slowest) velocity[axis] = 0;
    offset[axis] += velocity[axis] * seconds;
    velocity[axis] *= std::exp(-slowing * seconds);
}

void ScrollView::TellIfMoved() {
    glm::vec2 offset = Offset();
    // Both SetOffset and OnLateFrame come here. Comparing with the offset last told keeps one
    // change from being posted twice, and also catches those that a layout caused.
    if (offset == toldOffset) return;
    toldOffset = offset;
    onScrolled.Post();
}

void ScrollView::DrawBar(Canvas& canvas, const Rect& area) {
    glm::vec2 room = MaxOffset();
    if (!showsBar || !vertical || room.y < 1) return;
    float track = area.height - 2 * barMargin;
    // For a view of 1000 with 3000 more to scroll, the track is 984 and the bar 246. The track
    // limits last, so in a low view the shortest bar can't outgrow it.
    float length = std::min(std::max(track * area.height / (area.height + room.y), shortestBar), track);
    Rect bar{area.Right() - barMargin - barWidth, area.y + barMargin + (track - length) * Share().y, barWidth, length};
    canvas.FillRounded(bar, barWidth / 2, theme->ColorOf("faint").Faded(0.8f));
}

} // namespace engine
