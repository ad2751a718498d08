#include "engine/screens/View.h"

#include "engine/core/Loop.h"
#include "engine/core/Scenes.h"
#include "engine/ui/Screen.h"

namespace engine {
namespace {

/// Which views were shown, the present one last; of all categories.
const PerApp<std::vector<Ref<View>>> shownViews;

} // namespace

Event<const Signal&>& View::Changes() {
    return Signals::Stream("View", "Changed");
}

void View::OnCreated() {
    Signals::Stream(category, ViewName()).Add(this, &View::OpenBySignal);
    BackKey::Listen();
}

void View::OnEnabled() {
    if (!hasBegun) Start(BeginScene());
}

Task<> View::BeginScene() {
    co_await EndOfFrame(); // all others of the scene exist by now, and nothing has been drawn yet
    Begin();
}

void View::Begin() {
    if (std::exchange(hasBegun, true)) return;
    BeginHidden();
    if (!isShownAtStart) return;
    auto views = FindAll<View>();
    bool isCovered = std::ranges::any_of(views, [this](const View* other) {
        return other->category == category && other->hasBegun && other->IsVisible();
    });
    if (isCovered) {
        shownViews->emplace(shownViews->begin(), this); // the back key leads here
    } else {
        InstantShow();
    }
}

void View::OpenBySignal() {
    Begin(); // the signal may come in the scene's first frame
    Show();
}

void View::OnShowing() {
    std::erase_if(*shownViews, [this](const Ref<View>& other) { return !other || other == this; });
    shownViews->emplace_back(this);
    if (auto* screen = GetInParents<Screen>()) screen->BringToFront();
    Tell(ViewSignal::Kind::Show);
    for (View* other : FindAll<View>()) {
        if (other != this && other->category == category) other->Hide();
    }
}

void View::OnHiding() {
    Tell(ViewSignal::Kind::Hide);
}

void View::Tell(ViewSignal::Kind kind) {
    Signals::Send("View", "Changed", ViewSignal{.category = category, .name = ViewName(), .kind = kind});
}

bool View::TakeBack() {
    if (!IsVisible() || !hasWayBack) return false;
    auto& shown = *shownViews;
    std::erase_if(shown, [this](const Ref<View>& other) { return !other || other == this; });
    auto before = std::find_if(shown.rbegin(), shown.rend(), [&](auto& other) { return other->category == category; });
    if (before == shown.rend()) {
        shown.emplace_back(this);
        return false;
    }
    (*before)->Show();
    return true;
}

} // namespace engine
