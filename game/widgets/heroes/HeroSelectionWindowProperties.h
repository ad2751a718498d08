/*
 * Carries what the hero selection window is opened with: its header bar settings, a starting tab
 * and a hero.
 */
#pragma once
#include "game/ui/windows/BaseMenuWindowProperties.h"

#include <memory>
#include <optional>

namespace game {

class HeroInfoViewModel;

struct HeroSelectionWindowProperties : BaseMenuWindowProperties {
    HeroSelectionWindowProperties() {
        HeaderBarWindowName = "Hero Selection";
        // `HeaderBarComponent::ShowAs` turns off the block around the back button for this, so the
        // button stays out of sight although it is asked for below.
        HideBackButton = true;
        ShouldHeaderBarShowWindowName = true;
        ShouldHeaderBarShowButtonBack = true;
        ShouldHeaderBarShowCurrencyButtons = true;
    }

    enum Tab { infoTab, inventoryTab, upgradeTab, skillsTab };
    std::optional<int> initTab;
    std::shared_ptr<HeroInfoViewModel> vmHeroInfo; // none: the selected hero
};

} // namespace game
