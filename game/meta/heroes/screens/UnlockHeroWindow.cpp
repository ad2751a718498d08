/*
 * Shows the heroes the player lacks one at a time, with a preview, an info or skills sheet, and
 * the way to get each. ShowGallery builds the list and picks the hero, and Init draws it; paging
 * goes through Init as well. charData is the hero on show and may be null, so the handlers check
 * it before use. A purchase runs from OnBuyClicked through confirmation and Buy to the reward
 * window, whose closing starts CompleteBuy. That reloads the roster before the hero list opens.
 */
#include "game/meta/heroes/screens/UnlockHeroWindow.h"

#include "engine/core/Loop.h"
#include "engine/data/Numbers.h"
#include "game/account/tracking/AttributionInstance.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/ExtensionException.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/HeroModels.h"
#include "game/backend/models/ShopModels.h"
#include "game/content/rows/CharacterData.h"
#include "game/core/UINameType.h"
#include "game/core/events/AttributionEventData.h"
#include "game/hud/BattleWindowProperties.h"
#include "game/meta/heroes/screens/HeroInfoSheet.h"
#include "game/meta/heroes/screens/HeroSkillSheet.h"
#include "game/meta/heroes/screens/ListHeroWindow.h"
#include "game/meta/menu/quests/QuestHelper.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/CanAfford.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/session/ShopViewModel.h"
#include "game/session/SpecialUnlock.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

#include <algorithm>

using namespace engine;

