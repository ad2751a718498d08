/*
 * Works out from a material's numbers how a model's colours change: the first rule in the folder
 * that has any strength gives colour and share, while `_Alpha` fades the whole.
 */
#include "engine/models/Tinge.h"

#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/view/Material.h"

#include <algorithm>

namespace engine {

float TingeRule::StrengthIn(const Material& material) const {
    if (material.Number(flag) == 0) return 0;
    // A power of 0.2 with a `fullPower` of 0.5 gives 0.4, and anything beyond `fullPower` stays at
    // 1.
    return std::clamp(material.Number(power, fullPower) / fullPower, 0.0f, 1.0f);
}

const std::vector<Ref<TingeRule>>& TingeRule::All() {
    struct Loaded {
        std::vector<Ref<TingeRule>> rules = Assets::LoadFolder<TingeRule>("Tinges");
    };
    static const PerApp<Loaded> loaded;
    return loaded->rules;
}

Tinge Tinge::Of(const Material& material) {
    if (material.numbers.empty()) return {};
    Tinge tinge{.alpha = std::clamp(material.Number("_Alpha", 1), 0.0f, 1.0f)};
    for (const Ref<TingeRule>& rule : TingeRule::All()) {
        tinge.share = rule->share * rule->StrengthIn(material);
        if (tinge.share == 0) continue;
        tinge.color = material.ColorOf(rule->colorName, rule->color);
        break;
    }
    return tinge;
}

} // namespace engine
