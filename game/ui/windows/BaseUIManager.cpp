/*
 * Forwards requests to the window frame under the name of the screen's enum value. Screens in the
 * scene are registered at start; a listed window or popup is loaded, instantiated and registered
 * when it is first opened, and found by name from then on. Opening a screen that is neither
 * registered nor in the matching list does nothing.
 */
#include "game/ui/windows/BaseUIManager.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Log.h"
#include "engine/ui/UiRect.h"

using namespace engine;

namespace game {
namespace {

std::string NameOf(UINameType screen) {
    return std::string(EnumName(screen));
}

} // namespace

WindowFrame& BaseUIManager::UIFrame() {
    return GetObject().GetOrAddComponent<WindowFrame>();
}

void BaseUIManager::OnStarted() {
    Register(layoutDefinition);
    Register(panelDefinition);
    isInitialized = true;
}

void BaseUIManager::Register(const std::vector<UIDefineData>& screens) {
    for (const UIDefineData& screen : screens) {
        auto* controller =
            screen.layoutGameObject ? screen.layoutGameObject->GetComponent<ScreenController>() : nullptr;
        // Entries without an object or a controller are skipped silently.
        if (controller) UIFrame().Register(NameOf(screen.layoutName), *controller);
    }
}

void BaseUIManager::OpenWindow(UINameType window, std::shared_ptr<WindowProperties> properties, bool isWindow) {
    // A registered screen is opened whatever `isWindow` says; the flag matters just for making a
    // new one. If that fails, nothing opens.
    if (GetWindow(window) || SpawnUI(isWindow, window)) UIFrame().Open(NameOf(window), std::move(properties));
}

void BaseUIManager::CloseWindow(UINameType window) {
    UIFrame().Close(NameOf(window));
}

void BaseUIManager::ShowPanel(UINameType panel, std::shared_ptr<PanelProperties> properties) {
    UIFrame().ShowPanel(NameOf(panel), std::move(properties));
}

void BaseUIManager::HidePanel(UINameType panel) {
    UIFrame().HidePanel(NameOf(panel));
}

WindowScreen* BaseUIManager::GetWindow(UINameType window) {
    return UIFrame().Windows().Find(NameOf(window));
}

bool BaseUIManager::IsPanelRegistered(UINameType panel) {
    return UIFrame().Panels().Find(NameOf(panel)) != nullptr;
}

bool BaseUIManager::Holds(UINameType screen, bool isWindow) {
    // The scene's own definitions are searched as well, because they are not registered until
    // OnStarted has run.
    return Lists(screen, isWindow) || GetWindow(screen) ||
           std::ranges::count(layoutDefinition, screen, &UIDefineData::layoutName) > 0;
}

std::string BaseUIManager::LayoutOf(UINameType screen, bool isWindow) {
    return (isWindow ? "UI/Windows/" : "UI/Popups/") + NameOf(screen);
}

bool BaseUIManager::Lists(UINameType screen, bool isWindow) const {
    return std::ranges::count(isWindow ? listResWindow : listResPopup, screen) > 0;
}

bool BaseUIManager::SpawnUI(bool isWindow, UINameType layoutName) {
    if (!Lists(layoutName, isWindow)) return false;

    std::string name = NameOf(layoutName);
    auto original = Assets::Load<SceneObject>(LayoutOf(layoutName, isWindow));
    if (!original) {
        Log::Error("[UIConfig] This layout doesn't contain a ScreenController! Skipping {}", name);
        return false;
    }
    // Checked on the original, so a layout without a WindowScreen leaves no stray copy in the
    // scene, and the dereference after instantiation holds.
    if (!original->GetComponent<WindowScreen>()) {
        Log::Error("UI {} is not screen", name);
        return false;
    }
    const WindowFrame::Layers& layers = UIFrame().GetLayers();
    // Windows go under the window layer and popups under the popup layer.
    SceneObject& screen = Instantiate(*original, isWindow ? &layers.windows->GetObject() : layers.popups.Get());
    if (screen.rect) screen.rect->Fill();
    // From here on GetWindow finds it, so the next opening reuses this copy.
    UIFrame().Register(name, *screen.GetComponent<WindowScreen>());
    return true;
}

} // namespace game
