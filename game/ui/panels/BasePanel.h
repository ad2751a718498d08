#pragma once
#include "engine/core/Task.h"
#include "engine/screens/AnimatedContainer.h"

namespace game {

/// Handles the back key itself, in place of being closed.
struct IBackClickHandler {
    virtual ~IBackClickHandler() = default;
    virtual void BackClick() = 0;
};

/// Base of everything that `PanelM` opens. One object is opened again and again. `animIn` and `animOut` say how it
/// comes and goes.
class BasePanel : public engine::AnimatedContainer {
public:
    bool destroyOnTurnOff = false; // and made anew for the next opening
    bool hideBackPanel = false;    // nothing below it in its container is seen meanwhile
    REFLECT_DERIVED(BasePanel, AnimatedContainer, destroyOnTurnOff, hideBackPanel)

    /// Set it before `TurnOff` to leave hidden what `hideBackPanel` hid, as when another panel takes its place.
    bool skipActiveBackPanel = false;
    engine::Event<> OnDestroyEvent;

    BasePanel();

    /// Once, when the object is created, and once when it is destroyed.
    virtual void AddListener() {}
    virtual void RemoveListener() {}
    /// Either may be called while the other is still on its way.
    virtual void TurnOn() { Show(); }
    virtual void TurnOff() { Hide(); }
    /// Ends when it is out of sight, or was opened again on its way out.
    engine::Task<> TurnOffWaitAnim();
    /// It has come in. The base tells analytics that the player saw it.
    virtual void AfterTurnOn();

    /// What it was opened by: the name of its object.
    const std::string& Key() const { return Name(); }

    void OnCreated() override { AddListener(); }
    void OnDestroyed() override;

protected:
    void OnHiding() override;
    void OnHidden() override;

private:
    void TurnOnDone();
    void SetActiveBackPanel(bool isShow);
};

} // namespace game
