#include "game/meta/shop/rewards/RewardHeroPanel.h"

#include "engine/animation/Animator.h"
#include "engine/core/Loop.h"
#include "engine/tween/UiTweens.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/DBM.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/NFTSpellPassiveData.h"
#include "game/core/UINameType.h"
#include "game/meta/heroes/screens/HeroInfoSheet.h"
#include "game/meta/heroes/widgets/HeroSlots.h"
#include "game/session/APIData.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ControllerSprite.h"
#include "game/ui/lookups/ExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

using namespace engine;

namespace game {

static TypeRarityNFT TokenRarityOf(const HeroDataModel& hero) {
    return hero.nft_data ? static_cast<TypeRarityNFT>(hero.nft_data->nft_rarity) : TypeRarityNFT::S;
}

void ComponentPassiveBonus::LoadData(const HeroInfoViewModel& hero) {
    const NFTSpellPassiveData* passive = hero.PassiveSpellData();
    GetObject().SetActive(passive != nullptr);
    if (!passive) return;
    txtPassiveName->text = passive->Name;
    txtDes->text = passive->GetFinalDesc(TokenRarityOf(*hero.HeroData));
    imgIconSkill->sprite = ControllerSprite::GetPassiveSkillIcon(passive->ID);
}

// The reveal

void RewardHeroPanel::RevealNewHeroes() {
    std::vector<std::shared_ptr<HeroDataModel>> unseen;
    for (const auto& [id, hero] : APIManager::Data().VmListHero->DictCachedHero()) {
        const CharacterData* row = ContentManager::Instance()->GetCharacterData(hero->HeroData->ingame_id);
        if (row && row->IsNft && hero->HeroData->is_nft_display_reward) unseen.push_back(hero->HeroData);
    }
    if (unseen.empty()) return;
    if (auto* panel = PanelM::Open<RewardHeroPanel>()) panel->Setup(unseen);
}

void RewardHeroPanel::AddListener() {
    btnNext->onClick.Add(this, &RewardHeroPanel::OnClickNext);
    btnSkipAll->onClick.Add(this, &RewardHeroPanel::OnClickSkipAll);
}

void RewardHeroPanel::Setup(const std::vector<std::shared_ptr<HeroDataModel>>& heroes) {
    _listHeroInfoModel.clear();
    for (const auto& hero : heroes) _listHeroInfoModel.push_back(std::make_shared<HeroInfoViewModel>(hero));
    _currentInfoSheet = nullptr;
    _currIndex = 0;
    txtBtnNext->text = "Next";
    HideHero();
    if (!heroes.empty()) Start(LoadData(loading.Restart()));
}

Task<> RewardHeroPanel::LoadData(CancelToken cancel) {
    const auto hero = _listHeroInfoModel[_currIndex];
    const TypeRarityNFT rarity = TokenRarityOf(*hero->HeroData);
    TriggerShowButton();
    if (!_currentInfoSheet) _currentInfoSheet = sheetContainer->Open<HeroInfoSheet>();
    _currentInfoSheet->SetupShowGalleryNft(hero);
    if (const NftRarityConfig* look = DBM::Config().nftHeroSOData.GetRarityNft(rarity)) ShowStage(*look);
    passiveBonusComponent->LoadData(*hero);

    charVisual->HideCharacter(); // or the hero before would stand in for one that can't be loaded
    co_await charVisual->ShowRewardCharacter(hero->HeroData->ingame_id, hero->HeroData->equipped);
    if (cancel.IsCancelled()) co_return;
    if (!charVisual->CurrentCharacter()) {
        ToastNew::Show(fmt::format("Can not get this hero: {}", hero->HeroData->ingame_id));
        co_return OnClickNext();
    }
    _isMegaNft = rarity == TypeRarityNFT::SSR_PLUS || rarity == TypeRarityNFT::ARTIFACT;
    PlayReveal();
}

void RewardHeroPanel::ShowStage(const NftRarityConfig& look) {
    imgPedal->sprite = look.holderPedal;
    imgHolderBottom->sprite = look.holderRewardBottom;
    imgHolderTop->sprite = look.holderRewardTop;
    imgBg->sprite = look.bgReward;
    imgNftRarity->sprite = look.iconMedal;
    imgNftRarity->color = look.rarityColor;
}

void RewardHeroPanel::HideHero() {
    KillTweens(*this);
    KillTweens(rawImgChar->GetObject());
    rawImgChar->alpha = 0;
    imgNftRarity->GetTransform().SetLocalScale(glm::vec3(0));
    effFlareNormal->SetActive(false);
    effFlareSSR->SetActive(false);
}

/// The medal swells, longer and larger for a mega hero, and bursts into the hero.
void RewardHeroPanel::PlayReveal() {
    const float suspense = _isMegaNft ? 1.1f : 0.5f; // seconds
    StartSequence(*this)
        .Append(TweenScale(*imgNftRarity, _isMegaNft ? 2.4f : 1.7f, suspense).SetEase(Ease::OutBack))
        .AppendCall([this] { TriggerShowBlur(); })
        .AppendCall([this] { TriggerAppearanceCharacter(); })
        .Append(TweenScale(*imgNftRarity, 1, 0.3f));
}

void RewardHeroPanel::TriggerAppearanceCharacter() {
    rawImgChar->GetTransform().SetLocalScale(glm::vec3(0.4f));
    TweenScale(*rawImgChar, 1, 0.4f).SetEase(Ease::OutBack);
    TweenAlpha(*rawImgChar, 1, 0.2f);
    SceneObject* model = charVisual->CurrentCharacter();
    if (auto* animator = model ? model->GetComponent<Animator>() : nullptr) {
        animator->SetTrigger(_isMegaNft ? "playMegaReward" : "playReward");
    }
}

void RewardHeroPanel::TriggerShowBlur() {
    canvasEffect->alpha = 0;
    effFlareSSR->SetActive(_isMegaNft);
    effFlareNormal->SetActive(!_isMegaNft);
    TweenAlpha(*canvasEffect, 1, 0.5f);
}

void RewardHeroPanel::TriggerShowButton() {
    if (IsLastHero()) txtBtnNext->text = "Done";
    btnSkipAll->GetObject().SetActive(!IsLastHero());
}

void RewardHeroPanel::OnClickNext() {
    if (IsLastHero()) return OnClickSkipAll();
    ++_currIndex;
    HideHero();
    Start(LoadNext(loading.Restart()));
}

Task<> RewardHeroPanel::LoadNext(CancelToken cancel) {
    co_await Delay(0.2, TimeKind::Scaled, cancel);
    co_await LoadData(cancel);
}

void RewardHeroPanel::OnClickSkipAll() {
    RevealedHeroes heroes = _listHeroInfoModel;
    TurnOff();
    if (auto* summary = PanelM::Open<RewardHeroCollectionPanel>()) summary->Setup(std::move(heroes), true);
}

void RewardHeroPanel::TurnOff() {
    loading.Cancel();
    KillTweens(*this);
    for (const auto& hero : std::exchange(_listHeroInfoModel, {})) {
        hero->HeroData->is_nft_display_reward = false;
        Start(Logged(API::APIGame->PostDoneSeeRewardNftHero(hero->HeroData->id)));
    }
    BasePanel::TurnOff();
}

// The summary

void RewardHeroCollectionPanel::AddListener() {
    auto leadsTo = [this](UINameType window) {
        return [this, window] {
            TurnOff();
            SpecialExtensionUI::ShowAfWindow(window);
        };
    };
    btnTap->onClick.Add(this, &RewardHeroCollectionPanel::OnTap);
    btnGoHeroList->onClick.Add(this, leadsTo(UINameType::ListHeroWindow));
    btnBackMainMenu->onClick.Add(this, leadsTo(UINameType::MainMenuWindow));
}

void RewardHeroCollectionPanel::Setup(RevealedHeroes heroes, bool forceShowAll) {
    _listHeroInfoModel = std::move(heroes);
    _forceShowAll = forceShowAll;
    _currIndex = _listHeroInfoModel.size() < 2 ? 1 : 0;
    txtTitle->text = "You got";
    ShowHeroes();
}

bool RewardHeroCollectionPanel::ShowsAll() const {
    return _forceShowAll || _currIndex >= std::ssize(_listHeroInfoModel);
}

void RewardHeroCollectionPanel::ShowHeroes() {
    const int count = static_cast<int>(_listHeroInfoModel.size());
    const bool showsAll = ShowsAll();
    txtRemaining->text = std::to_string(count - _currIndex - 1);
    txtRemaining->GetObject().Parent()->SetActive(!showsAll);
    txtTitle->GetObject().Parent()->SetActive(!showsAll);
    objTitleDone->SetActive(showsAll);
    btnGoHeroList->GetObject().SetActive(showsAll);
    btnBackMainMenu->GetObject().SetActive(showsAll);

    auto popIn = [](const std::shared_ptr<HeroInfoViewModel>& hero, ItemUISlotHeroNft& card, int index) {
        card.LoadUnlockSlot(hero);
        KillTweens(card);
        card.GetTransform().SetLocalScale(glm::vec3(0));
        TweenScale(card, 1, 0.5f).SetEase(Ease::OutBack).SetDelay(0.1f * static_cast<float>(index));
    };
    const auto shown = showsAll ? _listHeroInfoModel : RevealedHeroes{_listHeroInfoModel[_currIndex]};
    ExtensionUI::FillData<ItemUISlotHeroNft>(*posContainReward, shown, popIn);
}

void RewardHeroCollectionPanel::OnTap() {
    if (ShowsAll()) return;
    ++_currIndex;
    ShowHeroes();
}

void RewardHeroCollectionPanel::BackClick() {
    if (ShowsAll()) TurnOff();
}

void RewardHeroCollectionPanel::TurnOff() {
    if (const auto done = std::exchange(OnRewardDone, nullptr)) done();
    BasePanel::TurnOff();
}

} // namespace game
