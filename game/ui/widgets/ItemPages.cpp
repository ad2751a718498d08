/*
 * Lays a short row of toggles over a longer range of pages. Arrows and toggles both end in
 * OnPageChanged, which stores the page, posts it on the one event per app and refreshes numbers
 * and arrows. SetData goes back to the first page without posting.
 */
#include "game/ui/widgets/ItemPages.h"

#include "engine/core/App.h"

using namespace engine;

namespace game {
namespace {

const PerApp<Event<int>> onChanged;

} // namespace

Event<int>& ItemPages::OnChanged() {
    return *onChanged;
}

void ItemPages::OnCreated() {
    buttonNext->onClick.Add(this, &ItemPages::OnNext);
    buttonPrev->onClick.Add(this, &ItemPages::OnPrev);
    for (int place = 0; place < Shown(); place++) {
        // The place is fixed here, but `_pageFirstIndex` is read when the toggle changes, so one
        // toggle can stand for different pages over time.
        pages[place]->toggle->onValueChanged.Add(this, [this, place](bool isOn) {
            if (isOn) OnPageChanged(_pageFirstIndex + place);
        });
    }
}

void ItemPages::SetData(int pageCount) {
    for (int place = 0; place < Shown(); place++) {
        Toggle& toggle = *pages[place]->toggle;
        toggle.SetOnSilently(place == 0);
        toggle.GetObject().SetActive(place < pageCount);
    }
    _pageFirstIndex = 0;
    _pageIndex = 0;
    _pageMax = pageCount;
    Refresh();
}

void ItemPages::TurnTo(int page) {
    if (page < 0 || page >= _pageMax) return;
    _pageFirstIndex = CalculateFirstIndex(page);
    // Silent, because the toggle's listener would otherwise call OnPageChanged a second time.
    pages[page - _pageFirstIndex]->toggle->SetOnSilently(true); // it may be on already, for another page
    OnPageChanged(page);
}

void ItemPages::OnPageChanged(int page) {
    _pageIndex = page;
    OnChanged().Post(page);
    Refresh();
}

/// Moves the numbers only as far as needed.
int ItemPages::CalculateFirstIndex(int page) const {
    // With 5 toggles that begin at page 0, page 5 moves the first to 1; pages 1 to 5 then leave it
    // there, and page 0 moves it back.
    if (page - _pageFirstIndex >= Shown()) return page - Shown() + 1;
    return std::min(page, _pageFirstIndex);
}

void ItemPages::Refresh() {
    int number = _pageFirstIndex;
    for (auto& page : pages) page->SetData(++number);
    buttonNext->GetObject().SetActive(_pageIndex < _pageMax - 1);
    buttonPrev->GetObject().SetActive(_pageIndex > 0);
}

} // namespace game
