#pragma once
#include "engine/core/SceneObject.h"
#include "engine/screens/WindowFrame.h"
#include "game/core/UINameType.h"

#include <memory>
#include <vector>

namespace game {

/// The windows, popups and panels of one scene, beside the frame on its screen. Those that lie in the scene are
/// registered at its start, the others are made when they are first opened. Its lists say which these are, so that of
/// several managers that hear a request only the right one opens something.
class BaseUIManager : public engine::Component {
public:
    struct UIDefineData {
        UINameType layoutName = UINameType::Undefined;
        engine::Ref<engine::SceneObject> layoutGameObject;
        REFLECT(UIDefineData, (layoutName, AsName), layoutGameObject)
    };
    std::vector<UIDefineData> layoutDefinition; // windows and popups in the scene
    std::vector<UIDefineData> panelDefinition;  // panels in the scene
    std::vector<UINameType> listResPopup;       // made from "UI/Popups/" + name
    std::vector<UINameType> listResWindow;      // made from "UI/Windows/" + name
    REFLECT(BaseUIManager, layoutDefinition, panelDefinition, listResPopup, listResWindow)

    /// Nothing happens for a screen that is not this manager's, here and below.
    void OpenWindow(UINameType window, std::shared_ptr<engine::WindowProperties> properties = nullptr,
                    bool isWindow = true);
    void OpenPopup(UINameType popup, std::shared_ptr<engine::WindowProperties> properties = nullptr) {
        OpenWindow(popup, std::move(properties), false);
    }
    void CloseWindow(UINameType window);
    void ShowPanel(UINameType panel, std::shared_ptr<engine::PanelProperties> properties = nullptr);
    void HidePanel(UINameType panel);

    /// The topmost one; none when nothing is open.
    engine::WindowScreen* GetCurrentOpeningWindow() { return UIFrame().Windows().Current(); }
    void CloseCurrentWindow() { UIFrame().Windows().CloseCurrent(); }
    /// None before it was first opened, unless it lies in the scene.
    engine::WindowScreen* GetWindow(UINameType window);
    bool IsPanelRegistered(UINameType panel);
    /// Whether the screen is this manager's: it lies in the scene, was opened before, or is in the matching list.
    bool Holds(UINameType screen, bool isWindow);
    /// The path of the layout from which a listed screen is made.
    static std::string LayoutOf(UINameType screen, bool isWindow);

    /// Whether the screens of the scene are registered.
    bool Initialized() const { return isInitialized; }
    engine::WindowFrame& UIFrame();

    void OnStarted() override;

private:
    void Register(const std::vector<UIDefineData>& screens);
    bool Lists(UINameType screen, bool isWindow) const;
    bool SpawnUI(bool isWindow, UINameType layoutName);

    bool isInitialized = false;
};

/// That of the scene in which the game loads.
class LoadingUIManager final : public BaseUIManager {
public:
    REFLECT_DERIVED(LoadingUIManager, BaseUIManager)
};

} // namespace game
