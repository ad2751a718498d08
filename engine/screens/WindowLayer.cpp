#include "engine/screens/WindowLayer.h"

#include "engine/core/Loop.h"
#include "engine/screens/Shade.h"
#include "engine/ui/Screen.h"

namespace engine {
namespace {

constexpr double rankStep = 1.0 / 256; // puts a screen just above another one, below whatever opened next

} // namespace

WindowScreen* WindowLayer::Find(const std::string& name) const {
    for (auto& window : windows) {
        if (window && window->ScreenName() == name) return window.Get();
    }
    return nullptr;
}

WindowScreen* WindowLayer::Current() const {
    return history.empty() ? nullptr : history.back().Get();
}

bool WindowLayer::IsOpen(const WindowScreen& window) const {
    return std::find(history.begin(), history.end(), &window) != history.end();
}

void WindowLayer::Register(const std::string& name, WindowScreen& window) {
    window.screenName = name;
    window.layer = this;
    window.BeginHidden();
    windows.emplace_back(&window);
}

void WindowLayer::Forget(WindowScreen& window) {
    std::erase(windows, &window);
    std::erase_if(queue, [&](const Request& request) { return request.window == &window; });
    if (std::erase(history, &window) > 0) Start(ProceedLater());
}

Task<> WindowLayer::ProceedLater() {
    co_await NextFrame(); // not while a scene is being taken down
    Proceed();
}

void WindowLayer::Open(const std::string& name, std::shared_ptr<WindowProperties> properties) {
    WindowScreen* window = Find(name);
    if (!window) return;
    if (properties) window->Check(*properties);
    bool queues = properties ? properties->queues.value_or(window->queues) : window->queues;
    if (queues && !history.empty()) {
        queue.push_back({window, std::move(properties)});
    } else {
        OpenNow(*window, std::move(properties));
    }
}

void WindowLayer::OpenNow(WindowScreen& window, std::shared_ptr<WindowProperties> properties) {
    Tidy();
    window.TakeProperties(std::move(properties));
    if (!IsInFront(window)) {
        std::erase(history, &window);
        history.emplace_back(&window);
        window.rank = Screen::NextRank();
    }
    SceneObject& holder = window.IsPopup() ? *popups : GetObject();
    if (!window.GetObject().IsBelow(holder)) window.GetObject().SetParent(&holder, false);
    window.GetObject().SetSiblingIndex(-1);

    int before = ++changes;
    if (window.IsVisible()) {
        window.RunPropertiesHook();
    } else {
        window.hookIsDue = true;
    }
    if (before == changes) Settle();
}

/// Whether it is open with nothing but popups before it, which a new record must not push aside.
bool WindowLayer::IsInFront(const WindowScreen& window) const {
    auto place = std::find(history.begin(), history.end(), &window);
    if (place == history.end() || window.IsPopup()) return false;
    return std::all_of(place + 1, history.end(), [](const auto& above) { return above->IsPopup(); });
}

void WindowLayer::Close(const std::string& name) {
    if (WindowScreen* window = Find(name)) Close(*window);
}

void WindowLayer::Close(WindowScreen& window) {
    if (std::erase(history, &window) == 0) return;
    int before = ++changes;
    window.Hide();
    if (before == changes) Proceed(); // else its callbacks have opened or closed something, and all is settled
}

/// Opens the next in the queue, or shows what lies below.
void WindowLayer::Proceed() {
    Tidy();
    for (const Ref<WindowScreen>& window : std::vector(history)) {
        if (window && IsWanted(*window)) window->OnUncovered();
    }
    if (queue.empty()) return Settle();
    Request next = std::move(queue.front());
    queue.pop_front();
    OpenNow(*next.window, std::move(next.properties));
}

void WindowLayer::CloseCurrent() {
    if (WindowScreen* current = Current()) Close(*current);
}

void WindowLayer::CloseAll() {
    queue.clear();
    history.clear();
    Settle();
}

/// Windows that were destroyed before they were ever created say nothing of it.
void WindowLayer::Tidy() {
    std::erase_if(windows, [](const auto& window) { return !window; });
    std::erase_if(history, [](const auto& window) { return !window; });
    std::erase_if(queue, [](const Request& request) { return !request.window; });
}

bool WindowLayer::IsWanted(const WindowScreen& window) const {
    bool isCovered = false;
    for (auto open = history.rbegin(); open != history.rend(); ++open) {
        if (*open == &window)
            return !isCovered || !window.Says(&WindowProperties::hidesWhenCovered, window.hidesWhenCovered);
        if (!(*open)->IsPopup()) isCovered = true;
    }
    return false;
}

/// Shows and hides what the history asks for. Callbacks of the windows may change it; then they have settled it, too.
void WindowLayer::Settle() {
    int before = ++changes;
    Tidy();
    for (std::size_t i = 0; i < windows.size(); ++i) {
        if (!IsWanted(*windows[i])) windows[i]->Hide();
        if (before != changes) return;
    }
    for (std::size_t i = 0; i < history.size(); ++i) {
        if (IsWanted(*history[i])) history[i]->Show();
        if (before != changes) return;
    }
    RankScreens();
    PlaceShade();
}

/// The frame lies where its topmost window was opened among all that is on the display. Each popup is a screen of its
/// own, so that what was opened between the two lies between them.
void WindowLayer::RankScreens() {
    Screen* frame = GetInParents<Screen>();
    if (!frame) return;
    frame->rank = 0;
    for (const Ref<WindowScreen>& window : history) {
        if (!window->IsPopup() && IsActive()) frame->rank = window->rank;
    }
    double below = frame->rank;
    for (const Ref<WindowScreen>& window : history) {
        if (!window->IsPopup() && !window->GetComponent<Screen>()) continue;
        below = Screen::Of(window->GetObject()).rank = std::max(window->rank, below + rankStep);
    }
}

void WindowLayer::PlaceShade() {
    if (!shade) return;
    for (auto open = history.rbegin(); open != history.rend(); ++open) {
        WindowScreen& window = **open;
        if (!window.IsPopup() || !IsWanted(window) || !window.Says(&WindowProperties::hasShade, window.hasShade))
            continue;
        Screen::Of(shade->GetObject()).rank = Screen::Of(window.GetObject()).rank - rankStep / 2;
        return shade->FadeIn();
    }
    shade->FadeOut();
}

void WindowLayer::OnDisabled() {
    // A view has taken the windows' place, and the frame's backdrop must not cover it.
    if (auto* frame = GetInParents<Screen>()) frame->rank = 0;
}

void WindowLayer::OnEnabled() {
    Tidy();
    RankScreens();
    for (std::size_t i = 0; i < windows.size(); ++i) {
        WindowScreen* window = windows[i].Get();
        if (window && window->hookIsDue && window->IsVisible()) window->RunPropertiesHook();
    }
}

} // namespace engine
