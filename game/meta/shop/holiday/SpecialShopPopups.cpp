/*
 * Two timed shops share one base: the view model's list is bound to ShowItems, which sorts the
 * goods and hands them to ShowCells. A cell's buy button comes back through OnBuyItem to the
 * shop's ProcessBuy, which asks for confirmation and then starts BuySpecialItem. Once the reward
 * popup is closed, the list and the profile are fetched anew, and a change of the list draws the
 * cells again. Each shop unbinds from its list before the base closes it; the base stops the
 * countdown. The introduction popup and the holiday shop lead to each other, closing one before
 * opening the next.
 */
#include "game/meta/shop/holiday/SpecialShopPopups.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/ItemPackService.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/core/UINameType.h"
#include "game/core/extensions/ExtensionCurrency.h"
#include "game/core/time/ExtensionTime.h"
#include "game/meta/heroes/inventory/ReloadBelongings.h"
#include "game/meta/shop/holiday/HolidayRewards.h"
#include "game/meta/shop/offers/OfferPrice.h"
#include "game/session/APIData.h"
#include "game/session/CanAfford.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ExtensionUI.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ControllerPopup.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

// Also the threshold for paging: ten items fit without the pager, eleven bring it up.
constexpr int itemsOnPage = 10;
// Only decides on which side the item detail opens, so it has to agree with the row length of the
// grid.
constexpr int itemsInRow = 5;

/// Ordered by `key`, with what is sold out last. Equal ones keep the server's order.
template <class Item>
std::vector<SpecialShopItem> InShopOrder(const std::vector<Item>& listed, std::string Item::* id, auto key) {
    // The goods are copied, with the shop's own id member put into the common `id`, so that the
    // rest of the code needn't know which shop they came from.
    std::vector<SpecialShopItem> items;
    for (const Item& item : listed) items.push_back({item, item.*id});
    // False sorts before true, so the sold-out flag outweighs the key. Prices 30, 10 (sold out)
    // and 20 come out as 20, 30, 10. `key` may be a lambda or a pointer to a member, as
    // std::invoke takes both.
    std::ranges::stable_sort(items, {}, [&](const SpecialShopItem& item) {
        return std::pair(item.BuyCount >= item.Limit, std::invoke(key, item));
    });
    return items;
}

/// Of the reward that its cell shows.
std::string NameOf(const SpecialShopItem& item) {
    const ContentManager& content = *ContentManager::Instance();
    // Items go before equipment, as in ShowFirstReward, so the name fits the picture. A missing
    // reward or content row gives an empty name.
    if (!item.ItemRewards.empty()) {
        const GameItem* row = content.GetGameItem(item.ItemRewards.front().ItemID);
        return row ? row->Name : "";
    }
    if (item.EquipmentRewards.empty()) return "";
    const EquipmentData* row = content.GetEquipmentData(item.EquipmentRewards.front().EquipmentID);
    return row ? row->Name : "";
}

/// Of a chest, what it may hold.
std::string AboutPack(const SpecialShopItem& item) {
    const GameItem* row =
        item.ItemRewards.empty() ? nullptr : ContentManager::Instance()->GetGameItem(item.ItemRewards.front().ItemID);
    const std::string contents = row ? ItemPackService::Contents(*row) : "";
    // The line break is added only when there are contents, so that other goods don't leave an
    // empty line in the question.
    return contents.empty() ? "" : "\n" + contents;
}

/// Sends a purchase and shows the goods. The shop and the profile are fetched anew when the player has seen them.
template <class List>
Task<> BuySpecialItem(Task<bool> request, SpecialShopItem item, const std::shared_ptr<List> APIData::* shop) {
    // Kept to notice a change of session while the request is under way.
    const auto session = APIManager::Instance().data;
    {
        // The inner scope ends the loading screen before the reward popup opens.
        ApiLoading loading;
        if (!co_await request) co_return;
    }
    // The player may have logged out meanwhile; the goods must not be shown in another session.
    if (session != APIManager::Instance().data) co_return;
    auto goods = HolidayRewardsOf(item);
    // `shop` is a pointer to a member, so the list is looked up in the session that is current
    // when the popup closes.
    goods.OnClose = [shop] {
        Start(Logged((APIManager::Data().*shop)->Fetch()));
        Start(ReloadBelongings());
    };
    RewardCollectedPopup::Open(std::move(goods));
}

} // namespace

