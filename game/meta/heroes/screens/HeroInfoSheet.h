#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/ui/panels/BasePanel.h"

#include <optional>

namespace game {

/// One stat of a hero, with what is added to it.
class ItemUIStatRow final : public engine::Component {
public:
    engine::Ref<engine::Image> imgHolder;
    engine::Ref<engine::Text> txtTitle, textStatValue, txtBonusStatValue;
    engine::Ref<engine::Button> btnStatDesc; // optional
    int idStat = 0;
    REFLECT(ItemUIStatRow, imgHolder, txtTitle, textStatValue, txtBonusStatValue, btnStatDesc, idStat)

    void SetData(int position, const CharacterData& hero, const Stat& stat);
    /// Marks the stat as raised by a blockchain hero's own bonus.
    void UpdateNftBonusStatRow(bool isSmallRow);
    void ClearRow();

    void OnCreated() override;

private:
    void OnClickSeeDetail();

    const CharacterData* character = nullptr;
    const StatDefinition* definition = nullptr;
};

/// Explains one stat, or who a hero is.
class HeroStatDetailPanel final : public BasePanel, public IBackClickHandler {
public:
    engine::Ref<engine::Text> txtTitle, txtDes;
    engine::Ref<engine::Image> holderHeader, imgIconStat;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(HeroStatDetailPanel, BasePanel, txtTitle, txtDes, holderHeader, imgIconStat, btnClose)

    /// Does nothing without a hero.
    static void OpenHeroInfo(const CharacterData* hero);
    void SetupHeroInfo(const CharacterData& hero);
    void SetupStat(const CharacterData& hero, const StatDefinition& stat);

    void AddListener() override {
        btnClose->onClick.Add(this, [this] { TurnOff(); });
    }
    void BackClick() override { TurnOff(); }

private:
    void LoadData(const CharacterData& hero);
};

/// All stats of a hero.
class HeroStatOverviewPanel final : public BasePanel, public IBackClickHandler {
public:
    std::vector<engine::Ref<ItemUIStatRow>> heroStatItems;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(HeroStatOverviewPanel, BasePanel, heroStatItems, btnClose)

    void Setup(const CharacterData& hero, const std::vector<Stat>& stats, const HeroDataModel* record);

    void AddListener() override {
        btnClose->onClick.Add(this, [this] { TurnOff(); });
    }
    void BackClick() override { TurnOff(); }
};

/// Who a hero is: name, rarity, class, set bonuses and stats. Every set-up replaces all that the last one left.
class HeroInfoSheet final : public BasePanel {
public:
    engine::Ref<engine::Text> txtName, txtMaxLevel, txtLevel, txtHeroDescription;
    engine::Ref<engine::Image> iconTitle, imgHolderTitle, imgHolderCornerTitle;
    engine::Ref<engine::Image> imgIconNftRarity; // its parent is the medal's frame
    engine::Ref<engine::SceneObject> starContainer, classContainer, attackTypeContainer;
    std::vector<engine::Ref<engine::SceneObject>> setContainers;
    std::vector<engine::Color> arrColorNftTitleBar, arrColorTitleBar; // of the two holders
    std::vector<engine::Ref<ItemUIStatRow>> heroStatItems;
    engine::Ref<engine::Button> btnHeroName, btnHeroStat;
    REFLECT_DERIVED(HeroInfoSheet, BasePanel, txtName, txtMaxLevel, txtLevel, txtHeroDescription, iconTitle,
                    imgHolderTitle, imgHolderCornerTitle, imgIconNftRarity, starContainer, classContainer,
                    attackTypeContainer, setContainers, arrColorNftTitleBar, arrColorTitleBar, heroStatItems,
                    btnHeroName, btnHeroStat)

    /// Follows the hero's changes until it is turned off.
    void Setup(std::shared_ptr<HeroInfoViewModel> shown);
    /// A hero that the player doesn't own.
    void SetupShowGallery(const CharacterData& row);
    /// A blockchain hero without its equipment.
    void SetupShowGalleryNft(std::shared_ptr<HeroInfoViewModel> shown);

    void AddListener() override;
    void TurnOff() override;

private:
    void ForgetHero();
    void OnHeroChanged(ViewModel<>&, std::string_view property);
    void Refresh();
    void ShowCharacter(int rarity, int level, std::optional<int> token);
    void ShowTitleBar(const RarityData* rarity);
    void ShowStats(std::vector<Stat> shown);
    const HeroDataModel* Record() const { return hero ? hero->HeroData.get() : nullptr; }

    std::shared_ptr<HeroInfoViewModel> hero; // none in the gallery
    const CharacterData* character = nullptr;
    std::vector<Stat> stats;
};

} // namespace game
