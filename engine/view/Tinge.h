#pragma once
#include "engine/draw/Color.h"

namespace engine {

struct Material;

/// What happens to all colours of a figure for a while: it flashes, burns, freezes, fades.
///
/// Material values: "_Fresnel_Active" lights it up in "_HighlightColor"; "_Burn_Active" with "_BurnPower" and
/// "_Freeze_Active" with "_SnowOpacity" colour it; "_Alpha" fades it.
struct Tinge {
    Color color;
    float share = 0;
    float alpha = 1;
    float burning = 0; // 0 to 1
    float frozen = 0;

    static Tinge Of(const Material& material);

    Color operator()(const Color& plain) const {
        Color mixed = Mix(plain, {color.r, color.g, color.b, plain.a}, share);
        return mixed.Faded(alpha);
    }
    Paint operator()(const Paint& plain) const {
        Paint paint = plain;
        paint.top = (*this)(plain.top);
        paint.bottom = (*this)(plain.bottom);
        return paint;
    }
};

} // namespace engine
