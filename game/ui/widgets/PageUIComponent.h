#pragma once
#include "engine/core/Event.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/ui/panels/APanel.h"

#include <vector>

namespace game {

/// Stands for one page; see `PageUIComponent`.
class ItemUIPageIndex final : public engine::Component {
public:
    engine::Ref<engine::Toggle> myToggle;
    engine::Ref<engine::Text> txtPage;
    REFLECT(ItemUIPageIndex, myToggle, txtPage)

    engine::Event<int> OnChangePage; // it was turned to; pages count from 0

    void Init(int pageIndex);
    void OnClickPage() { myToggle->SetOn(true); }

private:
    void Tell(bool isOn);
    int _pageIndex = 0;
};

/// Turns the pages of a list that shows ten elements at a time, round and round. The indicators need a `ToggleGroup`
/// around them, and a `ScrollView` if there may be many.
class PageUIComponent final : public APanel {
public:
    engine::Ref<engine::SceneObject> posContainPage; // holds the indicators, the first of which is the one to copy
    engine::Ref<engine::Button> btnNext;
    engine::Ref<engine::Button> btnBack;
    REFLECT_DERIVED(PageUIComponent, APanel, posContainPage, btnNext, btnBack)

    engine::Event<int> OnChangePage; // from 0

    /// Opens it and turns to the first page.
    void OpenWithParam(int elementCount);
    /// Without pages until it is opened again.
    void RefreshData();
    void Close() override;

    void OnCreated() override;

private:
    void OnChangeNextPage() { Step(1); }
    void OnChangePreviousPage() { Step(-1); }
    void Step(int by);
    void OnPageTurned(int page);

    std::vector<engine::Ref<ItemUIPageIndex>> _listItemPage;
    int _currentPage = 0;
};

} // namespace game
