/*
 * Turns a share of time into a share of change, either by a named ease or by a curve through
 * points. Eased answers the ends and the two plain eases itself; for the others it picks an "In"
 * function by the enum's order and mirrors it.
 */
#include "engine/tween/Ease.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace engine {
namespace {

constexpr float pi = std::numbers::pi_v<float>;

// Each family by its "In" form; the other two are mirrored from it.
float Sine(float t) {
    return 1 - std::cos(t * pi / 2);
}
float Quad(float t) {
    return t * t;
}
float Cubic(float t) {
    return t * t * t;
}
float Quart(float t) {
    return t * t * t * t;
}
float Quint(float t) {
    return t * t * t * t * t;
}
float Expo(float t) {
    return t <= 0 ? 0 : std::exp2(10 * (t - 1));
}
float Circ(float t) {
    // Rounding could push the difference just below zero, where the root is not a number.
    return 1 - std::sqrt(std::max(0.0f, 1 - t * t));
}

float Back(float t) {
    constexpr float swing = 1.70158f; // goes a tenth the wrong way
    return t * t * ((swing + 1) * t - swing);
}

float Elastic(float t) {
    constexpr float period = 0.3f;
    return -std::exp2(10 * (t - 1)) * std::sin((t - 1 - period / 4) * 2 * pi / period);
}

float Bounce(float t) {
    constexpr float hops[][3] = {{1 / 2.75f, 0, 0},
                                 {2 / 2.75f, 1.5f, 0.75f},
                                 {2.5f / 2.75f, 2.25f, 0.9375f},
                                 {1, 2.625f, 0.984375f}}; // end, middle (of 2.75) and depth of each hop
    // The hops are described from the landing backwards, so time is turned round here and the
    // height on return. For t = 0.5 the second hop applies: away is -0.045, the sum is 0.766 and
    // the result 0.234.
    float left = 1 - t;
    for (auto [end, middle, depth] : hops) {
        if (left > end) continue;
        float away = left - middle / 2.75f;
        return 1 - (7.5625f * away * away + depth);
    }
    return 0;
}

// Must keep the order of the enum, which has In, Out and InOut of each family side by side.
constexpr float (*families[])(float) = {Sine, Quad, Cubic, Quart, Quint, Expo, Circ, Back, Elastic, Bounce};

} // namespace

float Eased(Ease ease, float share) {
    if (share <= 0) return 0;
    if (share >= 1) return 1;
    if (ease == Ease::Linear) return share;
    if (ease == Ease::Smooth) return share * share * (3 - 2 * share);

    // InOutCubic is 8 places after InSine: 8 / 3 = 2 picks Cubic, and 8 % 3 = 2 the mirrored
    // halves.
    int place = static_cast<int>(ease) - static_cast<int>(Ease::InSine);
    auto* in = families[place / 3];
    switch (place % 3) {
    case 0: return in(share);
    case 1: return 1 - in(1 - share);
    default: return share < 0.5f ? in(2 * share) / 2 : 1 - in(2 - 2 * share) / 2;
    }
}

float Curve::At(float time) const {
    if (points.empty()) return 0;
    if (time <= points.front().time) return points.front().value;
    if (time >= points.back().time) return points.back().value;

    // The first point later than `time`. The returns above leave a point on either side, and as
    // `from` is not later than `time`, `length` is above zero even where points share a time.
    auto after = std::upper_bound(points.begin(), points.end(), time,
                                  [](float moment, const Point& point) { return moment < point.time; });
    const Point& from = after[-1];
    const Point& to = *after;
    float length = to.time - from.time;
    float t = (time - from.time) / length;
    float t2 = t * t;
    float t3 = t2 * t;
    // A cubic Hermite line. Slopes are per unit of time while t runs from 0 to 1, hence the factor
    // `length`. From value 0 to 10 with level slopes, t = 0.5 gives 5.
    return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * length * from.slopeOut +
           (3 * t2 - 2 * t3) * to.value + (t3 - t2) * length * to.slopeIn;
}

} // namespace engine
