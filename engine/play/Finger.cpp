/*
 * Turns stick deflections into pointer events and feeds them to uiInput at once, without running a
 * frame. The finger remembers where it is, so that later moves and the lift follow on.
 */
#include "engine/play/Finger.h"

#include "engine/core/App.h"
#include "engine/core/Time.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/UiInput.h"

namespace engine {
namespace {

const PerApp<int> fingersMade;

void FeedFinger(int pointer, PointerEvent::Phase phase, glm::vec2 place) {
    uiInput->Feed(PointerEvent{.pointer = pointer, .phase = phase, .position = place, .time = Time::UnscaledNow()});
}

} // namespace

// Counting up gives fingers of one app different pointers: 2, 3 and so on.
Finger::Finger() : pointer(2 + (*fingersMade)++) {} // 1 taps and drags

void Finger::Deflect(const Joystick& stick, glm::vec2 deflection) {
    if (!isDown) PutDown(stick.FingerPlace({}));
    const glm::vec2 wanted = stick.FingerPlace(deflection);
    // Holding a stick still sends nothing.
    if (wanted != place) FeedFinger(pointer, PointerEvent::Phase::Move, place = wanted);
}

void Finger::PutDown(glm::vec2 where) {
    isDown = true;
    FeedFinger(pointer, PointerEvent::Phase::Down, place = where);
}

void Finger::Lift() {
    if (std::exchange(isDown, false)) FeedFinger(pointer, PointerEvent::Phase::Up, place);
}

} // namespace engine
