/*
 * Fills the tabbed lists of the renting screen and keeps them in step with the client's stored
 * records. The window finds the chosen tab and starts that list's load with the shared filter; the
 * list blanks itself, waits, asks through its own `Fetch`, and `Keep` stores the answer before
 * drawing it. Later changes to a stored record come back through `ProcessData`. Tabs, lists and
 * the warnings for empty lists are matched by position, so their orders must agree.
 */
#include "game/meta/heroes/renting/RentingWindow.h"

#include "engine/core/Loop.h"
#include "game/backend/core/Refresher.h"
#include "game/meta/heroes/renting/RentingPopupFilter.h"
#include "game/meta/heroes/renting/RentingPopups.h"
#include "game/session/DayViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/Localization.h"

#include <array>

using namespace engine;

namespace game {

void RentingCellViewContent::SetData(const RentingRows& rows, int index) {
    // A row may hold fewer cards than the cell has places: with three places and two cards, the
    // third is switched off.
    const std::vector<ModelRentingCard>& cards = rows[index].Cards;
    for (std::size_t i = 0; i < items.size(); i++) {
        items[i]->GetObject().SetActive(i < cards.size());
        if (i < cards.size()) items[i]->SetData(cards[i]);
    }
}

// The filter is taken by value because the coroutine outlives the call, and the window may replace
// its own filter meanwhile.
Task<> RentingScroller::Load(ModelRentingFilter filter, int index, int page, int limit) {
    constexpr double leastWait = 0.25; // seconds; a quicker answer would make the spinner flicker
    constexpr std::array warnings{TextId::Renting_NoHeroMarket, TextId::Renting_NoHeroRenting,
                                  TextId::Renting_NoHeroLease};
    const CancelToken cancel = loading.Restart();
    SetData({});
    // Kept in a member because a later change to the record can empty the list too, long after
    // this load has ended.
    whyEmpty = Localization::Get(warnings.at(index));
    Overlay->ShowLoading();
    // The wait comes before the request, not beside it, so an answer that takes 0.1 s leaves the
    // spinner up for about 0.35 s.
    co_await Delay(leastWait, TimeKind::Scaled, cancel);
    const bool isLoaded = co_await ShownAsError(Fetch(filter, page, limit, cancel));
    isLoaded ? ShowWhetherEmpty() : Overlay->ShowFailed();
}

void RentingScroller::ShowWhetherEmpty() {
    GetData().empty() ? Overlay->ShowEmpty(whyEmpty) : Overlay->Hide();
}

template <class Record>
Task<> RentingScroller::Keep(Task<std::optional<Record>> fetching, std::optional<Record> ModelApiRenting::* place,
                             CancelToken cancel) {
    // Storing comes after this await, so an answer that is cancelled here never reaches the shared
    // record.
    const std::optional<Record> record = co_await fetching.Within(cancel);
    std::optional<Record>& kept = ApiRenting::Instance().Data().*place;
    // An answer without a value is stored as an empty record, which makes `*kept` valid below and
    // lets the list show as empty.
    kept = record.value_or(Record());
    SetData(RowsOf(*kept));
}

void RentingScrollerMarket::OnCreated() {
    ModelApiRentingMarket::OnChanged->Add(this, &RentingScrollerMarket::ProcessData<ModelApiRentingMarket>);
}

Task<> RentingScrollerMarket::Fetch(const ModelRentingFilter& filter, int page, int limit, CancelToken cancel) {
    return Keep(ApiRenting::Instance().GetMarket(filter, page, limit), &ModelApiRenting::Market, cancel);
}

void RentingScrollerRent::OnCreated() {
    ModelApiRentingRent::OnChanged->Add(this, &RentingScrollerRent::ProcessData<ModelApiRentingRent>);
}

// The request takes nothing but the filter, so page and limit go unused here, as they do for
// leases.
Task<> RentingScrollerRent::Fetch(const ModelRentingFilter& filter, int, int, CancelToken cancel) {
    return Keep(ApiRenting::Instance().GetRent(filter), &ModelApiRenting::Rent, cancel);
}

void RentingScrollerLease::OnCreated() {
    ModelApiRentingLease::OnChanged->Add(this, &RentingScrollerLease::ProcessData<ModelApiRentingLease>);
}

Task<> RentingScrollerLease::Fetch(const ModelRentingFilter& filter, int, int, CancelToken cancel) {
    return Keep(ApiRenting::Instance().GetLease(filter), &ModelApiRenting::Lease, cancel);
}

void RentingWindow::OnCreated() {
    for (const Ref<Toggle>& tab : toggleTabs) OnEveryChoice(*tab, *this, [this] { LoadTab(); });
    for (const Ref<RentingScroller>& list : scrollers)
        list->Overlay->btnRetry->onClick.Add(this, &RentingWindow::LoadTab);
    onNewDay->Add(this, [this] {
        if (IsActive()) LoadTab(); // others offer their heroes now
    });
    buttonFilter->onClick.Add(this, &RentingWindow::OnFilterClick);
    btnBack->onClick.Add(this, [] { SpecialExtensionUI::ShowWindow(WindowSignal::MainMenu); });
}

void RentingWindow::OnShown() {
    _filter = {.Heroes = {111001, 112001, 113001, 114001, 115001},
               .Rarities = {0, 1, 2, 3, 4},
               .Profit = {0, 100},
               .Level = {1, 60},
               .PeriodTime = {1, 5}};
    RentingPopupFilter::OnChanged->Add(this, &RentingWindow::OnFilterChanged);
    onCaughtUp->Add(this, &RentingWindow::LoadTab);
    // Silent, so that the tab's own handler does not start a second load beside the one below.
    // `LoadTab` takes the first tab that is on, so this one wins.
    toggleTabs.front()->SetOnSilently(true);
    LoadTab();
}

void RentingWindow::OnHidden() {
    RentingPopupFilter::OnChanged->RemoveAllOf(this);
    onCaughtUp->RemoveAllOf(this);
}

void RentingWindow::LoadTab() {
    constexpr int pageSize = 50;
    const auto tab = std::ranges::find_if(toggleTabs, [](const Ref<Toggle>& toggle) { return toggle->IsOn(); });
    const int index = static_cast<int>(tab - toggleTabs.begin());
    // With no tab on, the index equals the number of tabs, and with one list for each tab nothing
    // is loaded.
    if (index < std::ssize(scrollers)) Start(scrollers[index]->Load(_filter, index, 1, pageSize));
}

void RentingWindow::OnFilterClick() {
    ShowRentingPopup<RentingPopupFilter>(UIId::UIPopupName::RentingPopupFilter, _filter);
}

void RentingWindow::OnFilterChanged(const ModelRentingFilter& filter) {
    _filter = filter;
    LoadTab();
}

} // namespace game
