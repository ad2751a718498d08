/*
 * Creates screens and gives them what drawing relies on: a rectangle on their object, a sorting
 * order, and ranks counted up from one shared number.
 */
#include "engine/ui/Screen.h"

#include "engine/core/SceneObject.h"
#include "engine/ui/Display.h"
#include "engine/ui/UiRect.h"

namespace engine {
namespace {

const PerApp<double> lastRank;

} // namespace

double Screen::NextRank() {
    return ++*lastRank;
}

Screen& Screen::Of(SceneObject& object) {
    Screen* nearest = object.GetInParents<Screen>();
    // The search can yield this object's own screen, which is returned as it is. One found further
    // up only lends its sorting order.
    if (nearest && &nearest->GetObject() == &object) return *nearest;
    Screen& added = object.AddComponent<Screen>();
    if (nearest) added.sortingOrder = nearest->sortingOrder;
    return added;
}

Screen& Screen::Create(std::string name, int sortingOrder) {
    SceneObject& object = SceneObject::Create(std::move(name));
    object.AddComponent<UiRect>().Fill();
    Screen& screen = object.AddComponent<Screen>();
    screen.sortingOrder = sortingOrder;
    return screen;
}

void Screen::OnCreated() {
    if (!GetObject().rect) GetObject().AddComponent<UiRect>().Fill();
    *display; // begins to show screens with the first of them
}

} // namespace engine
