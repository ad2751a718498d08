#pragma once
#include "engine/core/Task.h"
#include "engine/screens/RecyclingList.h"
#include "engine/screens/ScreenController.h"
#include "game/backend/core/ExtensionException.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/APanel.h"
#include "game/ui/panels/BasePanel.h"

#include <vector>

namespace game {

/// A screen that fetches records and shows each in a row. A list screen derives from one of the bases below and adds
/// its row and what it fetches:
///
///     class ItemUIEventRow : public engine::ListCell {
///     public:
///         engine::Ref<engine::Text> txtName;
///         REFLECT_DERIVED(ItemUIEventRow, ListCell, txtName)
///         void LoadData(const Score& score) { txtName->text = score.name; }
///     };
///     class EventBoard : public ScrollRowBasePanel<Score, ItemUIEventRow> {
///     public:
///         REFLECT_DERIVED(EventBoard, ScrollRowBasePanel)
///         Task<std::vector<Score>> LoadData(CancelToken cancel) override { return API::APIGame->GetScores(cancel); }
///     };
///
/// Columns and direction are those of the `scroller`. `Host` is what the screen is beside that.
template <class Host, class T, class TD>
class ScrollRows : public Host, public engine::IListSource {
public:
    engine::Ref<engine::RecyclingList> scroller;
    engine::Ref<TD> prefabCellView; // each row is a copy of it
    REFLECT_DERIVED(ScrollRows, typename Host::ReflectedSelf, scroller, prefabCellView)

    /// What is shown.
    std::vector<T> ListData;

    /// Fetches anew, as for another page. The rows stay until the new ones are there. An earlier fetch that is still
    /// under way is given up. Runs at each opening: a screen that is handed its rows later overrides it to do nothing.
    virtual void InitData() { engine::Start(ProcessInitData()); }
    /// Shows `ListData` from its beginning.
    virtual void ReloadScroll() {
        scroller->SetSource(*this);
        scroller->ReloadData();
    }

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(ListData.size()); }
    float GetCellViewSize(engine::RecyclingList& list, int) override {
        if (rowSize <= 0) rowSize = prefabCellView->GetObject().rect->Size()[list.Axis()];
        return rowSize;
    }
    engine::ListCell& GetCellView(engine::RecyclingList& list, int index, int) override {
        TD& row = list.TakeCell(*prefabCellView);
        FillRow(row, index);
        return row;
    }

protected:
    /// Pass `cancel` on to what is awaited: then nothing of a fetch that was given up reaches the screen.
    virtual engine::Task<std::vector<T>> LoadData(engine::CancelToken cancel) = 0;
    /// For rows that need more than their record. The row's `LoadData` may return a task.
    virtual void FillRow(TD& row, int index) { (void)row.LoadData(ListData[index]); }
    virtual void OnLoadFailed(const std::exception& error) { ExtensionException::ShowException(error); }

    /// For the host, at each opening: the rows of the last one are not seen again.
    void OpenList() {
        if (prefabCellView->IsActive()) prefabCellView->GetObject().SetActive(false);
        ListData.clear();
        ReloadScroll();
        InitData();
    }

private:
    engine::Task<> ProcessInitData() {
        engine::CancelToken load = loads.Restart();
        try {
            ApiLoading screen;
            ListData = co_await LoadData(load).Within(load);
            ReloadScroll();
        } catch (const std::exception& error) {
            OnLoadFailed(error);
        }
    }

    engine::CancelSource loads; // the last one counts
    float rowSize = 0;          // measured once
};

/// On a part of a screen that is opened and closed by its owner.
template <class T, class TD>
class ScrollRowBasePanel : public ScrollRows<APanel, T, TD> {
    using Rows = ScrollRows<APanel, T, TD>;

public:
    REFLECT_DERIVED(ScrollRowBasePanel, Rows)

    void Open() override {
        APanel::Open();
        this->OpenList();
    }
};

/// On a window or popup, whose properties are `TW`.
template <class T, class TD, class TW = engine::WindowProperties>
class ScrollRowBaseWindow : public ScrollRows<engine::WindowController<TW>, T, TD> {
    using Rows = ScrollRows<engine::WindowController<TW>, T, TD>;

public:
    REFLECT_DERIVED(ScrollRowBaseWindow, Rows)

    void OnPropertiesSet() override { this->OpenList(); }
};

/// On a panel that is opened by key. Only the log hears of a failure.
template <class T, class TD>
class ScrollRowNewBasePanel : public ScrollRows<BasePanel, T, TD> {
    using Rows = ScrollRows<BasePanel, T, TD>;

public:
    REFLECT_DERIVED(ScrollRowNewBasePanel, Rows)

    void TurnOn() override {
        BasePanel::TurnOn();
        this->OpenList();
    }

protected:
    void OnLoadFailed(const std::exception&) override { throw; }
};

/// A list alone, which its owner fills with `OnInit`.
struct ScrollRowPart : engine::Component {
    REFLECT(ScrollRowPart)
};
template <class T, class TD>
class ScrollRowBase : public ScrollRows<ScrollRowPart, T, TD> {
    using Rows = ScrollRows<ScrollRowPart, T, TD>;

public:
    REFLECT_DERIVED(ScrollRowBase, Rows)

    virtual void OnInit() { this->OpenList(); }
    virtual void OnClose() {}
};

} // namespace game