namespace game {

static void ShowInvalidBundle() {
    ToastNew::Show("Invalid hero bundle id.");
}

static void PresentHeroOf(const ShopBundleDataModel& bundle, std::function<void()> onClose) {
    // The first id that parses as a number is presented and the rest are ignored. For "x",
    // "101002", "101003" that is 101002. The toast appears only when none parses.
    for (const std::string& text : bundle.HeroIds) {
        const std::optional<int> hero = ParseNumber<int>(text);
        if (!hero) continue;
        auto reward = std::make_shared<RewardHeroWindowProperties>();
        reward->IdHeroUnlock = *hero;
        reward->onClose = std::move(onClose);
        return SpecialExtensionUI::ShowAfWindow(UINameType::RewardHero, reward);
    }
    ShowInvalidBundle();
}

const HeroUnlockConfig* GetUnlockConfig(const CharacterData& hero) {
    const HeroUnlockConfig* special = hero.SpecialUnlockConfig.Get();
    // The shop entry is also the fallback for a special way that isn't in use, and it may be null,
    // so callers must check the result.
    return special && IsUseSpecialConfig(special->HeroUnlockType) ? special : hero.CoinUnlockConfig.Get();
}

UnlockHeroWindowProperties::UnlockHeroWindowProperties() {
    HeaderBarWindowName = "Hero Selection";
    HideBackButton = ShouldHeaderBarShowWindowName = ShouldHeaderBarShowButtonBack = true;
    ShouldHeaderBarShowCurrencyButtons = ShouldHeaderBarShowOptionButtons = true;
}

void UnlockHeroWindowProperties::BackClick() {
    SpecialExtensionUI::ShowAfWindow(UINameType::ListHeroWindow, std::make_shared<ListHeroWindowProperties>());
}

void UnlockHeroWindow::AddListeners() {
    btnBack->onClick.Add(this, [this] {
        UI_Close();
        UnlockHeroWindowProperties::BackClick();
    });
    btnUnlock->onClick.Add(this, &UnlockHeroWindow::UnlockClick);
    btnPrevious->onClick.Add(this, [this] { Start(TurnPage(-1)); });
    btnNext->onClick.Add(this, [this] { Start(TurnPage(1)); });
    for (int tab = 0; tab < std::ssize(listToggleTab); tab++) {
        listToggleTab[tab]->onValueChanged.Add(this, [this, tab](bool isOn) {
            // A toggle also reports being switched off; reacting to that would reopen the sheet
            // being left.
            if (isOn) OnChangeTab(tab);
        });
    }
}

void UnlockHeroWindow::OnSetProperties(UnlockHeroWindowProperties& props) {
    paging.Cancel();
    // Reset here as well, so that a page turn interrupted by a new opening can't leave paging
    // locked.
    clicked = false;
    ShowGallery(props.CharacterData);
}

void UnlockHeroWindow::OnEnabled() {
    // The hero on show may have been bought in a window that covered this one.
    if (charData) ShowGallery(APIManager::Data().VmListHero->GetHero(charData->CharID) ? nullptr : charData);
}

void UnlockHeroWindow::OnDisabled() {
    for (const auto& tab : listToggleTab) {
        // Silently, so that clearing the tabs doesn't go through OnChangeTab while the window is
        // being hidden.
        if (tab) tab->SetOnSilently(false);
    }
    if (idCharacterEvent && idCharacter) idCharacterEvent->Post(idCharacter->Value());
}

void UnlockHeroWindow::ShowGallery(const CharacterData* first) {
    // Until the roster has arrived, every hero would seem to be missing.
    charNotUnlocks.clear();
    if (APIManager::Data().VmListHero->IsAnyHeroKnown()) charNotUnlocks = HeroesNotOwned();
    // A requested hero is shown even if the list lacks it. With no request and an empty list this
    // becomes null.
    charData = first || charNotUnlocks.empty() ? first : charNotUnlocks.front();
    Init();
}

void UnlockHeroWindow::Init() {
    // Done before the null check, so that the buy and unlock controls disappear when there is no
    // hero.
    SetButton();
    if (!charData) return;
    Start(charVisual->ShowCharacter(charData->CharID, {}));
    // The toggles are set without their events, and the sheet is then opened by a single direct
    // call.
    for (int tab = 0; tab < std::ssize(listToggleTab); tab++) listToggleTab[tab]->SetOnSilently(tab == infoTab);
    OnChangeTab(infoTab);
}

void UnlockHeroWindow::SetButton() {
    const HeroUnlockConfig* way = charData ? GetUnlockConfig(*charData) : nullptr;
    const bool isForSale = way && way->HeroUnlockType == HeroUnlockType::Shop;
    goBuyContainer->SetActive(isForSale);
    btnUnlock->GetObject().SetActive(way && !isForSale);
    if (isForSale) {
        ShowPrices(*charData->CoinUnlockConfig);
    } else if (way) {
        txtUnlockCondition->text = way->Description;
    }
}

void UnlockHeroWindow::ShowPrices(const HeroShopUnlockConfig& sale) {
    // Currencies and costs are paired by index. If their lengths differ, an empty list is passed,
    // so no index can run past the currencies.
    const bool isSound = sale.CostItemIds.size() == sale.CostValue.size();
    auto show = [&](int cost, PriceButton& button, int index) {
        const int currency = sale.CostItemIds[index];
        const auto owned = UserInventoryManager::Instance().UserInventory.TryGetItem(currency);
        button.SetPrice(currency, cost, owned ? owned->count : 0);
        button.textPrice->text = std::to_string(cost);
        // A button filled a second time would otherwise keep its earlier handler and start a
        // purchase for each.
        button.onClick.Clear();
        // The bundle id is copied into the handler, which outlives this call.
        button.onClick.Add(this, [this, bundleId = sale.bundleId] { OnBuyClicked(bundleId); });
    };
    ExtensionUI::FillData<PriceButton>(*goBuyContainer, isSound ? sale.CostValue : std::vector<int>{}, show);
}

void UnlockHeroWindow::OnChangeTab(int tab) {
    auto setUp = [this](auto* sheet) {
        if (sheet) sheet->SetupShowGallery(*charData);
    };
    if (!charData) return;
    if (tab == skillsTab) return setUp(sheetContainer->Open<HeroSkillSheet>());
    setUp(sheetContainer->Open<HeroInfoSheet>());
}

Task<> UnlockHeroWindow::TurnPage(int step) {
    constexpr double pagingLock = 0.75; // seconds
    if (!charData || clicked || charNotUnlocks.empty()) co_return;
    const auto count = std::ssize(charNotUnlocks);
    const auto place = std::ranges::find(charNotUnlocks, charData) - charNotUnlocks.begin();
    // A hero outside the list has place == count. Stepping on then starts from -1 and reaches
    // index 0; stepping back starts from 0 and reaches the last one.
    const auto from = place < count ? place : step > 0 ? -1 : 0;
    // Adding count keeps the sum from going negative. With 5 heroes, index 4 plus 1 gives 10 % 5 =
    // 0, and index 0 minus 1 gives 4 % 5 = 4.
    charData = charNotUnlocks[(from + step + count) % count];
    Init();

    clicked = true;
    // Unscaled time lets the lock run out even when game time is slowed or paused.
    co_await Delay(pagingLock, TimeKind::Unscaled, paging.Restart());
    clicked = false;
}

void UnlockHeroWindow::UnlockClick() {
    const HeroUnlockConfig* way = charData ? GetUnlockConfig(*charData) : nullptr;
    // The window closes in every case, even when there is no way or its type has no destination
    // below.
    UI_Close();
    if (!way) return;
    auto goTo = [](GotoWindowType place) { QuestHelper::Go(QuestHelper::DicUnlockHeroGoto, place); };
    switch (way->HeroUnlockType) {
    case HeroUnlockType::Campaign: return goTo(GotoWindowType::Campaign);
    case HeroUnlockType::ShopIAPPack: return goTo(GotoWindowType::Shop);
    case HeroUnlockType::Login7Day: return goTo(GotoWindowType::Login7day);
    default: return;
    }
}

void UnlockHeroWindow::OnBuyClicked(const std::string& bundleId) {
    const auto& offers = APIManager::Data().ShopViewModel->DicShopItemById;
    const auto offered = offers.find(bundleId);
    if (offered == offers.end()) return ShowInvalidBundle();
    AskToBuy(*offered->second, [self = Ref(this), bundle = offered->second] {
        // The answer may come after the window is gone, so the reference is tested before use. The
        // bundle is held by shared pointer.
        if (self) Start(self->Buy(bundle));
    });
}

Task<> UnlockHeroWindow::Buy(std::shared_ptr<ShopBundleDataModel> bundle) {
    // Runs on success: it reports the purchase, refreshes the player's info without waiting for
    // it, and presents the hero. The rest waits until the reward window closes.
    auto complete = [self = Ref(this), bundle] {
        PostAttributionEvent({.eventName = AttributionInstance::GetInAppPurchaseEventId(bundle->GetStoreIapProduct()),
                              .value = bundle->Price});
        Start(Logged(APIManager::Data().VmMyInfo->FetchMyInfo()));
        PresentHeroOf(*bundle, [self] {
            if (self) Start(self->CompleteBuy());
        });
    };
    auto toast = [](const std::exception& failure) {
        ToastNew::Show(ExtensionException::GetMessageException(failure));
    };
    // A failed purchase ends as a toast with the message taken from the exception.
    co_await Reported(APIManager::Data().ShopViewModel->PostBuyNonIAP(bundle, complete), toast);
}

/// The hero is paid for, so a reload that fails is only logged.
Task<> UnlockHeroWindow::CompleteBuy() {
    UI_Close();
    {
        ApiLoading loading;
        // Awaited before the list opens, so that the list can include the new hero. The two
        // reloads run one after the other.
        co_await Logged(APIManager::Data().VmListHero->ReloadHeroList());
        co_await Logged(APIManager::Data().EquipmentViewModel->GetListEquipmentDataModelAsync());
    }
    SpecialExtensionUI::ShowAfWindow(UINameType::ListHeroWindow);
}

} // namespace game
