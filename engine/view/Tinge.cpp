/*
 * Reads a figure's material values and sums them up as one colour, its share and an alpha, which
 * Tinge then applies to every plain colour.
 */
#include "engine/view/Tinge.h"

#include "engine/view/Material.h"

#include <algorithm>

namespace engine {
namespace {

constexpr float flashShare = 0.65f;
constexpr float elementShare = 0.5f;
constexpr float fullPower = 0.5f; // of burning and freezing, as the game raises them

// A switch that is on without a power counts as full. A power of 0.25 gives 0.25 / 0.5 = 0.5, and
// more than 0.5 stays at 1.
float Power(const Material& material, std::string_view isOn, std::string_view power) {
    if (material.Number(isOn) == 0) return 0;
    return std::clamp(material.Number(power, fullPower) / fullPower, 0.0f, 1.0f);
}

} // namespace

Tinge Tinge::Of(const Material& material) {
    Tinge tint;
    if (material.numbers.empty()) return tint;
    tint.alpha = std::clamp(material.Number("_Alpha", 1), 0.0f, 1.0f);
    tint.burning = Power(material, "_Burn_Active", "_BurnPower");
    tint.frozen = Power(material, "_Freeze_Active", "_SnowOpacity");
    // One colour wins: the flash before freezing, freezing before burning. The fields burning and
    // frozen keep their values even when another colour is shown.
    if (material.Number("_Fresnel_Active") != 0) {
        tint.color = material.ColorOf("_HighlightColor", Rgb(0xFFFFFF));
        tint.share = flashShare;
    } else if (tint.frozen > 0) {
        tint.color = Rgb(0x9FE6FF);
        tint.share = elementShare * tint.frozen;
    } else if (tint.burning > 0) {
        tint.color = Rgb(0xFF7A2E);
        tint.share = elementShare * tint.burning;
    }
    return tint;
}

} // namespace engine
