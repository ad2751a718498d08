#include "game/meta/heroes/screens/ListHeroWindow.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/meta/heroes/screens/HeroSelectionWindowProperties.h"
#include "game/meta/heroes/widgets/Handles.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {

static std::string UnlockConditionOf(const CharacterData& row) {
    if (row.SpecialUnlockConfig) return row.SpecialUnlockConfig->Description;
    if (!row.CoinUnlockConfig || row.CoinUnlockConfig->CostValue.empty()) return "Lock";
    return fmt::format("Unlock with {} gems", row.CoinUnlockConfig->CostValue.front());
}

void ItemUISlotHero::Show(const CharacterData& row, int level, int rarity) {
    if (badge) badge->Disable();
    txtName->text = row.CharacterName;
    txtLevel->text = fmt::format("Lv.{}", level);
    imgIcon->sprite = row.IconPath;
    constexpr int richestFrame = 6;
    imgRarity->style = fmt::format("rarity.{}", std::min(rarity, richestFrame));
    StarsHandle{starContainer}.Active(rarity);
    starContainer->SetActive(hero != nullptr);
    goLocked->SetActive(!hero);
    goInUse->SetActive(hero && hero == APIManager::Data().VmListHero->SelectedHero());
    goNotify->SetActive(false);
    txtUnlockCondition->text = hero ? "" : UnlockConditionOf(row);
}

void ItemUISlotHero::LoadUnlockSlot(std::shared_ptr<HeroInfoViewModel> owned) {
    hero = std::move(owned);
    Show(*hero->CharacterData(), hero->HeroData->level, hero->HeroData->rarity);
    badge = std::make_unique<HandleNotifyHero>(hero->HeroData->ingame_id, goNotify);
    badge->Enable();
}

void ItemUISlotHero::LoadLockSlot(const CharacterData& row) {
    hero = nullptr;
    Show(row, 1, 1);
}

void ItemUISlotHero::OnClickChoose() {
    if (!hero) return SpecialExtensionUI::ShowAfWindow(UINameType::UnlockHero);
    auto properties = std::make_shared<HeroSelectionWindowProperties>();
    properties->vmHeroInfo = hero;
    SpecialExtensionUI::ShowAfWindow(UINameType::HeroSelectionWindow, properties);
}

void ListHeroWindow::AddListeners() {
    btnBack->onClick.Add(this, &ListHeroWindow::UI_Close);
    sortChips->onChosen.Add(this, [this](int) { UpdateUI(); });
}

void ListHeroWindow::UpdateUI() {
    ListHeroViewModel& roster = *APIManager::Data().VmListHero;
    std::vector<ListHeroViewModel::Hero> owned;
    for (const auto& [id, hero] : roster.DictCachedHero()) {
        if (hero->CharacterData()) owned.push_back(hero);
    }
    const auto key = sortChips->Chosen() == 1 ? &HeroDataModel::level : &HeroDataModel::rarity;
    std::ranges::stable_sort(owned, std::greater{}, [key](const auto& hero) { return (*hero->HeroData).*key; });
    ExtensionUI::FillData<ItemUISlotHero>(*posContainHeroUnlock, owned,
                                          [](const auto& hero, auto& slot, int) { slot.LoadUnlockSlot(hero); });
    txtTitle->text = fmt::format("Zumbo <color=#6CE242>({}/{})", owned.size(), roster.totalHero);

    std::vector<const CharacterData*> locked;
    for (const CharacterData* row : ContentManager::Instance()->Storage.CharacterDatas.Rows()) {
        const bool isOffered = row->CharacterType == CharacterType::Champion && row->ShowOnUI && !row->IsNft;
        if (isOffered && !roster.GetHero(row->CharID)) locked.push_back(row);
    }
    objPartLockedHero->SetActive(!locked.empty());
    ExtensionUI::FillData<ItemUISlotHero>(*posContainHeroLock, locked,
                                          [](const auto* row, auto& slot, int) { slot.LoadLockSlot(*row); });
}

} // namespace game