// A cell

void ItemUISpecialShopEvent::OnCreated() {
    btnInfo->onClick.Add(this, &ItemUISpecialShopEvent::OnClickSeeInfo);
    btnBuy->onClick.Add(this, [this] {
        if (OnBuyItem) OnBuyItem(_data);
    });
}

// Copies the item, because a click on the cell comes later than this call.
void ItemUISpecialShopEvent::LoadData(const SpecialShopItem& item, int index) {
    _data = item;
    _index = index;
    // What is left, not what was bought: a limit of 5 with 2 bought reads "3/5".
    txtLimit->text = fmt::format("<color=white>Limit </color>{}/{}", item.Limit - item.BuyCount, item.Limit);
    // `at` throws if the theme gives fewer than two colours.
    txtLimit->color = arrColorBuyStatus.at(item.CanBuy ? 0 : 1);
    btnBuy->interactable = item.CanBuy;
    objSoldOut->SetActive(!item.CanBuy);
    txtPrice->text = item.CanBuy ? ExtensionCurrency::FormatWithCommas(item.ItemPriceValue) : "";
    ShowCurrencyIcon(*imgPrice, item.CanBuy ? item.ItemPriceID : 0);
    ShowFirstReward();
    itemReward->SetClaim(!item.CanBuy);
}

// Only the first reward is shown, an item before equipment. Its id and rarity are kept for the
// detail; id 0 marks a cell without a reward, which OnClickSeeInfo ignores.
void ItemUISpecialShopEvent::ShowFirstReward() {
    if (!_data.ItemRewards.empty()) {
        _itemId = _data.ItemRewards.front().ItemID;
        _itemRarity = _data.ItemRewards.front().ItemRarity;
        itemReward->InitGameItem(_itemId, _data.ItemRewards.front().ItemValue);
    } else if (!_data.EquipmentRewards.empty()) {
        _itemId = _data.EquipmentRewards.front().EquipmentID;
        _itemRarity = _data.EquipmentRewards.front().EquipmentRarity;
        itemReward->InitEquip(_itemId, _itemRarity);
    } else {
        _itemId = 0;
        itemReward->ResetOb();
    }
}

void ItemUISpecialShopEvent::OnClickSeeInfo() {
    if (_itemId == 0) return;
    // The last cell of a row opens its detail to the left, the others to the right. Index 4 gives
    // 4 % 5 = 4, so left; index 5 starts the next row, so right.
    const bool endsRow = _index % itemsInRow == itemsInRow - 1;
    SpecialExtensionUI::ShowItemDetail(std::to_string(_itemId), *itemReward->GetObject().rect, _itemRarity,
                                       endsRow ? TypeAppearItemDetail::Left : TypeAppearItemDetail::Right);
}

// Both shops

void BaseSpecialShopPopup::AddListeners() {
    btnClose->onClick.Add(this, &BaseSpecialShopPopup::UI_Close);
    // Keeps the token count current while the shop is open, for instance when the profile is
    // fetched after a purchase.
    APIManager::Data().VmMyInfo->PropertyChanged.Add(this, &BaseSpecialShopPopup::ShowBalance);
}

void BaseSpecialShopPopup::ShowBalance() {
    txtToken->text = ExtensionCurrency::FormatWithCommas(OwnedTokens());
}

void BaseSpecialShopPopup::ShowCells(std::span<const SpecialShopItem> items) {
    auto show = [this](const SpecialShopItem& item, ItemUISpecialShopEvent& cell, int index) {
        cell.LoadData(item, index);
        // Assigned, not added, so a cell that is filled again still has one handler. ProcessBuy is
        // virtual and picks the shop's own way to pay.
        cell.OnBuyItem = [this](const SpecialShopItem& chosen) { ProcessBuy(chosen); };
    };
    ExtensionUI::FillData<ItemUISpecialShopEvent>(*posContainItem, items, show);
}

