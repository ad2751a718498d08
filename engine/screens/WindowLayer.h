#pragma once
#include "engine/core/Task.h"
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
    void OnDisabled() override;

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
    void RankScreens();
    void PlaceShade();

    std::vector<Ref<WindowScreen>> windows;
    std::vector<Ref<WindowScreen>> history; // what is open, the topmost last
    std::deque<Request> queue;
    int changes = 0;         // of the history: callbacks may open and close windows while others are shown and hidden
    Ref<SceneObject> popups; // holds them
    Ref<Shade> shade;
};

} // namespace engine
