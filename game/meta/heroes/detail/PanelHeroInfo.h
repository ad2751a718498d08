#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Image.h"
#include "game/meta/heroes/detail/StatLists.h"
#include "game/ui/panels/APanel.h"

#include <memory>

namespace game {

struct HeroDataModel;

/// The info tab of a hero's details: name, rarity, class, level and set bonuses. Its buttons lead to the stats.
class PanelHeroInfo final : public APanel {
public:
    engine::Ref<engine::Text> txtName, txtLevel, txtHeroDescription;
    engine::Ref<engine::Image> iconTitle, imgHolderTitle, imgHolderCornerTitle;
    engine::Ref<engine::SceneObject> starContainer, classContainer, attackTypeContainer;
    std::vector<engine::Ref<engine::SceneObject>> setContainers;
    std::vector<engine::Color> arrColorTitleBar, arrColorNftTitleBar; // of the two holders
    engine::Ref<engine::Button> btnHeroName, btnHeroStat;
    bool isGalleryInfo = false; // shows the hero of `SetCharacterData`, without equipment
    REFLECT_DERIVED(PanelHeroInfo, APanel, txtName, txtLevel, txtHeroDescription, iconTitle, imgHolderTitle,
                    imgHolderCornerTitle, starContainer, classContainer, attackTypeContainer, setContainers,
                    arrColorTitleBar, arrColorNftTitleBar, btnHeroName, btnHeroStat, isGalleryInfo)

    /// With the selected hero.
    void Open() override;
    engine::Task<> OpenWithParam(std::shared_ptr<HeroDataModel> hero);
    void SetCharacterData(const CharacterData* row) { character = row; }
    const Stat* GetStatByID(int id) const;

    void OnCreated() override;

private:
    void Init(const HeroDataModel& hero);
    void SetStats(const HeroDataModel& hero);

    const CharacterData* character = nullptr;
    std::vector<const EquipmentData*> equips; // of the last hero that was handed over
    std::vector<Stat> heroStats;
};

/// A hero's name, level, rarity and stats. Its buttons try the next step out: nothing is paid, and the server isn't
/// told.
class HeroDetailComponent final : public APanel {
public:
    engine::Ref<engine::Text> textHeroName, textHeroLevel, textRarity;
    engine::Ref<engine::Button> buttonHeroDetail, buttonLevelup, buttonUpgrade;
    engine::Ref<StatList> heroStatListView;
    std::string heroLevelFormat = "Level {0}/{1}"; // the level and its cap
    REFLECT_DERIVED(HeroDetailComponent, APanel, textHeroName, textHeroLevel, textRarity, buttonHeroDetail,
                    buttonLevelup, buttonUpgrade, heroStatListView, heroLevelFormat)

    engine::Event<>& onHeroDetailClick() const { return buttonHeroDetail->onClick; }

    /// Does nothing without one of the first two.
    void SetHeroData(const CharacterData* row, const CharacterStatsData* stats, std::vector<const EquipmentData*> worn);
    void UpgradeReload();

    void OnCreated() override;

private:
    std::shared_ptr<HeroDataModel> GetHero() const;
    std::shared_ptr<HeroDataModel> HeroToUpgrade() const;
    void SetBasicInfo(const HeroDataModel& hero);
    void SetStat(const HeroDataModel& hero);
    void LevelUpClick();
    void UpgradeClick();

    const CharacterData* currentCharacterData = nullptr;
    const CharacterStatsData* curChaStatData = nullptr;
    std::vector<const EquipmentData*> equips;
};

} // namespace game