void BaseSpecialShopPopup::ShowTimeLeft(std::int64_t end, std::function<void()> onEnd) {
    // Every call takes a new token, so that an answer to an earlier call can be told from the
    // latest one.
    Start(Logged(CountTo(end, std::move(onEnd), askingTime.Restart())));
}

Task<> BaseSpecialShopPopup::CountTo(std::int64_t end, std::function<void()> onEnd, CancelToken cancel) {
    using namespace std::chrono;
    const seconds left = co_await ExtensionTime::CalculateTimeEndWithUtcNow(end);
    // The shop may have been closed while the time was awaited; going on would start a countdown
    // for a closed window.
    if (cancel.IsCancelled()) co_return;
    // Whole days and the hours beyond them, minutes dropped: 184600 seconds read "2d 3h", and
    // exactly one day reads "1d 0h". No countdown runs in this case and `onEnd` isn't called.
    if (left >= days(1)) {
        txtTime->color = Color{1, 1, 1, 1};
        txtTime->text = fmt::format("{}d {}h", left / days(1), left % days(1) / hours(1));
        co_return;
    }
    txtTime->color = Color{0, 1, 0, 1};
    // Under a day the text turns green and ticks.
    untilEnd.Start(
        Countdown::In(left.count()), [this](std::int64_t rest) { txtTime->text = Countdown::Clock(rest); }, onEnd);
}

void BaseSpecialShopPopup::UI_Close() {
    // Both are needed: Cancel covers a time request still unanswered, Stop a countdown already
    // running.
    askingTime.Cancel();
    untilEnd.Stop();
    WindowScreen::UI_Close();
}

// The mystical shop

int MysticalShopPopup::OwnedTokens() const {
    const auto player = APIManager::Data().VmMyInfo->MyInfo();
    // Without a player record the balance shows as zero.
    return player ? player->zizeveva : 0;
}

void MysticalShopPopup::OnPropertiesSet() {
    ShowBalance();
    APIManager::Data().VmListMysticalShop->Bind(this, "Value", [this] { ShowItems(); });
}

void MysticalShopPopup::ShowItems() {
    const auto& events = APIManager::Data().VmListMysticalShop->Value();
    // An empty list still has to clear the cells of the previous one.
    if (events.empty()) return ShowCells({});
    _eventID = events.front().EventID;
    ShowTimeLeft(events.front().DateTimeEnd); // a new week's stall may have opened meanwhile
    // Groups by currency first, then by price: 900 of currency 1 comes before 5 of currency 2.
    auto byPrice = [](const SpecialShopItem& item) { return std::pair(item.ItemPriceID, item.ItemPriceValue); };
    ShowCells(InShopOrder(events.front().Data, &MysticalItemShopData::MysticalItemID, byPrice));
}

void MysticalShopPopup::ProcessBuy(const SpecialShopItem& item) {
    // Event and item are copied, since the list may be replaced while the question is open. The
    // request is made only once the player agrees.
    const auto buy = [event = _eventID, item] {
        auto request = API::APIGame->BuyMysticalItem(event, item.id);
        Start(Reported(BuySpecialItem(std::move(request), item, &APIData::VmListMysticalShop), ToastFailure));
    };
    AskToBuy(NameOf(item) + AboutPack(item), item.ItemPriceID, item.UseAds ? 0 : item.ItemPriceValue, buy);
}

void MysticalShopPopup::UI_Close() {
    // Comes first so that a later change of the list can't draw into the closed shop.
    APIManager::Data().VmListMysticalShop->UnBind(this);
    BaseSpecialShopPopup::UI_Close();
}

// The holiday shop

void LunarEventShopPopup::AddListeners() {
    BaseSpecialShopPopup::AddListeners();
    btnGuide->onClick.Add(this, &LunarEventShopPopup::OnClickGuide);
    pageComponent->OnChangePage.Add(this, &LunarEventShopPopup::ProcessChangePage);
}

