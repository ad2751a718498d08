#pragma once
#include "engine/screens/BackKey.h"
#include "engine/screens/ScreenController.h"
#include "engine/screens/WindowLayer.h"

#include <vector>

namespace engine {

/// The panels of one frame, each of which is simply shown or hidden.
class PanelLayer final : public Component {
public:
    REFLECT(PanelLayer)

    /// Nothing happens for a name that is not registered.
    void Show(const std::string& name, std::shared_ptr<PanelProperties> properties = nullptr);
    void Hide(const std::string& name);
    PanelScreen* Find(const std::string& name) const;

    void OnEnabled() override;

private:
    friend class WindowFrame;
    void Register(const std::string& name, PanelScreen& panel);
    std::vector<Ref<PanelScreen>> panels;
};

/// Windows, popups above them and panels, each registered under a name with one object that is used again. Put it on a
/// screen's root. Its layers are the children "Panels", "Windows", "TopPanels" and "Popups"; missing ones are made.
///
///     frame->Register("ShopWindow", shop);
///     auto properties = std::make_shared<ShopProperties>();
///     properties->tab = 2;
///     frame->Open("ShopWindow", properties);
class WindowFrame final : public Component, public IBackTaker {
public:
    REFLECT(WindowFrame)

    /// Hides the screen until it is opened. One that lies below none of the layers moves to where it belongs; a window
    /// in the popups' layer becomes a popup. Of two with one name, the first counts.
    void Register(const std::string& name, ScreenController& screen);

    // Shortcuts to the layers.
    void Open(const std::string& name, std::shared_ptr<WindowProperties> properties = nullptr) {
        Windows().Open(name, std::move(properties));
    }
    void Close(const std::string& name) { Windows().Close(name); }
    void ShowPanel(const std::string& name, std::shared_ptr<PanelProperties> properties = nullptr) {
        Panels().Show(name, std::move(properties));
    }
    void HidePanel(const std::string& name) { Panels().Hide(name); }

    WindowLayer& Windows() { return *GetLayers().windows; }
    PanelLayer& Panels() { return *GetLayers().panels; }

    /// What screens are put below, from the back to the front.
    struct Layers {
        Ref<PanelLayer> panels;
        Ref<WindowLayer> windows;
        Ref<SceneObject> topPanels; // panels above windows
        Ref<SceneObject> popups;
    };
    const Layers& GetLayers();

    void OnCreated() override;
    /// Closes the current window or popup, but never the last window.
    bool TakeBack() override;
    SceneObject* Frontmost() override;

private:
    SceneObject& LayerObject(std::string_view name);
    void RegisterWindow(const std::string& name, WindowScreen& window);
    void RegisterPanel(const std::string& name, PanelScreen& panel);

    Layers layers;
};

} // namespace engine
