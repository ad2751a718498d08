/*
 * Passes a press of the back key to the things on the screens, from the topmost down, until one of
 * them says that it did something.
 */
#include "engine/screens/BackKey.h"

#include "engine/core/Scenes.h"
#include "engine/core/Watched.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiInput.h"

namespace engine {
namespace {

// Joins the key's event as soon as it is created, which Listen brings about by using the listener.
struct BackKeyListener : Watched {
    BackKeyListener() { uiInput->onBack.Add(this, &BackKeyListener::OnBack); }
    void OnBack() { BackKey::Press(); }
};
const PerApp<BackKeyListener> listener;

// The sort key: the screen's order first, then its rank. Without a screen it is 0 and 0.
std::pair<int, double> OrderOf(IBackTaker* taker) {
    SceneObject* object = taker->Frontmost();
    if (auto* component = dynamic_cast<Component*>(taker); component && !object) object = &component->GetObject();
    const Screen* screen = object ? object->GetInParents<Screen>() : nullptr;
    if (!screen) return {};
    return {screen->sortingOrder, screen->rank};
}

} // namespace

void BackKey::Listen() {
    *listener;
}

bool BackKey::Press() {
    auto takers = FindAll<IBackTaker>(); // the oldest first
    std::ranges::stable_sort(takers, {}, OrderOf);
    // Read backwards, the stable order puts the youngest first on the same screen; the first true
    // ends the search.
    return std::any_of(takers.rbegin(), takers.rend(), [](IBackTaker* taker) { return taker->TakeBack(); });
}

} // namespace engine
