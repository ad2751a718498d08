#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiGroup.h"

#include <string>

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

/// A band that unfolds over the battle and names the boss who has just appeared. When it goes, what it told about the
/// boss moves up below the health bar and stays there until it can be read.
class BossArrival final : public engine::Component {
public:
    engine::Ref<engine::UiGroup> band;
    engine::Ref<engine::Text> txtName; // on the band
    engine::Ref<engine::Text> txtNote;
    glm::vec2 noteOnBand{0}, noteAtTop{0}; // where `txtNote` is, from its anchors
    REFLECT(BossArrival, band, txtName, txtNote, noteOnBand, noteAtTop)

    void Announce(const std::string& name, const std::string& note);

    void OnDisabled() override;
};

} // namespace game
