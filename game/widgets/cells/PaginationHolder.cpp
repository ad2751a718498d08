#include "game/widgets/cells/PaginationHolder.h"

#include "engine/assets/Instantiate.h"

#include <algorithm>
#include <fmt/format.h>
#include <stdexcept>

namespace game {

void PaginationButton::OnCreated() {
    button->onClick.Add(this, [this] {
        if (onSelect) onSelect(index);
    });
}

void PaginationButton::SetIndex(int page) {
    index = page;
    textIndex->SetNumber(page);
}

void PaginationButton::SetActive(bool isCurrent) {
    imageActiveState->GetObject().SetActive(isCurrent);
    imageNormalState->GetObject().SetActive(!isCurrent);
    textIndex->color = isCurrent ? activeTextColor : normalTextColor;
}

void PaginationHolder::OnCreated() {
    buttonPrevious->onClick.Add(this, [this] { SelectPage(currentIndex - 1); });
    buttonNext->onClick.Add(this, [this] { SelectPage(currentIndex + 1); });
}

void PaginationHolder::SetData(int currentPage, int pageCount) {
    currentIndex = currentPage;
    totalPages = pageCount;
    InitializePages();
}

void PaginationHolder::SelectPage(int page) {
    if (onSelectIndex) onSelectIndex(page);
    currentIndex = page;
    InitializePages();
}

void PaginationHolder::InitializePages() {
    if (currentIndex < 1 || currentIndex > totalPages) {
        throw std::out_of_range(fmt::format("There is no page {} of {}", currentIndex, totalPages));
    }
    int first = std::max(currentIndex - offset, 1);
    int last = std::min(currentIndex + offset, totalPages);
    if (totalPages > 2 * offset) { // enough pages to keep the row full at its ends
        first = std::min(first, totalPages - 2 * offset);
        last = first + 2 * offset;
    }
    buttonPrevious->GetObject().SetActive(currentIndex > 1);
    buttonNext->GetObject().SetActive(currentIndex < last);

    std::size_t place = 0;
    for (int page = first; page <= last; ++page) {
        PaginationButton& number = ButtonAt(place++);
        number.GetObject().SetActive(true);
        number.SetIndex(page);
        number.SetActive(page == currentIndex);
    }
    for (; place < paginationButtons.size(); ++place) paginationButtons[place]->GetObject().SetActive(false);
}

PaginationButton& PaginationHolder::ButtonAt(std::size_t place) {
    if (place < paginationButtons.size()) return *paginationButtons[place];
    PaginationButton& made = engine::Instantiate(*buttonPrefab, buttonHolder.Get());
    made.onSelect = [this](int page) { SelectPage(page); };
    paginationButtons.emplace_back(&made);
    return made;
}

} // namespace game
