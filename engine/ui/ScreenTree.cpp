/*
 * Walks the objects below the active screens for three purposes: drawing them, finding what lies
 * below a pointer, and listing what can be seen. Each walk takes its screens from ScreensInOrder,
 * drawing and seeing from the lowest up, hitting from the topmost down. A UiPlace is handed from
 * parent to child, along with the state that groups change, such as alpha or whether pointers are
 * heard. A nested screen is skipped in its parent's tree and walked by itself, so the effects of
 * the objects above it are gathered separately.
 */
#include "engine/ui/ScreenTree.h"

#include "engine/core/Faults.h"
#include "engine/core/Scenes.h"
#include "engine/draw/Canvas.h"
#include "engine/ui/Display.h"
#include "engine/ui/Image.h"
#include "engine/ui/KeyFocus.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Theme.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/Widget.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float disabledAlpha = 0.6f;   // of what stands on a widget that is switched off
constexpr float faintestAlpha = 0.004f; // less can't be seen
constexpr int placesProbed = 5;         // in each direction, on a thing that may be partly covered

bool ClipsChildren(const UiParts& parts) {
    const ScrollView* scroll = On(parts.scroll);
    return On(parts.mask) || (scroll && scroll->cutsOff);
}

/// A screen within another one is drawn by itself, in its own order.
bool IsScreen(const UiParts& parts) {
    return On(parts.screen) != nullptr;
}

/// What stands on a widget's face moves with it.
UiPlace ContentPlace(const UiPlace& place, const UiParts& parts) {
    // Only a widget with an image shifts its content. Drawing and hitting both pass through here,
    // so children are hit where they are drawn.
    if (!parts.widget || !parts.image) return place;
    UiPlace content = place;
    content.area.y += parts.image->ContentShift();
    return content;
}

Rect Overlap(const Rect& a, const Rect& b) {
    float x = std::max(a.x, b.x);
    float y = std::max(a.y, b.y);
    return {x, y, std::max(0.0f, std::min(a.Right(), b.Right()) - x),
            std::max(0.0f, std::min(a.Bottom(), b.Bottom()) - y)};
}
bool IsEmpty(const Rect& area) {
    return area.width <= 0 || area.height <= 0;
}

// Drawing

class Drawing {
public:
    explicit Drawing(Canvas& canvas) : canvas(canvas) {}

    // Needs a rectangle on the screen's object, which Screen::OnCreated provides. One Drawing
    // serves one screen, as alpha isn't set back after the groups above it were entered.
    void DrawScreen(const Screen& screen) {
        auto saved = canvas.Save();
        UiRect& rect = *screen.GetObject().rect;
        auto place = EnterParents(rect);
        if (place) DrawObject(rect, *place);
    }

private:
    /// Brings the canvas to where a nested screen stands; returns its own place.
    std::optional<UiPlace> EnterParents(const UiRect& rect) {
        // Recurses to the root first, so that frames and fades are applied from the outside in.
        // The nested screen's own frame and group are left to DrawObject, or they would count
        // twice.
        const UiRect* parent = rect.Parent();
        if (!parent) return PlaceOf(rect);
        auto around = EnterParents(*parent);
        if (!around) return std::nullopt;
        Enter(*around);
        if (auto* group = On(UiParts::Of(*parent).group)) EnterGroup(*group);
        return PlaceIn(*around, rect);
    }

    void Enter(const UiPlace& place) {
        if (!place.hasOwnFrame) return;
        canvas.Move(place.movedBy);
        if (place.turnedBy != 0) canvas.Turn(place.turnedBy);
        canvas.Scale(place.scaledBy);
    }

    void EnterGroup(const UiGroup& group) {
        float before = alpha;
        alpha = group.ignoresParents ? group.alpha : alpha * group.alpha;
        // The canvas already carries the alpha from before, so only the ratio is applied: from
        // 0.5, a group of 0.8 leads to 0.4 by a factor of 0.8. From 0 there is no ratio to take.
        if (before > 0) canvas.Fade(alpha / before);
    }

    void DrawObject(const UiRect& rect, const UiPlace& place) {
        const UiParts& parts = UiParts::Of(rect);
        bool isDisabled = parts.widget && !parts.widget->IsInteractable();
        // Nothing here changes the canvas for the children, so saving it can be spared. Whatever
        // adds such a change must be part of this condition, or it would leak to the siblings
        // drawn next.
        if (!place.hasOwnFrame && !On(parts.group) && !ClipsChildren(parts) && !isDisabled) {
            DrawVisuals(parts, place);
            DrawChildren(rect.GetObject(), ContentPlace(place, parts));
            if (marked && parts.widget == marked) DrawFocusMark(canvas, place.area, parts);
            return;
        }
        auto saved = canvas.Save();
        float outerAlpha = alpha;
        Enter(place);
        if (auto* group = On(parts.group)) EnterGroup(*group);
        if (alpha > faintestAlpha) {
            DrawVisuals(parts, place);
            // Comes after the visuals, so the widget's own face keeps its strength and only what
            // stands on it fades.
            if (isDisabled) canvas.Fade(disabledAlpha);
            if (ClipsChildren(parts)) canvas.Clip(place.area);
            DrawChildren(rect.GetObject(), ContentPlace(place, parts));
            if (auto* scroll = On(parts.scroll)) scroll->DrawBar(canvas, place.area);
            if (marked && parts.widget == marked) DrawFocusMark(canvas, place.area, parts);
        }
        // Saving the canvas doesn't cover this field; without the reset, the next sibling would
        // inherit the group's alpha.
        alpha = outerAlpha;
    }

