#pragma once
#include "engine/core/Event.h"
#include "engine/screens/Transition.h"

namespace engine {

/// An object that comes and goes, with transitions if it has any. It is switched off while it is hidden, and takes no
/// taps on its way out. Base of windows, panels, popups and views.
class AnimatedContainer : public Component {
public:
    Ref<Transition> animIn;
    Ref<Transition> animOut;
    REFLECT(AnimatedContainer, animIn, animOut)

    Event<> inTransitionFinished;
    Event<> outTransitionFinished; // it is switched off by then

    /// Either may be called at any time, also during the other's transition or from its callbacks. Nothing happens when
    /// it is shown or hidden already.
    void Show() { Pass(true, false); }
    void Hide() { Pass(false, false); }
    void InstantShow() { Pass(true, true); }
    void InstantHide() { Pass(false, true); }

    /// From the beginning of its way in to the beginning of its way out.
    bool IsVisible() const { return state == State::Coming || state == State::Shown; }
    bool IsMoving() const { return state == State::Coming || state == State::Going; }

    /// One way in or out.
    struct Passage {
        bool isIn = false;
        bool isInstant = false;
        int number = 0;
    };
    /// Plays the transition of a passage. Override it to wait for something first and call this one then: a passage
    /// that is out of date by that time is not played.
    virtual void PlayTransition(Passage passage);

protected:
    /// Switched on, and about to come in.
    virtual void OnShowing() {}
    /// About to go out.
    virtual void OnHiding() {}
    /// Out of sight and switched off.
    virtual void OnHidden() {}
    /// Hides it as if it had never been shown: nobody is told.
    void BeginHidden();

private:
    enum class State : std::uint8_t { Unknown, Hidden, Coming, Shown, Going };
    void Pass(bool isIn, bool isInstant);
    void Finish(const Passage& passage);
    void ShowShield(bool isOn);

    State state = State::Unknown;
    int turn = 0; // grows with each passage, so that late callbacks are known
    Ref<SceneObject> shield;
};

} // namespace engine
