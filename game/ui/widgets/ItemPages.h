#pragma once
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

#include <vector>

namespace game {

/// The number of a page.
class ItemPage final : public engine::Component {
public:
    engine::Ref<engine::Text> textNumber;
    engine::Ref<engine::Toggle> toggle;
    REFLECT(ItemPage, textNumber, toggle)

    void SetData(int number) { textNumber->SetNumber(number); }
};

/// Turns pages. Of many it shows a few numbers, which move along with the chosen one. Their toggles need a
/// `ToggleGroup` around them.
class ItemPages final : public engine::Component {
public:
    engine::Ref<engine::Button> buttonNext;
    engine::Ref<engine::Button> buttonPrev;
    std::vector<engine::Ref<ItemPage>> pages;
    REFLECT(ItemPages, buttonNext, buttonPrev, pages)

    /// The player has turned to another page, counted from 0. Of any pager.
    static engine::Event<int>& OnChanged();

    /// Begins at the first of so many pages.
    void SetData(int pageCount);

    void OnCreated() override;
    void OnEnabled() override { SetData(usualCount); }

private:
    int Shown() const { return static_cast<int>(pages.size()); }
    void OnNext() { TurnTo(_pageIndex + 1); }
    void OnPrev() { TurnTo(_pageIndex - 1); }
    void TurnTo(int page);
    void OnPageChanged(int page);
    int CalculateFirstIndex(int page) const;
    void Refresh();

    static constexpr int usualCount = 10;
    int _pageFirstIndex = 0; // the first page whose number is shown
    int _pageIndex = 0;
    int _pageMax = 0;
};

} // namespace game