    void DrawVisuals(const UiParts& parts, const UiPlace& place) {
        for (Visual* visual : parts.visuals) {
            if (!visual->IsActive()) continue;
            try {
                visual->Draw(canvas, place.area);
            } catch (const std::exception& error) {
                Faults::Report("'{}' can't be drawn: {}", visual->Name(), error.what());
            }
        }
    }

    void DrawChildren(const SceneObject& object, const UiPlace& place) {
        for (const SceneObject* child : object.Children()) {
            if (!child->IsActive()) continue;
            // An object without a rectangle has no place of its own: its children are placed as if
            // they hung on the nearest rectangle above.
            if (!child->rect) {
                DrawChildren(*child, place);
            } else if (!IsScreen(UiParts::Of(*child->rect))) {
                DrawObject(*child->rect, PlaceIn(place, *child->rect));
            }
        }
    }

    Canvas& canvas;
    float alpha = 1;
    const Widget* marked = keyFocus->Marked();
};

// Pointers

/// Whether the groups above a nested screen let pointers reach it.
bool HearsBelow(const UiRect& screen) {
    const UiGroup* own = On(UiParts::Of(screen).group);
    if (own && own->ignoresParents) return true;
    // From the nearest group up: one that is deaf or too faint refuses before its ignoresParents
    // can end the search.
    for (const UiRect* rect = screen.Parent(); rect; rect = rect->Parent()) {
        const UiGroup* group = On(UiParts::Of(*rect).group);
        if (!group) continue;
        if (!group->hearsPointers || group->alpha <= faintestAlpha) return false;
        if (group->ignoresParents) return true;
    }
    return true;
}

class Hitting {
public:
    /// With `all`, hits are gathered there and the search goes on below them.
    explicit Hitting(glm::vec2 place, std::vector<SceneObject*>* all = nullptr) : onCanvas(place), all(all) {}

    SceneObject* HitScreens() {
        std::vector<Screen*> screens = ScreensInOrder();
        for (auto screen = screens.rbegin(); screen != screens.rend(); ++screen) {
            const UiRect& rect = *(*screen)->GetObject().rect;
            if (!(*screen)->hearsPointers || !HearsBelow(rect)) continue;
            auto where = PlaceOf(rect);
            if (!where) continue;
            if (SceneObject* found = HitObject(rect, *where, true)) return found;
        }
        return nullptr;
    }

private:
    SceneObject* HitObject(const UiRect& rect, const UiPlace& place, bool hears) {
        const UiParts& parts = UiParts::Of(rect);
        if (auto* group = On(parts.group)) {
            if (group->alpha <= faintestAlpha) return nullptr;
            // A group can silence what was heard above it, but only one with ignoresParents can
            // make it heard again. So the walk goes on through silent objects, since something
            // further down may still be hit.
            hears = group->hearsPointers && (hears || group->ignoresParents);
        }
        bool isInside = place.area.Contains(place.frame.FromCanvas(onCanvas));
        // Children may stick out of an object that doesn't clip, so they are searched even when
        // the place is outside it.
        if (isInside || !ClipsChildren(parts)) {
            if (SceneObject* found = HitChildren(rect.GetObject(), ContentPlace(place, parts), hears)) return found;
        }
        if (!hears || !isInside) return nullptr;
        bool isHeard = std::ranges::any_of(
            parts.visuals, [](const Visual* visual) { return visual->IsActive() && visual->HearsPointers(); });
        // When gathering, the hit is noted but null is returned, which keeps the callers
        // searching. Children come before their parent and later siblings before earlier ones, so
        // the list runs from the top down.
        if (isHeard && all) all->push_back(&rect.GetObject());
        return isHeard && !all ? &rect.GetObject() : nullptr;
    }

    SceneObject* HitChildren(const SceneObject& object, const UiPlace& place, bool hears) {
        auto& children = object.Children();
        for (auto child = children.rbegin(); child != children.rend(); ++child) {
            if (!(*child)->IsActive()) continue;
            SceneObject* found = nullptr;
            if (UiRect* rect = (*child)->rect; !rect) {
                found = HitChildren(**child, place, hears);
            } else if (!IsScreen(UiParts::Of(*rect))) {
                found = HitObject(*rect, PlaceIn(place, *rect), hears);
            }
            if (found) return found;
        }
        return nullptr;
    }

