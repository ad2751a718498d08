#pragma once
#include "engine/core/SceneObject.h"
#include "engine/input/InputEvent.h"
#include "engine/screens/BackKey.h"
#include "game/ui/panels/PanelM.h"

namespace game {

/// Holds panels as its direct children.
class UIPanel : public engine::Component {
public:
    REFLECT(UIPanel)

    bool HavePanelOpen() const;
    BasePanel* Open(const std::string& panelKey) { return PanelM::Open(panelKey, *this); }
    template <class T>
    T* Open() {
        return PanelM::Open<T>(*this);
    }

    /// The topmost first, closed ones included.
    std::vector<BasePanel*> Panels() const;
    /// Of those that are shown and not on their way out.
    BasePanel* TopmostPanel() const;
};

/// Where a scene's panels open. Those that lie in it from the start are opened or closed as its layout has them.
class RootUIContainer final : public UIPanel, public engine::IBackTaker {
public:
    std::string backKeyCode = "back"; // or another key by its name, which then closes its panels instead
    REFLECT_DERIVED(RootUIContainer, UIPanel, backKeyCode)

    void OnCreated() override;
    /// Closes the topmost panel, or leaves it to the panel if that is an `IBackClickHandler`.
    bool TakeBack() override;
    engine::SceneObject* Frontmost() override;

private:
    void OnKey(const engine::KeyEvent& event);
    bool CloseTopmost();
};

/// For toasts, notices and whatever else lies above everything and survives scene loads. While an `IBackClickHandler`
/// is shown here, the back key reaches nothing below; a toast doesn't keep it.
class TopContainer final : public UIPanel, public engine::IBackTaker {
public:
    REFLECT_DERIVED(TopContainer, UIPanel)

    void OnCreated() override;
    bool TakeBack() override;
    bool HoldsBack() const;
};

/// A part of a screen that shows one panel at a time.
class SheetUIContainer final : public UIPanel {
public:
    REFLECT_DERIVED(SheetUIContainer, UIPanel)

    engine::Ref<BasePanel> currentBasePanel;

    /// In place of the current sheet.
    template <class T>
    T* Open() {
        Reset();
        T* sheet = UIPanel::Open<T>();
        currentBasePanel = sheet;
        return sheet;
    }
    /// Above the current sheet, which stays.
    BasePanel* OpenByName(const std::string& panelKey) { return UIPanel::Open(panelKey); }
    /// The same for a button; see `OpenPanelButton`.
    void OpenClick(const std::string& panelKey) { OpenByName(panelKey); }
    void Reset();

    void OnCreated() override;
    void OnDisabled() override { Reset(); }
};

} // namespace game
