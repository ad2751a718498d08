/*
 * Lists the player's heroes in an ordinary and a blockchain section, followed by the champions
 * still missing. UpdateUI rebuilds all three from the cached roster and the character table, and
 * runs on opening, on enabling and after a sort. The chosen sort order is the only state that
 * shapes the list, and it lasts until properties are set again.
 */
#include "game/meta/heroes/screens/ListHeroWindow.h"

#include "engine/core/Log.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/core/UINameType.h"
#include "game/core/extensions/ExtensionDelayMethod.h"
#include "game/meta/heroes/widgets/HeroSlots.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {

std::vector<const CharacterData*> HeroesNotOwned() {
    ListHeroViewModel& roster = *APIManager::Data().VmListHero;
    std::vector<const CharacterData*> rows;
    for (const CharacterData* row : ContentManager::Instance()->Storage.CharacterDatas.Rows()) {
        const bool isOnShow = row->CharacterType == CharacterType::Champion && row->ShowOnUI;
        // Ownership is asked of the roster, so with an empty roster every champion on show is
        // returned.
        if (isOnShow && !roster.GetHero(row->CharID)) rows.push_back(row);
    }
    return rows;
}

void ListHeroWindow::AddListeners() {
    btnBack->onClick.Add(this, &ListHeroWindow::OnClickBack);
    btnSort->onClick.Add(this, &ListHeroWindow::SortClicked);
}

void ListHeroWindow::OnSetProperties(ListHeroWindowProperties&) {
    order.reset();
    UpdateUI();
}

void ListHeroWindow::UpdateUI() {
    ListHeroViewModel& roster = *APIManager::Data().VmListHero;
    std::vector<ListHeroViewModel::Hero> ordinary, blockchain;
    for (const auto& [id, hero] : roster.DictCachedHero()) {
        // Heroes without a character row are skipped, and so are not counted in the title either.
        if (hero && hero->CharacterData()) (hero->CharacterData()->IsNft ? blockchain : ordinary).push_back(hero);
    }
    if (order) {
        const auto field = order == byLevel ? &HeroDataModel::level : &HeroDataModel::rarity;
        auto key = [field](const auto& hero) { return (*hero->HeroData).*field; };
        // Highest values come first. The sort is stable, so heroes of equal level or rarity keep
        // their roster order.
        for (auto* heroes : {&ordinary, &blockchain}) std::ranges::stable_sort(*heroes, std::greater{}, key);
    }
    auto locked = HeroesNotOwned();
    // Blockchain heroes that aren't owned get no slot here, though HeroesNotOwned still returns
    // them to its other callers.
    std::erase_if(locked, [](const CharacterData* row) { return row->IsNft; });

    objPartNft->SetActive(!blockchain.empty());
    objPartLockedHero->SetActive(!locked.empty());
    auto showOwned = [](const auto& hero, auto& slot, int) { slot.LoadUnlockSlot(hero); };
    ExtensionUI::FillData<ItemUISlotHero>(*posContainHeroUnlock, ordinary, showOwned);
    ExtensionUI::FillData<ItemUISlotHeroNft>(*posContainNftHero, blockchain, showOwned);
    ExtensionUI::FillData<ItemUISlotHeroLocked>(*posContainHeroLock, locked,
                                                [](const auto* row, auto& slot, int) { slot.LoadLockSlot(*row); });
    // Five ordinary and two blockchain heroes with a total of 20 give (7/20).
    txtTitle->text = fmt::format("Zumbo <color=#6CE242>({}/{})", ordinary.size() + blockchain.size(), roster.totalHero);
}

void ListHeroWindow::SortClicked() {
    const int chosen = dropDownSort->Value();
    Log::Info("{}", chosen);
    // The value is cast to Order below, so anything but 0 (rarity) or 1 (level) leaves the list as
    // it is.
    if (chosen != byRarity && chosen != byLevel) return;
    order = static_cast<Order>(chosen);
    UpdateUI();
}

void ListHeroWindow::OnClickBack() {
    // The exchange returns the old flag, so further clicks during the delay do nothing.
    if (std::exchange(isLeaving, true)) return;
    Start(ExtensionDelayMethod::StartDelayMethod(*this, 0.25f, [this] {
        // Cleared before closing, or the back button would stay dead if this window were shown
        // again.
        isLeaving = false;
        UI_Close(); // to the hero or the lobby, wherever the player came from
    }));
}

} // namespace game
