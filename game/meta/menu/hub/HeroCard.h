#pragma once
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"

#include <vector>

namespace game {

class HeroInfoViewModel;

/// The lobby's picture of the selected hero, with rarity, level and power.
class HeroCard final : public engine::Component {
public:
    engine::Ref<CharVisualComponent> charVisual;
    engine::Ref<engine::Text> txtName;
    engine::Ref<engine::Image> imgRarity;
    engine::Ref<engine::Text> txtRarity;
    engine::Ref<engine::Text> txtPower;
    std::vector<engine::Ref<engine::Image>> stars; // lit as far as the rarity goes
    REFLECT(HeroCard, charVisual, txtName, imgRarity, txtRarity, txtPower, stars)

    /// Ends when the hero stands there.
    engine::Task<> Show(std::shared_ptr<HeroInfoViewModel> hero);
    void ShowNumbers(const HeroInfoViewModel& hero);
};

} // namespace game
