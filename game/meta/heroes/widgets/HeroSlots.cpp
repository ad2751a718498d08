#include "game/meta/heroes/widgets/HeroSlots.h"

#include "engine/assets/Instantiate.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/DBM.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/RarityData.h"
#include "game/core/UINameType.h"
#include "game/meta/heroes/screens/UnlockHeroWindow.h"
#include "game/meta/heroes/widgets/Handles.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ControllerSprite.h"
#include "game/widgets/heroes/HeroSelectionWindowProperties.h"

using namespace engine;

namespace game {

static void ShowOrdinaryFrame(Image& frame, int rarity) {
    const RarityData* row = RarityService::GetRarityData(rarity, false);
    if (row && !row->HeroIconPath.empty()) frame.sprite = row->HeroIconPath;
}

void BaseItemUISlotHero::LoadUnlockSlot(std::shared_ptr<HeroInfoViewModel> owned) {
    hero = std::move(owned);
    if (hero->CharacterData()->IsNft) {
        LoadNftSlot();
    } else {
        LoadNormalSlot();
    }
}

void BaseItemUISlotHero::OnClickChoose() {
    auto properties = std::make_shared<HeroSelectionWindowProperties>();
    properties->vmHeroInfo = hero;
    SpecialExtensionUI::ShowAfWindow(UINameType::HeroSelectionWindow, properties);
}

void BaseItemUISlotHero::ShowLevel(int level) {
    txtLevel->text = fmt::format("Lv.{}", level);
}

void BaseItemUISlotHero::MarkIfSelected() {
    goInUse->SetActive(hero == APIManager::Data().VmListHero->SelectedHero());
}

void BaseItemUISlotHero::CheckNotify() {
    _handleNotifyHero = std::make_unique<HandleNotifyHero>(hero, goNotify);
    _handleNotifyHero->Enable();
}

void BaseItemUISlotHero::HideNotify() {
    _handleNotifyHero.reset();
    goNotify->SetActive(false);
}

void ItemUISlotHero::LoadNormalSlot() {
    const CharacterData& row = *hero->CharacterData();
    txtName->text = row.CharacterName;
    ShowLevel(hero->HeroData->level);
    imgIcon->sprite = ControllerSprite::Get(row.GetAvatarName(false));
    ShowOrdinaryFrame(*imgRarity, hero->HeroData->rarity);
    StarsHandle{starContainer}.Active(hero->HeroData->rarity);
    MarkIfSelected();
    CheckNotify();
}

void ItemUISlotHeroNft::LoadNftSlot() {
    const CharacterData& row = *hero->CharacterData();
    const HeroDataModel& record = *hero->HeroData;
    const auto grade = record.nft_data ? static_cast<TypeRarityNFT>(record.nft_data->nft_rarity) : TypeRarityNFT::S;
    const NftRarityConfig* look = DBM::Config().nftHeroSOData.GetRarityNft(grade);
    imgNftMedal->GetObject().SetActive(look != nullptr);
    if (look) {
        txtLevel->color = look->rarityColor;
        txtName->color = look->rarityHeroNameColor;
        imgNftMedal->sprite = look->iconMedal;
        imgNftMedal->color = look->rarityColor;
        imgHolderFrame->sprite = look->holderSlotAva;
    }
    txtName->text = fmt::format("{}#{}", row.CharacterName, record.nft_id ? std::to_string(*record.nft_id) : "");
    ShowLevel(record.level);
    imgHolderLevel->color = Rgb(0xFFFFFF);
    imgNftAvatar->GetObject().SetActive(true);
    imgNftAvatar->sprite = ControllerSprite::Get(row.GetAvatarName(grade == TypeRarityNFT::ARTIFACT));

    const bool isMega = grade == TypeRarityNFT::SSR_PLUS || grade == TypeRarityNFT::ARTIFACT;
    partEffectMega->SetActive(isMega);
    imgHolderFrame->GetObject().SetActive(!isMega);
    MarkIfSelected();
    CheckCardState();
}

void ItemUISlotHeroNft::CheckCardState() {
    const HeroDataModel& record = *hero->HeroData;
    const bool isRented = record.state == TypeHeroStatus::rented;
    const bool isLeased = record.state == TypeHeroStatus::leased;
    objBarRenting->Parent()->SetActive(isRented || isLeased);
    objBarRenting->SetActive(isRented);
    objBarMarket->SetActive(isLeased);
    if (!isRented && !isLeased) return CheckNotify();

    HideNotify();
    if (!isRented) return;
    txtUserName->text = EscapeMarkup(record.lessor.name);
    userAvatarComponent->LoadAvatarBasedCharId(record.lessor.avatar_code);
}

void ItemUISlotHeroLocked::LoadLockSlot(const CharacterData& row) {
    _charDataFromLockHero = &row;
    const auto& sale = row.CoinUnlockConfig;
    if (row.SpecialUnlockConfig) {
        txtUnlockCondition->text = row.SpecialUnlockConfig->Description;
    } else if (!sale) {
        txtUnlockCondition->text = "Lock";
    } else if (!sale->CostValue.empty() && sale->CostValue.size() == sale->CostItemIds.size()) {
        txtUnlockCondition->text = fmt::format("Unlock with {} gems", sale->CostValue.front());
    }
    txtName->text = row.CharacterName;
    ShowLevel(1);
    imgIcon->sprite = ControllerSprite::Get(row.GetAvatarName(false));
    ShowOrdinaryFrame(*imgRarity, 1);
}

void ItemUISlotHeroLocked::OnClickChoose() {
    auto properties = std::make_shared<UnlockHeroWindowProperties>();
    properties->CharacterData = _charDataFromLockHero;
    SpecialExtensionUI::ShowAfWindow(UINameType::UnlockHero, properties);
}

void PartHeroUnlock::Init(std::span<const CharacterData* const> characters) {
    for (const auto& card : std::exchange(heroItems, {})) {
        if (card) Destroy(card);
    }
    while (heroItems.size() < characters.size()) {
        heroItems.push_back(&Instantiate(*itemUISlotHeroPrefab, heroItemContainer.Get()));
    }
}

} // namespace game
