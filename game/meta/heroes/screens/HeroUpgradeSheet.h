#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Button.h"
#include "game/meta/heroes/widgets/CostStrips.h"
#include "game/meta/heroes/widgets/StatLines.h"
#include "game/ui/panels/APanel.h"
#include "game/ui/panels/BasePanel.h"

namespace game {

/// Compares a hero with what its next level or rarity makes of it, and takes that step.
class HeroUpgradeSteps final : public engine::Component {
public:
    engine::Ref<HeroUpgradeStatItem> levelItem;
    std::vector<engine::Ref<HeroUpgradeStatItem>> heroUpgradeStatItems;
    engine::Ref<PartItemConsumeHero> partItemUpgrade;
    engine::Ref<engine::Button> btnLevelUp;
    engine::Ref<engine::Button> btnUpgrade; // ranks up
    REFLECT(HeroUpgradeSteps, levelItem, heroUpgradeStatItems, partItemUpgrade, btnLevelUp, btnUpgrade)

    void Show(std::shared_ptr<HeroInfoViewModel> shown);

    void OnCreated() override;

private:
    void Refresh();
    engine::Task<> TakeStep();

    std::shared_ptr<HeroInfoViewModel> hero;
};

/// The upgrade tab of the hero window.
class HeroUpgradeSheet final : public BasePanel {
public:
    engine::Ref<HeroUpgradeSteps> steps;
    REFLECT_DERIVED(HeroUpgradeSheet, BasePanel, steps)

    void Setup(std::shared_ptr<HeroInfoViewModel> hero) { steps->Show(std::move(hero)); }
};

/// The same for the selected hero, as a part of any screen.
class PanelHeroUpgrade final : public APanel {
public:
    engine::Ref<HeroUpgradeSteps> steps;
    REFLECT_DERIVED(PanelHeroUpgrade, APanel, steps)

    void Open() override;
};

} // namespace game
