#pragma once
#include "engine/draw/Canvas.h"
#include "engine/ui/UiParts.h"

#include <functional>
#include <glm/vec2.hpp>
#include <optional>
#include <vector>

namespace engine {

class Screen;

/// All active screens in the order in which they are drawn: those in the world first, then by sorting order, rank and
/// age.
std::vector<Screen*> ScreensInOrder();

/// Sizes and places everything that layouts arrange, and lets transforms follow.
void LayOutScreens();

void DrawScreens(Canvas& canvas);

/// The topmost object at a place that hears pointers.
SceneObject* HitScreens(glm::vec2 place);
/// All such objects, the topmost first.
std::vector<SceneObject*> HitAllOnScreens(glm::vec2 place);

/// The place nearest to the middle of an area whose topmost object is accepted.
std::optional<glm::vec2> FindFreePlace(const Rect& area, const std::function<bool(SceneObject& topmost)>& accepts);

/// Something that can be seen, in drawing order.
struct Seen {
    SceneObject* object;
    Rect area;   // the visible part of its bounds, on the canvas
    bool covers; // nothing behind it shines through
};
/// Everything that a player may see, if nothing drawn later covers it.
std::vector<Seen> SeeScreens();

} // namespace engine
