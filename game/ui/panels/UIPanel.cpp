/*
 * Implements the containers that panels lie in and the way a back press finds its panel. The order
 * of the children is the stacking order: the last child is the topmost, so `Panels` walks them
 * backwards and everything else here relies on that. The scene's container gives a press to its
 * topmost panel, the top container takes it whenever `HoldsBack` is true, and the sheet container
 * remembers one current panel.
 */
#include "game/ui/panels/UIPanel.h"

#include "engine/ui/UiInput.h"

using namespace engine;

namespace game {

bool UIPanel::HavePanelOpen() const {
    const auto& children = GetObject().Children();
    return std::any_of(children.begin(), children.end(), [](const SceneObject* child) { return child->IsActive(); });
}

std::vector<BasePanel*> UIPanel::Panels() const {
    std::vector<BasePanel*> panels;
    const auto& children = GetObject().Children();
    for (auto child = children.rbegin(); child != children.rend(); child++) {
        if (auto* panel = (*child)->GetComponent<BasePanel>()) panels.push_back(panel);
    }
    return panels;
}

BasePanel* UIPanel::TopmostPanel() const {
    for (BasePanel* panel : Panels()) {
        // A panel that `PanelM` has as closed can still be active while it goes out; it must not
        // take another press.
        if (panel->GetObject().IsActiveSelf() && !PanelM::IsClosed(*panel)) return panel;
    }
    return nullptr;
}

void RootUIContainer::OnCreated() {
    BackKey::Listen();
    uiInput->onKey.Add(this, &RootUIContainer::OnKey);
    std::vector<BasePanel*> panels = Panels();
    // Walking `Panels()` in reverse goes from the bottom up, so the topmost panel is turned on
    // last.
    for (auto panel = panels.rbegin(); panel != panels.rend(); panel++) {
        if ((*panel)->GetObject().IsActiveSelf()) {
            (*panel)->TurnOn();
        } else {
            (*panel)->TurnOff();
        }
    }
}

bool RootUIContainer::TakeBack() {
    return KeyByName(backKeyCode) == Key::Back && CloseTopmost();
}

/// Never hears of the back key itself, whose way leads through `TakeBack`.
void RootUIContainer::OnKey(const KeyEvent& event) {
    if (!event.isDown || event.isRepeat || event.key != KeyByName(backKeyCode)) return;
    const auto* top = PanelM::GetContainer<TopContainer>();
    // This path doesn't pass through the top container's `TakeBack`, so it is asked here.
    // Otherwise the key would close panels underneath a cover such as `SceneTransition`.
    if (!top || !top->HoldsBack()) CloseTopmost();
}

bool RootUIContainer::CloseTopmost() {
    BasePanel* panel = TopmostPanel();
    if (!panel) return false;
    if (auto* handler = dynamic_cast<IBackClickHandler*>(panel)) {
        handler->BackClick();
    } else {
        panel->TurnOff();
    }
    return true; // also when the panel stays: the windows below must not close behind it
}

SceneObject* RootUIContainer::Frontmost() {
    BasePanel* panel = TopmostPanel();
    return panel ? &panel->GetObject() : nullptr;
}

void TopContainer::OnCreated() {
    GetObject().KeepAcrossScenes();
    BackKey::Listen();
}

bool TopContainer::HoldsBack() const {
    return std::ranges::any_of(Panels(), [](const BasePanel* panel) {
        return panel->IsActive() && dynamic_cast<const IBackClickHandler*>(panel);
    });
}

bool TopContainer::TakeBack() {
    if (!HoldsBack()) return false;
    for (BasePanel* panel : Panels()) {
        auto* handler = dynamic_cast<IBackClickHandler*>(panel);
        // Toasts and panels already closed are passed over, and only the topmost handler left gets
        // the press.
        if (!handler || !panel->IsActive() || PanelM::IsClosed(*panel)) continue;
        handler->BackClick();
        break;
    }
    return true; // also while the panel is on its way out
}

void SheetUIContainer::OnCreated() {
    for (BasePanel* panel : Panels()) {
        // The topmost active panel becomes the current sheet and all others are turned off. With
        // children A (active), B (active) and C (inactive), the loop turns C off, keeps B and
        // turns A off.
        if (!currentBasePanel && panel->GetObject().IsActiveSelf()) {
            currentBasePanel = panel;
        } else {
            panel->TurnOff();
        }
    }
}

void SheetUIContainer::Reset() {
    if (currentBasePanel) currentBasePanel->TurnOff();
    currentBasePanel = nullptr;
}

} // namespace game
