/*
 * Connects match events with a window frame. `Initialize` registers the screens found under four
 * holders by object name, and the open and close events then use those names. `ActionPhaseWindow`
 * feeds its hud from two sources, its window properties and the `ActionPhaseData` event, and both
 * end in `ActionPhaseHud::Apply`.
 */
#include "game/arena/world/windows/FramedMatchWindows.h"

#include "engine/core/Log.h"
#include "game/core/events/EventManager.h"

using namespace engine;

namespace arena {

// A copy of the pointers, which stays whole while the objects are moved to other parents. It owns
// none of them.
static std::vector<SceneObject*> ChildrenOf(const SceneObject& holder) {
    return {holder.Children().begin(), holder.Children().end()};
}

void PvpGameplayUIManager::OnCreated() {
    if (!uiFrame) uiFrame = GetComponent<WindowFrame>();
    Listen(PvpGameplayEventID::OpenWindow, this, &PvpGameplayUIManager::OnOpenWindow);
    Listen(PvpGameplayEventID::CloseWindow, this, &PvpGameplayUIManager::OnCloseWindow);
}

void PvpGameplayUIManager::Initialize() {
    Log::Info("Initialize UI");
    // All lists come first, since the frame moves what it registers to its own layers.
    const auto windows = ChildrenOf(*windowLayerHolder), priorityWindows = ChildrenOf(*priorityWindowLayerHolder);
    const auto panels = ChildrenOf(*panelLayerHolder), priorityPanels = ChildrenOf(*priorityPanelLayerHolder);
    RegisterAll<WindowScreen>(windows);
    RegisterAll<WindowScreen>(priorityWindows);
    RegisterAll<PanelScreen>(panels);
    RegisterAll<PanelScreen>(priorityPanels);
    isInitialized = true;
}

// The object's name is the key that `OpenWindow` must use. An object without a `Screen` component
// isn't registered, but is switched off like the others, so nothing shows until it is opened.
template <class Screen>
void PvpGameplayUIManager::RegisterAll(const std::vector<SceneObject*>& objects) {
    for (SceneObject* object : objects) {
        if (auto* screen = object->GetComponent<Screen>()) uiFrame->Register(object->Name(), *screen);
        object->SetActive(false);
    }
}

void PvpGameplayUIManager::OpenWindow(const std::string& windowName, std::shared_ptr<WindowProperties> properties) {
    uiFrame->Open(windowName, std::move(properties));
}

void ActionPhaseWindow::AddListeners() {
    hud->StartListening();
    game::EventManager::StartListening(ArenaActionPhase::ActionPhaseData, hud.Get(), &ActionPhaseHud::Apply);
}

} // namespace arena
