#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>
#include <vector>

namespace engine {

/// How a change is spread over its time. "In" begins slowly, "Out" ends slowly.
enum class Ease : std::uint8_t {
    Linear,
    Smooth,
    InSine,
    OutSine,
    InOutSine,
    InQuad,
    OutQuad,
    InOutQuad,
    InCubic,
    OutCubic,
    InOutCubic,
    InQuart,
    OutQuart,
    InOutQuart,
    InQuint,
    OutQuint,
    InOutQuint,
    InExpo,
    OutExpo,
    InOutExpo,
    InCirc,
    OutCirc,
    InOutCirc,
    InBack, // first a little the wrong way
    OutBack,
    InOutBack,
    InElastic,
    OutElastic,
    InOutElastic,
    InBounce,
    OutBounce,
    InOutBounce,
};
REFLECT_NAMED_ENUM(Ease, Linear, Smooth, InSine, OutSine, InOutSine, InQuad, OutQuad, InOutQuad, InCubic, OutCubic,
                   InOutCubic, InQuart, OutQuart, InOutQuart, InQuint, OutQuint, InOutQuint, InExpo, OutExpo, InOutExpo,
                   InCirc, OutCirc, InOutCirc, InBack, OutBack, InOutBack, InElastic, OutElastic, InOutElastic,
                   InBounce, OutBounce, InOutBounce)

/// The share of the change that is done after this share of the time. 0 gives 0 and 1 gives 1; between them some go a
/// little beyond.
float Eased(Ease ease, float share);

/// A drawn line through points, for changes that no `Ease` describes. Goes on level before its first point and after
/// its last.
struct Curve {
    struct Point {
        float time = 0;
        float value = 0;
        float slopeIn = 0; // value per time with which the line arrives
        float slopeOut = 0;
        REFLECT(Point, time, value, slopeIn, slopeOut)
    };
    std::vector<Point> points; // by time
    REFLECT(Curve, points)

    float At(float time) const;
    float operator()(float time) const { return At(time); }
};

} // namespace engine
