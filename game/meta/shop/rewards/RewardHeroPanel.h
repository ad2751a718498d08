#pragma once
#include "engine/core/Cancel.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiGroup.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"
#include "game/ui/panels/UIPanel.h"

#include <functional>
#include <memory>
#include <vector>

namespace game {

class HeroInfoSheet;
class HeroInfoViewModel;
struct HeroDataModel;
struct NftRarityConfig;

using RevealedHeroes = std::vector<std::shared_ptr<HeroInfoViewModel>>;

/// A blockchain hero's passive skill.
class ComponentPassiveBonus final : public engine::Component {
public:
    engine::Ref<engine::Text> txtPassiveName, txtDes;
    engine::Ref<engine::Image> imgIconSkill;
    REFLECT(ComponentPassiveBonus, txtPassiveName, txtDes, imgIconSkill)

    /// Hides itself for a hero without one.
    void LoadData(const HeroInfoViewModel& hero);
};

/// Presents new blockchain heroes one at a time, on the pedestal of their rarity. When it closes, the server is told
/// that the player has seen them all.
class RewardHeroPanel final : public BasePanel, public IBackClickHandler {
public:
    engine::Ref<engine::SceneObject> effFlareNormal, effFlareSSR;
    engine::Ref<engine::UiGroup> canvasEffect; // holds the flares
    engine::Ref<engine::UiGroup> rawImgChar;   // holds the hero
    engine::Ref<engine::Image> imgNftRarity, imgBg, imgPedal, imgHolderTop, imgHolderBottom;
    engine::Ref<engine::Text> txtBtnNext;
    engine::Ref<engine::Button> btnNext, btnSkipAll;
    engine::Ref<CharVisualComponent> charVisual;
    engine::Ref<ComponentPassiveBonus> passiveBonusComponent;
    engine::Ref<SheetUIContainer> sheetContainer;
    REFLECT_DERIVED(RewardHeroPanel, BasePanel, effFlareNormal, effFlareSSR, canvasEffect, rawImgChar, imgNftRarity,
                    imgBg, imgPedal, imgHolderTop, imgHolderBottom, txtBtnNext, btnNext, btnSkipAll, charVisual,
                    passiveBonusComponent, sheetContainer)

    /// Opens it for the player's blockchain heroes that have not been presented yet, if there are any.
    static void RevealNewHeroes();

    void Setup(const std::vector<std::shared_ptr<HeroDataModel>>& heroes);

    void AddListener() override;
    void TurnOff() override;
    void BackClick() override { OnClickSkipAll(); }

private:
    engine::Task<> LoadData(engine::CancelToken cancel);
    engine::Task<> LoadNext(engine::CancelToken cancel);
    void ShowStage(const NftRarityConfig& look);
    void HideHero();
    void PlayReveal();
    void TriggerAppearanceCharacter();
    void TriggerShowBlur();
    void TriggerShowButton();
    void OnClickNext();
    void OnClickSkipAll();
    bool IsLastHero() const { return _currIndex + 1 >= _listHeroInfoModel.size(); }

    RevealedHeroes _listHeroInfoModel;
    std::size_t _currIndex = 0;
    bool _isMegaNft = false; // the hero on show is of one of the two highest rarities
    engine::Ref<HeroInfoSheet> _currentInfoSheet;
    engine::CancelSource loading;
};

/// The cards of new heroes: one for each tap, and then all together with the ways on.
class RewardHeroCollectionPanel final : public BasePanel, public IBackClickHandler {
public:
    engine::Ref<engine::Text> txtTitle, txtRemaining; // their parents are hidden once all are shown
    engine::Ref<engine::SceneObject> objTitleDone;
    engine::Ref<engine::SceneObject> posContainReward; // its first child is the pattern of the cards
    engine::Ref<engine::Button> btnTap, btnGoHeroList, btnBackMainMenu;
    REFLECT_DERIVED(RewardHeroCollectionPanel, BasePanel, txtTitle, txtRemaining, objTitleDone, posContainReward,
                    btnTap, btnGoHeroList, btnBackMainMenu)

    std::function<void()> OnRewardDone; // runs once, when it turns off

    void Setup(RevealedHeroes heroes, bool forceShowAll);

    void AddListener() override;
    void TurnOff() override;
    /// Closes it once all cards have been shown.
    void BackClick() override;

private:
    bool ShowsAll() const;
    void ShowHeroes();
    void OnTap();

    RevealedHeroes _listHeroInfoModel;
    int _currIndex = 0;
    bool _forceShowAll = false;
};

} // namespace game
