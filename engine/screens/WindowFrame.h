#pragma once
#include "engine/core/Task.h"
#include "engine/screens/BackKey.h"
#include "engine/screens/ScreenController.h"

#include <deque>
#include <vector>

namespace engine {

class Shade;

/// The windows and popups of one frame: which are open, in which order, and which wait. On the object that holds the
/// windows; popups lie in one above it.
class WindowLayer final : public Component {
public:
    REFLECT(WindowLayer)

    /// Opens a registered window and hides those below it, unless one of them or the window itself says otherwise. One
    /// that is open already gets the new record and comes to the front. Nothing happens for an unknown name.
    void Open(const std::string& name, std::shared_ptr<WindowProperties> properties = nullptr);
    /// Closes it wherever it lies. The next in the queue opens, or the window below comes back. Nothing happens when it
    /// is not open.
    void Close(const std::string& name);
    void Close(WindowScreen& window);
    void CloseCurrent();
    /// Also forgets those that wait.
    void CloseAll();

    /// The topmost open window or popup; none when nothing is open.
    WindowScreen* Current() const;
    bool IsOpen(const WindowScreen& window) const;
    int CountOpen() const { return static_cast<int>(history.size()); }
    WindowScreen* Find(const std::string& name) const;

    void OnEnabled() override;

private:
    friend class WindowFrame;
    friend class WindowScreen;
    struct Request {
        Ref<WindowScreen> window;
        std::shared_ptr<WindowProperties> properties;
    };

    void Register(const std::string& name, WindowScreen& window);
    void Forget(WindowScreen& window);
    void OpenNow(WindowScreen& window, std::shared_ptr<WindowProperties> properties);
    bool IsInFront(const WindowScreen& window) const;
    void Proceed();
    Task<> ProceedLater();
    void Settle();
    void Tidy();
    bool IsWanted(const WindowScreen& window) const;
    void PlaceShade();

    std::vector<Ref<WindowScreen>> windows;
    std::vector<Ref<WindowScreen>> history; // what is open, the topmost last
    std::deque<Request> queue;
    int changes = 0;         // of the history: callbacks may open and close windows while others are shown and hidden
    Ref<SceneObject> popups; // holds them
    Ref<Shade> shade;
};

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

private:
    SceneObject& LayerObject(std::string_view name);
    void RegisterWindow(const std::string& name, WindowScreen& window);
    void RegisterPanel(const std::string& name, PanelScreen& panel);

    Layers layers;
};

} // namespace engine