void LunarEventShopPopup::OnPropertiesSet() {
    ShowBalance();
    auto& list = *APIManager::Data().VmListLunarEvent;
    list.Bind(this, "Value", [this] { ShowItems(); });
    if (list.Value().empty()) return;
    // At the end the list is fetched anew before the shop closes, so that the next opening doesn't
    // rely on the ended event.
    ShowTimeLeft(list.Value().front().DateTimeEnd, [this] {
        Start(Logged(APIManager::Data().VmListLunarEvent->Fetch()));
        UI_Close();
    });
}

int LunarEventShopPopup::OwnedTokens() const {
    const auto player = APIManager::Data().VmMyInfo->MyInfo();
    // The envelopes sit in an optional part of the profile, so both pointers are checked.
    return player && player->extra_data ? player->extra_data->envelope : 0;
}

void LunarEventShopPopup::ShowItems() {
    const auto& events = APIManager::Data().VmListLunarEvent->Value();
    // With no event a default one stands in, which empties both the list and the grid.
    const LunarEventData event = events.empty() ? LunarEventData() : events.front();
    _eventID = event.EventID;
    _listItem = InShopOrder(event.Data, &LunarEventItemData::ValentineLunarItemId, &SpecialShopItem::ItemPriceValue);
    // With more than one page the pager takes over, and its OnChangePage leads to
    // ProcessChangePage.
    if (_listItem.size() > itemsOnPage) return pageComponent->OpenWithParam(static_cast<int>(_listItem.size()));
    pageComponent->Close();
    ProcessChangePage(0);
}

void LunarEventShopPopup::ProcessChangePage(int page) {
    // Pages count from 0. With 23 items page 2 skips 20 and shows the remaining 3. The offset is
    // clamped to the size because subspan beyond the end is undefined; such a page is simply
    // empty.
    const auto rest = std::span(_listItem).subspan(std::min<std::size_t>(page * itemsOnPage, _listItem.size()));
    ShowCells(rest.first(std::min<std::size_t>(itemsOnPage, rest.size())));
}

void LunarEventShopPopup::ProcessBuy(const SpecialShopItem& item) {
    // Checked before the question, so the player isn't asked to confirm what the known balance
    // can't cover.
    if (OwnedTokens() < item.ItemPriceValue) return ToastNew::Show("Not enough Envelope to buy this item");
    const auto buy = [event = _eventID, item] {
        auto request = API::APIGame->BuyLunarEventItem(event, item.id);
        Start(Reported(BuySpecialItem(std::move(request), item, &APIData::VmListLunarEvent), ToastFailure));
    };
    ControllerPopup::ShowIAPConfirm("Are you sure you want to purchase " + NameOf(item) + AboutPack(item), "Notice",
                                    static_cast<float>(item.ItemPriceValue), item.ItemPriceID, buy);
}

void LunarEventShopPopup::OnClickGuide() {
    // The shop is closed, not covered, because the introduction opens it again when it closes.
    UI_Close();
    SpecialExtensionUI::ShowAfPopup(UINameType::LunarEventTriggerPopup);
}

void LunarEventShopPopup::UI_Close() {
    APIManager::Data().VmListLunarEvent->UnBind(this);
    pageComponent->RefreshData();
    BaseSpecialShopPopup::UI_Close();
}

void LunarEventTriggerPopup::AddListeners() {
    btnClose->onClick.Add(this, &LunarEventTriggerPopup::UI_Close);
    btnContinue->onClick.Add(this, &LunarEventTriggerPopup::UI_Close);
}

void LunarEventTriggerPopup::UI_Close() {
    LunarEventSavedData saved = LunarEventSaveDataHelper::GetSavedData();
    // Written only the first time; later closings find the flag set and skip the save.
    if (!std::exchange(saved.isAlreadyShow, true)) LunarEventSaveDataHelper::SavedData(saved);
    WindowScreen::UI_Close();
    SpecialExtensionUI::ShowAfPopup(UINameType::LunarEventShopPopup);
}

} // namespace game
