#include "engine/screens/BackKey.h"

#include "engine/core/Scenes.h"
#include "engine/core/Watched.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiInput.h"

namespace engine {
namespace {

struct BackKeyListener : Watched {
    BackKeyListener() { uiInput->onBack.Add(this, &BackKeyListener::OnBack); }
    void OnBack() { BackKey::Press(); }
};
const PerApp<BackKeyListener> listener;

int OrderOf(IBackTaker* taker) {
    auto* component = dynamic_cast<Component*>(taker);
    const Screen* screen = component ? component->GetInParents<Screen>() : nullptr;
    return screen ? screen->sortingOrder : 0;
}

} // namespace

void BackKey::Listen() {
    *listener;
}

bool BackKey::Press() {
    auto takers = FindAll<IBackTaker>(); // the oldest first
    std::ranges::stable_sort(takers, {}, OrderOf);
    return std::any_of(takers.rbegin(), takers.rend(), [](IBackTaker* taker) { return taker->TakeBack(); });
}

} // namespace engine
