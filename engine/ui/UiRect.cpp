#include "engine/ui/UiRect.h"

#include "engine/core/Scenes.h"
#include "engine/ui/Display.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiParts.h"
#include "engine/ui/Widget.h"

#include <cmath>

namespace engine {
namespace {

/// Which way and how long a unit of an object looks in its parent.
struct Turn {
    float degrees = 0; // clockwise
    glm::vec2 scale{1};
};
Turn TurnOf(const Transform& transform) {
    const glm::quat& rotation = transform.LocalRotation();
    Turn turn{.scale = glm::vec2(transform.LocalScale())};
    if (rotation.x == 0 && rotation.y == 0) {
        turn.degrees = -glm::degrees(2 * std::atan2(rotation.z, rotation.w));
    } else {
        // Tilted out of the screen, as when a card is flipped: it looks narrower.
        turn.scale *=
            glm::vec2(std::abs((rotation * glm::vec3(1, 0, 0)).x), std::abs((rotation * glm::vec3(0, 1, 0)).y));
    }
    return turn;
}

void Enter(UiPlace& place, const Transform& transform) {
    if (transform.LocalScale() == glm::vec3(1) && transform.LocalRotation() == glm::quat(1, 0, 0, 0)) return;
    Turn turn = TurnOf(transform);
    place.hasOwnFrame = true;
    place.movedBy = place.pivot;
    place.turnedBy = turn.degrees;
    place.scaledBy = turn.scale;
    place.area.x -= place.pivot.x;
    place.area.y -= place.pivot.y;

    UiFrame outer = place.frame;
    float angle = glm::radians(turn.degrees);
    glm::vec2 right{std::cos(angle), std::sin(angle)};
    glm::vec2 down{-right.y, right.x};
    place.frame.origin = outer.ToCanvas(place.pivot);
    place.frame.right = (outer.right * right.x + outer.down * right.y) * turn.scale.x;
    place.frame.down = (outer.right * down.x + outer.down * down.y) * turn.scale.y;
    place.pivot = {0, 0};
}

} // namespace

glm::vec2 UiFrame::FromCanvas(glm::vec2 place) const {
    glm::vec2 way = place - origin;
    float size = right.x * down.y - right.y * down.x;
    if (size == 0) return glm::vec2(std::numeric_limits<float>::infinity()); // shrunk to nothing: hit by nobody
    return glm::vec2(way.x * down.y - way.y * down.x, right.x * way.y - right.y * way.x) / size;
}

Rect UiFrame::ToCanvas(const Rect& area) const {
    glm::vec2 corners[] = {ToCanvas(glm::vec2{area.x, area.y}), ToCanvas(glm::vec2{area.Right(), area.y}),
                           ToCanvas(glm::vec2{area.x, area.Bottom()}),
                           ToCanvas(glm::vec2{area.Right(), area.Bottom()})};
    glm::vec2 min = corners[0];
    glm::vec2 max = corners[0];
    for (glm::vec2 corner : corners) {
        min = glm::min(min, corner);
        max = glm::max(max, corner);
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

const UiParts& UiParts::Of(const UiRect& rect) {
    UiParts& parts = *rect.parts;
    SceneObject& object = rect.GetObject();
    if (parts.version == object.ComponentsVersion()) return parts;

    parts = {.version = object.ComponentsVersion()};
    auto keep = [](auto*& slot, Component* component) {
        if (!slot) slot = dynamic_cast<std::remove_reference_t<decltype(slot)>>(component);
    };
    for (Component* component : object.Components()) {
        if (auto* visual = dynamic_cast<Visual*>(component)) {
            parts.visuals.push_back(visual);
            keep(parts.image, component);
            keep(parts.widget, component);
            keep(parts.scroll, component);
            continue;
        }
        keep(parts.screen, component);
        keep(parts.group, component);
        keep(parts.mask, component);
        keep(parts.layout, component);
        keep(parts.element, component);
        keep(parts.fitter, component);
        keep(parts.aspect, component);
        keep(parts.safeArea, component);
    }
    return parts;
}

UiPlace PlaceIn(const UiPlace& parent, const UiRect& rect) {
    UiPlace place{.frame = parent.frame};
    Rect around = parent.area;
    if (rect.fillsWindow) {
        Rect window = display->GetViewport().Whole();
        glm::vec2 corner = parent.frame.FromCanvas({window.x, window.y});
        glm::vec2 end = parent.frame.FromCanvas({window.Right(), window.Bottom()});
        around = {corner.x, corner.y, end.x - corner.x, end.y - corner.y};
    }
    glm::vec2 room{around.width, around.height};
    glm::vec2 size = room * (rect.anchorMax - rect.anchorMin) + rect.sizeDelta;
    glm::vec2 anchor = room * glm::mix(rect.anchorMin, rect.anchorMax, rect.pivot) + rect.anchoredPosition;
    place.pivot = {around.x + anchor.x, around.Bottom() - anchor.y};
    place.area = {place.pivot.x - size.x * rect.pivot.x, place.pivot.y - size.y * (1 - rect.pivot.y), size.x, size.y};
    Enter(place, rect.GetTransform());
    return place;
}

std::optional<UiPlace> PlaceOf(const Screen& screen) {
    UiPlace place;
    if (screen.place != Screen::Place::World) {
        place.area = display->ScreenArea();
        place.pivot = place.area.Center();
        return place;
    }
    auto* view = FindFirst<WorldView>();
    if (!view) return std::nullopt;
    auto point = view->ToCanvas(screen.GetTransform().Position());
    if (!point) return std::nullopt;
    float scale = screen.unitsPerMetre > 0 ? point->unitsPerMetre / screen.unitsPerMetre : 1;
    const UiRect& rect = *screen.GetObject().rect;
    place.hasOwnFrame = true;
    place.movedBy = place.frame.origin = point->place;
    place.scaledBy = glm::vec2(scale);
    place.frame.right *= scale;
    place.frame.down *= scale;
    place.area = {-rect.sizeDelta.x * rect.pivot.x, -rect.sizeDelta.y * (1 - rect.pivot.y), rect.sizeDelta.x,
                  rect.sizeDelta.y};
    return place;
}

std::optional<UiPlace> PlaceOf(const UiRect& rect) {
    const UiRect* parent = rect.Parent();
    if (parent) {
        auto around = PlaceOf(*parent);
        return around ? std::optional(PlaceIn(*around, rect)) : std::nullopt;
    }
    if (const Screen* screen = UiParts::Of(rect).screen) return PlaceOf(*screen);
    UiPlace whole{.area = display->ScreenArea()};
    return PlaceIn(whole, rect);
}

UiRect::UiRect() : parts(std::make_unique<UiParts>()) {}
UiRect::~UiRect() {
    GetTransform().RemoveWatcher(*this);
    if (GetObject().rect == this) GetObject().rect = nullptr;
}

void UiRect::OnAttached() {
    GetObject().rect = this;
    GetTransform().AddWatcher(*this);
    GetTransform().Position(); // only a place that was read is watched
}

void UiRect::OnMoved() {
    wasMoved = true;
    anchoredWhenMoved = anchoredPosition;
}

UiRect& UiRect::Create(std::string name, SceneObject& parent) {
    return SceneObject::Create(std::move(name), {.parent = &parent}).AddComponent<UiRect>();
}

UiRect* UiRect::Parent() const {
    for (SceneObject* object = GetObject().Parent(); object; object = object->Parent()) {
        if (object->rect) return object->rect;
    }
    return nullptr;
}

glm::vec2 UiRect::Size() const {
    const UiRect* parent = Parent();
    const Screen* screen = parent ? nullptr : UiParts::Of(*this).screen;
    if (screen && screen->place == Screen::Place::World) return sizeDelta;
    Rect area = fillsWindow ? display->GetViewport().Whole() : display->ScreenArea();
    glm::vec2 room{area.width, area.height};
    if (screen) return room;
    if (parent && !fillsWindow) room = parent->Size();
    return room * (anchorMax - anchorMin) + sizeDelta;
}

void UiRect::SetSize(glm::vec2 size) {
    sizeDelta += size - Size();
}

void UiRect::SetOffsets(glm::vec2 min, glm::vec2 max) {
    sizeDelta = max - min;
    anchoredPosition = min + sizeDelta * pivot;
}

void UiRect::Fill(const Margins& margins) {
    anchorMin = {0, 0};
    anchorMax = {1, 1};
    SetOffsets({margins.left, margins.bottom}, {-margins.right, -margins.top});
}

void UiRect::Pin(glm::vec2 point, glm::vec2 position, glm::vec2 size) {
    anchorMin = anchorMax = pivot = point;
    anchoredPosition = position;
    sizeDelta = size;
}

glm::vec2 UiRect::ToCanvas(glm::vec2 local) const {
    auto place = PlaceOf(*this);
    return place ? place->frame.ToCanvas(place->pivot + glm::vec2{local.x, -local.y}) : glm::vec2{};
}

glm::vec2 UiRect::FromCanvas(glm::vec2 point) const {
    auto place = PlaceOf(*this);
    if (!place) return {};
    glm::vec2 local = place->frame.FromCanvas(point) - place->pivot;
    return {local.x, -local.y};
}

Rect UiRect::CanvasArea() const {
    auto place = PlaceOf(*this);
    return place ? place->frame.ToCanvas(place->area) : Rect{};
}

} // namespace engine
