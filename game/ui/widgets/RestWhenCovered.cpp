/*
 * Compares each frame whether the window is covered with whether it rests, and acts when the two
 * differ. Rest stops what moves below the object and stores a closure for each thing that undoes
 * the stop; Wake runs these closures.
 */
#include "game/ui/widgets/RestWhenCovered.h"

#include "engine/animation/Animator.h"
#include "engine/core/IdleClock.h"
#include "engine/models/Figure.h"
#include "engine/screens/Popup.h"
#include "engine/screens/ScreenController.h"
#include "engine/screens/WindowLayer.h"
#include "engine/ui/Glow.h"
#include "game/ui/widgets/PulseEffect.h"

#include <cmath>

using namespace engine;

namespace game {
namespace {

/// Rays take their angle from the clock, so a new speed alone would make them jump.
void ChangeSpeedInPlace(Rays& rays, float speed) {
    // Must run before the speed is overwritten. At 100 seconds, going from 30 to 0 adds fmod(3000,
    // 360) = 120 degrees, which makes up for the turn that the clock no longer gives.
    rays.degrees += static_cast<float>(std::fmod((rays.speed - speed) * idleClock->UnscaledNow(), 360));
    rays.speed = speed;
}

} // namespace

void RestWhenCovered::OnFrame() {
    if (IsCovered() != isResting) isResting ? Wake() : Rest();
}

bool RestWhenCovered::IsCovered() const {
    if (!IsActive() || (ownCover && ownCover->IsActive()) || Popup::IsAnyAbove(GetObject())) return true;
    const auto* layer = GetInParents<WindowLayer>();
    const WindowScreen* top = layer ? layer->Current() : nullptr;
    // Objects are compared because this component sits beside the window. Without a layer or an
    // open window, nothing covers it here.
    return top && &top->GetObject() != &GetObject();
}

void RestWhenCovered::Rest() {
    isResting = true;
    for (Ref<Animator> animator : GetAllInChildren<Animator>()) {
        wakers.push_back([animator, speed = std::exchange(animator->speed, 0.f)] {
            if (animator) animator->speed = speed;
        });
    }
    for (Ref<Figure> figure : GetAllInChildren<Figure>()) {
        figure->SetStill(true);
        wakers.push_back([figure] {
            if (figure) figure->SetStill(false);
        });
    }
    for (Ref<Rays> rays : GetAllInChildren<Rays>()) {
        wakers.push_back([rays, speed = rays->speed] {
            if (rays) ChangeSpeedInPlace(*rays, speed);
        });
        // Comes after the closure has captured the old speed.
        ChangeSpeedInPlace(*rays, 0);
    }
    for (Ref<PulseEffect> pulse : GetAllInChildren<PulseEffect>()) {
        // A pulse that was already off gets no closure, or waking would switch it on.
        if (!pulse->IsEnabled()) continue;
        pulse->SetEnabled(false);
        wakers.push_back([pulse] {
            if (pulse) pulse->SetEnabled(true);
        });
    }
}

void RestWhenCovered::Wake() {
    isResting = false;
    // The list is emptied before the closures run, so another Wake, such as from OnDisabled,
    // repeats nothing.
    for (const auto& wake : std::exchange(wakers, {})) wake();
}

} // namespace game
