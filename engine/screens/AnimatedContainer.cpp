/*
 * Moves an object between hidden and shown, through a transition or at once. Pass starts each
 * passage with a new number, PlayTransition runs its animation and Finish settles the state and
 * tells the listeners. Any callback may turn the object round again, so each later step first
 * compares its passage's number with the current turn and gives up when it is out of date.
 */
#include "engine/screens/AnimatedContainer.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/Layout.h"
#include "engine/ui/UiRect.h"

namespace engine {
namespace {

/// Takes all taps on a screen that is on its way out, so that a quick second one neither buys twice nor hits what lies
/// behind.
class InputShield final : public Visual {
public:
    bool HearsPointers() const override { return true; }
};

} // namespace

void AnimatedContainer::Pass(bool isIn, bool isInstant) {
    if (state == (isIn ? State::Shown : State::Hidden)) return;
    // A second call in the same direction is ignored, unless it is instant. InstantShow during
    // Show takes number 2 and finishes at once, and the late callback of number 1 then does
    // nothing. The hooks don't run a second time for it.
    bool isOnItsWay = state == (isIn ? State::Coming : State::Going);
    if (isOnItsWay && !isInstant) return;

    Passage passage{.isIn = isIn, .isInstant = isInstant, .number = ++turn};
    state = isIn ? State::Coming : State::Going;
    // Both are reset, since the opposite one may have been stopped half way.
    if (animIn) animIn->Reset(GetObject());
    if (animOut) animOut->Reset(GetObject());
    if (isIn) {
        ShowShield(false);
        GetObject().SetActive(true);
    }
    // Each step may turn it round again, and none that fails may leave it on its way for ever.
    if (isIn && !isOnItsWay && passage.number == turn) Call("OnShowing", [this](auto&) { OnShowing(); });
    if (!isIn && !isOnItsWay) Call("OnHiding", [this](auto&) { OnHiding(); });
    if (passage.number == turn) PlayTransition(passage);
    if (passage.number == turn && state == State::Going) ShowShield(true);
}

void AnimatedContainer::PlayTransition(Passage passage) {
    // An override may call this much later, when the passage has long been replaced or finished.
    if (passage.number != turn || !IsMoving()) return;
    Transition* transition = passage.isIn ? animIn.Get() : animOut.Get();
    if (!transition || passage.isInstant) return Finish(passage);
    // The object may be gone when the transition ends, so the callback holds a Ref and checks it.
    transition->Animate(GetObject(), [self = Ref<AnimatedContainer>(this), passage] {
        if (self) self->Finish(passage);
    });
}

void AnimatedContainer::Finish(const Passage& passage) {
    if (passage.number != turn || !IsMoving()) return;
    if (passage.isIn) {
        state = State::Shown;
        return Call("inTransitionFinished", [this](auto&) { inTransitionFinished.Post(); });
    }
    // The state is settled before anybody is told, so a listener can call Show from its callback.
    state = State::Hidden;
    ShowShield(false);
    GetObject().SetActive(false);
    if (animOut) animOut->Reset(GetObject());
    if (passage.number == turn) Call("OnHidden", [this](auto&) { OnHidden(); });
    if (passage.number == turn) Call("outTransitionFinished", [this](auto&) { outTransitionFinished.Post(); });
}

void AnimatedContainer::BeginHidden() {
    state = State::Hidden;
    GetObject().SetActive(false);
}

void AnimatedContainer::ShowShield(bool isOn) {
    if (!shield) {
        // Made only when first needed, and not for an object without a rect.
        if (!isOn || !GetObject().rect) return;
        UiRect& rect = UiRect::Create("Shield", GetObject());
        rect.Fill();
        // Else a layout on the container would give the shield a place among the content.
        rect.GetObject().AddComponent<LayoutElement>().ignoresLayout = true;
        rect.GetObject().AddComponent<InputShield>();
        shield = &rect.GetObject();
    }
    shield->SetActive(isOn);
    shield->SetSiblingIndex(-1);
}

} // namespace engine
