#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

namespace game {

/// The health of a floor's bosses, at the top of the HUD.
class BossHpBar final : public engine::Component {
public:
    engine::Ref<engine::Image> filler, virtualHpfiller;
    engine::Ref<engine::Image> trail; // behind the filler: what was just lost stays lit, then drains
    engine::Ref<engine::Text> textValue, textName;
    float trailSpeed = 0.35f; // of the whole bar, per second
    REFLECT(BossHpBar, filler, virtualHpfiller, trail, textValue, textName, trailSpeed)

    /// The shield is measured against `maxHealth`, too.
    void SetPercent(float health, float shield, float maxHealth);

    void OnFrame() override;
};

} // namespace game