    glm::vec2 onCanvas;
    std::vector<SceneObject*>* all;
};

// What a player sees

class Seeing {
public:
    void SeeObject(const UiRect& rect, const UiPlace& place, float alpha, Rect window) {
        const UiParts& parts = UiParts::Of(rect);
        if (auto* group = On(parts.group)) alpha = group->ignoresParents ? group->alpha : alpha * group->alpha;
        Rect bounds = place.frame.ToCanvas(place.area);
        Rect area = Overlap(bounds, window);
        if (alpha > faintestAlpha && !IsEmpty(area)) {
            bool covers = alpha > 0.99f && std::ranges::any_of(parts.visuals, [](const Visual* visual) {
                              return visual->IsActive() && visual->Covers();
                          });
            seen.push_back({&rect.GetObject(), area, covers});
        }
        if (ClipsChildren(parts)) window = area;
        // An object outside the window still has its children visited unless it clips, as they may
        // reach into view.
        if (!IsEmpty(window)) SeeChildren(rect.GetObject(), place, alpha, window);
    }

    std::vector<Seen> seen;

private:
    void SeeChildren(const SceneObject& object, const UiPlace& place, float alpha, const Rect& window) {
        for (const SceneObject* child : object.Children()) {
            if (!child->IsActive()) continue;
            if (!child->rect) {
                SeeChildren(*child, place, alpha, window);
            } else if (!IsScreen(UiParts::Of(*child->rect))) {
                SeeObject(*child->rect, PlaceIn(place, *child->rect), alpha, window);
            }
        }
    }
};

// The factor for a nested screen, from the nearest group above it up to the first that ignores its
// parents: 0.5 within 0.8 gives 0.4. The screen's own group is left to SeeObject.
float AlphaAbove(const UiRect& screen) {
    float alpha = 1;
    for (const UiRect* rect = screen.Parent(); rect; rect = rect->Parent()) {
        const UiGroup* group = On(UiParts::Of(*rect).group);
        if (!group) continue;
        alpha *= group->alpha;
        if (group->ignoresParents) break;
    }
    return alpha;
}

} // namespace

std::vector<Screen*> ScreensInOrder() {
    // Screens behind the world come first, then those in it, then those that cover the window.
    // This outweighs any sorting order.
    auto height = [](const Screen& screen) {
        return screen.place == Screen::Place::Behind ? 0 : screen.place == Screen::Place::World ? 1 : 2;
    };
    std::vector<Screen*> screens = FindAll<Screen>();
    std::ranges::stable_sort(screens, [&](const Screen* a, const Screen* b) {
        if (a->place != b->place) return height(*a) < height(*b);
        return std::pair(a->sortingOrder, a->rank) < std::pair(b->sortingOrder, b->rank);
    });
    return screens;
}

void DrawScreens(Canvas& canvas) {
    for (const Screen* screen : ScreensInOrder()) Drawing(canvas).DrawScreen(*screen);
}

SceneObject* HitScreens(glm::vec2 place) {
    return Hitting(place).HitScreens();
}

std::vector<SceneObject*> HitAllOnScreens(glm::vec2 place) {
    std::vector<SceneObject*> all;
    Hitting(place, &all).HitScreens();
    return all;
}

// Tries the middles of 5 by 5 cells: a width of 100 gives 10, 30, 50, 70 and 90. Gives nothing if
// none of these points has an accepted object on top, so a small gap between them can be missed.
std::optional<glm::vec2> FindFreePlace(const Rect& area, const std::function<bool(SceneObject& topmost)>& accepts) {
    std::vector<glm::vec2> places;
    for (int x = 0; x < placesProbed; ++x) {
        for (int y = 0; y < placesProbed; ++y) {
            places.push_back(
                {area.x + area.width * (x + 0.5f) / placesProbed, area.y + area.height * (y + 0.5f) / placesProbed});
        }
    }
    std::ranges::sort(places, {}, [&](glm::vec2 place) { return glm::distance(place, area.Center()); });
    for (glm::vec2 place : places) {
        SceneObject* topmost = HitScreens(place);
        if (topmost && accepts(*topmost)) return place;
    }
    return std::nullopt;
}

std::vector<Seen> SeeScreens() {
    Seeing seeing;
    Rect window = display->GetViewport().Whole();
    for (const Screen* screen : ScreensInOrder()) {
        const UiRect& rect = *screen->GetObject().rect;
        if (auto place = PlaceOf(rect)) seeing.SeeObject(rect, *place, AlphaAbove(rect), window);
    }
    return std::move(seeing.seen);
}

} // namespace engine
