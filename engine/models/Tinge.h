#pragma once
#include "engine/draw/ColorFields.h"
#include "engine/models/Model.h"

namespace engine {

struct Material;

/// What a flag of a material does to a model. Of several that are set, the first in the folder gives the colour.
///
///     "Tinges": {"Burning": {"flag": "_Burn_Active", "power": "_BurnPower", "fullPower": 0.5, "color": "#FF7A2E",
///                            "share": 0.5, "overlay": "Models/Pieces/Flames"}}
class TingeRule : public DataAsset {
public:
    std::string flag;
    std::string power; // a number of the material that fades it in
    float fullPower = 1;
    Color color;
    std::string colorName; // a colour of the material that replaces `color`
    float share = 0.5f;
    Ref<Model> overlay; // drawn over the figure, one unit to its height
    REFLECT(TingeRule, flag, power, fullPower, color, colorName, share, overlay)

    /// From 0 to 1.
    float StrengthIn(const Material& material) const;
    static const std::vector<Ref<TingeRule>>& All();
};

/// What happens to all colours of a model for a while, by its material: "_Alpha" fades it, and every `TingeRule`
/// counts.
struct Tinge {
    Color color;
    float share = 0;
    float alpha = 1;

    static Tinge Of(const Material& material);

    Color operator()(const Color& plain) const {
        return Mix(plain, {color.r, color.g, color.b, plain.a}, share).Faded(alpha);
    }
};

} // namespace engine
