#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <functional>
#include <vector>

namespace game {

/// The number of one page in a `PaginationHolder`.
class PaginationButton final : public engine::Component {
public:
    engine::Ref<engine::Image> imageNormalState, imageActiveState;
    engine::Ref<engine::Text> textIndex;
    engine::Color normalTextColor, activeTextColor;
    engine::Ref<engine::Button> button;
    REFLECT(PaginationButton, imageNormalState, imageActiveState, textIndex, normalTextColor, activeTextColor, button)

    std::function<void(int page)> onSelect;

    void SetIndex(int page);
    void SetActive(bool isCurrent);

    void OnCreated() override;

private:
    int index = 0;
};

/// Turns the pages of a long list: the numbers around the current page between two arrows. Pages count from 1.
class PaginationHolder final : public engine::Component {
public:
    engine::Ref<PaginationButton> buttonPrefab;
    engine::Ref<engine::Button> buttonPrevious, buttonNext;
    engine::Ref<engine::SceneObject> buttonHolder;
    int offset = 2; // pages shown on each side of the current one
    REFLECT(PaginationHolder, buttonPrefab, buttonPrevious, buttonNext, buttonHolder, offset)

    /// Called before the chosen page is marked.
    std::function<void(int page)> onSelectIndex;

    /// Throws for a page that isn't one of them.
    void SetData(int currentPage, int pageCount);
    void SelectPage(int page);

    void OnCreated() override;

private:
    void InitializePages();
    PaginationButton& ButtonAt(std::size_t place);

    std::vector<engine::Ref<PaginationButton>> paginationButtons; // from left to right; spare ones are hidden
    int currentIndex = 1;
    int totalPages = 1;
};

} // namespace game
