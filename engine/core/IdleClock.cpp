/*
 * Derives a pausable time from the app's clock by subtracting the seconds missed at rest. `Rest`
 * notes when a rest begins, readings then slow to a stop, and `Wake` turns the gap into the new
 * offset.
 */
#include "engine/core/IdleClock.h"

#include "engine/core/Time.h"

#include <algorithm>
#include <cmath>

namespace engine {
namespace {

constexpr double brakingTime = 1.2; // seconds until `Now` stands still

} // namespace

// For a rest begun at 10 with nothing missed, a reading at 15 gives 10 + 1.2 - 0.6 = 10.6.
double IdleClock::Stop::At(double now, bool isResting) const {
    if (!isResting) return now - missed;
    double braked = std::min(now - begin, brakingTime);
    return begin - missed + braked - braked * braked / (2 * brakingTime);
}

void IdleClock::Rest() {
    if (isResting) return;
    scaled.begin = Time::Now();
    unscaled.begin = Time::UnscaledNow();
    isResting = true;
}

// Both offsets must be taken before `isResting` changes, because `Now` still has to give the
// resting time.
void IdleClock::Wake() {
    if (!isResting) return;
    scaled.missed = Time::Now() - Now();
    unscaled.missed = Time::UnscaledNow() - UnscaledNow();
    isResting = false;
}

double IdleClock::Now() const {
    return scaled.At(Time::Now(), isResting);
}

double IdleClock::UnscaledNow() const {
    return unscaled.At(Time::UnscaledNow(), isResting);
}

float IdleClock::Advance(float moment, float seconds, float length) const {
    if (isResting && moment <= 0) return 0;
    moment = std::max(moment + seconds, 0.0f);
    if (moment < length) return moment;
    return isResting ? 0 : std::fmod(moment, length);
}

} // namespace engine
