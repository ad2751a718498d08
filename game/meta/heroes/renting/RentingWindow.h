#pragma once
#include "engine/ui/Toggle.h"
#include "game/meta/heroes/renting/ApiRenting.h"
#include "game/meta/heroes/renting/RentingCards.h"
#include "game/ui/lists/Recycler.h"
#include "game/ui/views/UIWindow.h"
#include "game/widgets/kit/ListState.h"

#include <string>

namespace game {

class RentingCellView : public engine::ListCell {
public:
    REFLECT_DERIVED(RentingCellView, ListCell)
    virtual void SetData(const RentingRows& rows, int index) = 0;
};

class RentingCellViewHeader final : public RentingCellView {
public:
    engine::Ref<engine::Text> textTitle;
    REFLECT_DERIVED(RentingCellViewHeader, RentingCellView, textTitle)
    void SetData(const RentingRows& rows, int index) override { textTitle->text = rows[index].Title; }
};

class RentingCellViewContent final : public RentingCellView {
public:
    std::vector<engine::Ref<RentingCardGeneric>> items;
    REFLECT_DERIVED(RentingCellViewContent, RentingCellView, items)
    void SetData(const RentingRows& rows, int index) override;
};

/// The list of one tab. While it is shown, it follows what actions change in its record.
class RentingScroller : public RecyclerMulti<ModelRentingCellView, RentingCellView> {
public:
    engine::Ref<ListState> Overlay;
    REFLECT_DERIVED(RentingScroller, RecyclerMulti, Overlay)

    /// Of two loads, only the newer counts.
    engine::Task<> Load(ModelRentingFilter filter, int index, int page, int limit);

protected:
    /// Keeps the answer in the client's lists and shows it, unless it is cancelled before.
    virtual engine::Task<> Fetch(const ModelRentingFilter& filter, int page, int limit, engine::CancelToken cancel) = 0;

    template <class Record>
    void ProcessData(const Record& record) {
        if (!IsActive()) return;
        SetData(RowsOf(record));
        if (!Overlay->waiting->IsActiveSelf()) ShowWhetherEmpty();
    }
    template <class Record>
    engine::Task<> Keep(engine::Task<std::optional<Record>> fetching, std::optional<Record> ModelApiRenting::* place,
                        engine::CancelToken cancel);

private:
    void ShowWhetherEmpty();

    engine::CancelSource loading;
    std::string whyEmpty;
};

class RentingScrollerMarket final : public RentingScroller {
public:
    REFLECT_DERIVED(RentingScrollerMarket, RentingScroller)
    void OnCreated() override;

private:
    engine::Task<> Fetch(const ModelRentingFilter& filter, int page, int limit, engine::CancelToken cancel) override;
};

class RentingScrollerRent final : public RentingScroller {
public:
    REFLECT_DERIVED(RentingScrollerRent, RentingScroller)
    void OnCreated() override;

private:
    engine::Task<> Fetch(const ModelRentingFilter& filter, int page, int limit, engine::CancelToken cancel) override;
};

class RentingScrollerLease final : public RentingScroller {
public:
    REFLECT_DERIVED(RentingScrollerLease, RentingScroller)
    void OnCreated() override;

private:
    engine::Task<> Fetch(const ModelRentingFilter& filter, int page, int limit, engine::CancelToken cancel) override;
};

/// The market for blockchain heroes. Each showing begins on its first tab, with a filter that lets everything through.
class RentingWindow final : public UIWindow {
public:
    std::vector<engine::Ref<engine::Toggle>> toggleTabs; // market, renting, lease
    std::vector<engine::Ref<RentingScroller>> scrollers; // one for each tab
    engine::Ref<engine::Button> buttonFilter, btnBack;
    REFLECT_DERIVED(RentingWindow, UIWindow, toggleTabs, scrollers, buttonFilter, btnBack)

    void OnCreated() override;
    void OnShown() override;
    void OnHidden() override;

private:
    void LoadTab();
    void OnFilterClick();
    void OnFilterChanged(const ModelRentingFilter& filter);

    ModelRentingFilter _filter;
};

} // namespace game
