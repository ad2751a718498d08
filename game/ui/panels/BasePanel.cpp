#include "game/ui/panels/BasePanel.h"

#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "game/ui/ScreenViews.h"
#include "game/ui/panels/PanelM.h"

using namespace engine;

namespace game {
namespace {

/// Owned by nobody: the panel may end with its way out.
Task<> WaitUntilOut(Ref<BasePanel> panel) {
    auto isOut = [panel] { return !panel || !panel->IsMoving(); };
    if (!isOut()) co_await Until(isOut);
}

} // namespace

BasePanel::BasePanel() {
    inTransitionFinished.Add(this, &BasePanel::TurnOnDone);
}

void BasePanel::OnDestroyed() {
    PanelM::Forget(*this);
    RemoveListener();
    OnDestroyEvent.Post();
}

Task<> BasePanel::TurnOffWaitAnim() {
    TurnOff();
    return WaitUntilOut(this);
}

void BasePanel::TurnOnDone() {
    if (hideBackPanel) SetActiveBackPanel(false);
    AfterTurnOn();
}

void BasePanel::AfterTurnOn() {
    ScreenViews->Post({.eventName = "BasePanel", .screenName = Key()});
}

void BasePanel::OnHiding() {
    // Known as closed from here on: it may be opened again on its way out.
    if (!PanelM::Keep(*this)) destroyOnTurnOff = true;
    if (!std::exchange(skipActiveBackPanel, false) && hideBackPanel) SetActiveBackPanel(true);
}

void BasePanel::OnHidden() {
    if (!destroyOnTurnOff) return;
    PanelM::Forget(*this);
    Destroy(&GetObject());
}

/// Down to the next panel that hides what is below it.
void BasePanel::SetActiveBackPanel(bool isShow) {
    SceneObject* container = GetObject().Parent();
    if (!container) return;
    for (int i = GetObject().SiblingIndex() - 1; i >= 0; --i) {
        SceneObject& below = *container->Children()[i];
        auto* panel = below.GetComponent<BasePanel>();
        if (!panel || PanelM::IsClosed(*panel)) continue;
        below.SetActive(isShow);
        if (panel->hideBackPanel) return;
    }
}

} // namespace game
