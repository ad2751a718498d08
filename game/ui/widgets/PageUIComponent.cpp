/*
 * Makes one item for each page of elements and keeps the items in page order, so a page number is
 * also an index into `_listItemPage`. An item whose toggle goes on posts its page to OnPageTurned,
 * which stores it, scrolls to the item and passes the page on.
 */
#include "game/ui/widgets/PageUIComponent.h"

#include "engine/ui/ScrollView.h"
#include "game/ui/lookups/ExtensionUI.h"

#include <numeric>

using engine::ScrollView;

namespace game {
namespace {

constexpr int elementsOnPage = 10;

} // namespace

void ItemUIPageIndex::Init(int pageIndex) {
    _pageIndex = pageIndex;
    txtPage->SetNumber(pageIndex + 1);
    myToggle->SetOnSilently(false);
    // A second Init on the same item would otherwise leave the earlier listener in place.
    myToggle->onValueChanged.Clear();
    myToggle->onValueChanged.Add(this, &ItemUIPageIndex::Tell);
}

void ItemUIPageIndex::Tell(bool isOn) {
    // The toggle that goes off stays quiet, so only the newly chosen page is posted.
    if (isOn) OnChangePage.Post(_pageIndex);
}

void PageUIComponent::OnCreated() {
    btnNext->onClick.Add(this, &PageUIComponent::OnChangeNextPage);
    btnBack->onClick.Add(this, &PageUIComponent::OnChangePreviousPage);
}

void PageUIComponent::OpenWithParam(int elementCount) {
    Open();
    // Rounds up: 21 elements make 3 pages, 20 make 2 and 0 make none.
    std::vector<int> pages((elementCount + elementsOnPage - 1) / elementsOnPage);
    std::iota(pages.begin(), pages.end(), 0);
    _listItemPage.clear();
    ExtensionUI::FillData<ItemUIPageIndex>(*posContainPage, pages, [this](int page, ItemUIPageIndex& item, int) {
        _listItemPage.emplace_back(&item);
        item.Init(page);
        item.OnChangePage.Clear();
        item.OnChangePage.Add(this, &PageUIComponent::OnPageTurned);
    });
    _currentPage = 0;
    if (!_listItemPage.empty()) _listItemPage.front()->OnClickPage();
}

void PageUIComponent::Step(int by) {
    int count = static_cast<int>(_listItemPage.size());
    // Wraps around: of 3 pages, a step of -1 from page 0 leads to 2, and +1 from page 2 to 0.
    // Adding the count keeps the remainder from going negative.
    if (count > 0) _listItemPage[(_currentPage + by + count) % count]->OnClickPage();
}

void PageUIComponent::OnPageTurned(int page) {
    _currentPage = page;
    if (auto* view = posContainPage->GetInParents<ScrollView>()) view->Reveal(*_listItemPage[page]->GetObject().rect);
    OnChangePage.Post(page);
}

void PageUIComponent::RefreshData() {
    // With the list empty, Step does nothing until OpenWithParam fills it again.
    _listItemPage.clear();
    ExtensionUI::FillData<ItemUIPageIndex>(*posContainPage, std::vector<int>());
}

void PageUIComponent::Close() {
    RefreshData();
    APanel::Close();
}

} // namespace game
