#pragma once
#include "engine/data/Reflect.h"
#include "engine/screens/RecyclingList.h"

#include <algorithm>
#include <fmt/format.h>
#include <vector>

namespace game {

/// A record that says which kind of cell shows it.
template <class TType>
struct IRecyclerModel {
    TType Type{};
};

/// A cell with places for one record each. `TItem` has a `SetData(const TModel&)`.
template <class TModel, class TItem>
class RecyclerCellView : public engine::ListCell {
public:
    std::vector<engine::Ref<TItem>> items; // in the order in which they are shown
    REFLECT_DERIVED(RecyclerCellView, ListCell, items)

    /// Places behind the last record get an empty one, which each item shows in its own way.
    virtual void SetData(const std::vector<TModel>& data, int first) {
        for (int place = 0; place < std::ssize(items); place++) {
            int index = first + place;
            (void)items[place]->SetData(index < std::ssize(data) ? data[index] : TModel{});
        }
    }
};

/// What both kinds of recycler share: a list that is handed its records. When it gets others, it stays as far down as
/// it was.
template <class TModel>
class RecyclerBase : public engine::Component, public engine::IListSource {
public:
    engine::Ref<engine::RecyclingList> scroller;
    REFLECT(RecyclerBase, scroller)

    void SetData(std::vector<TModel> data) {
        _data = std::move(data);
        UpdateCellSize();
        OnSetData();
        ReloadData();
    }
    /// What is shown. Override it to show only some of the records.
    virtual const std::vector<TModel>& GetData() const { return _data; }

    void ReloadData() {
        float size = scroller->ScrollSize();
        scroller->SetSource(*this);
        scroller->ReloadData(size > 0 ? scroller->ScrollPosition() / size : 0);
    }
    void JumpToDataIndex(int index, engine::Ease ease = engine::Ease::OutQuad, float seconds = 0) {
        scroller->JumpTo(index, {.seconds = seconds, .ease = ease});
        ReloadData(); // a cell may show that it is the one
    }

protected:
    /// The time to prepare what the cells need beside their records.
    virtual void OnSetData() {}
    virtual void UpdateCellSize() = 0;
    float SizeOf(const engine::ListCell& cell) const { return cell.GetObject().rect->Size()[scroller->Axis()]; }

    std::vector<TModel> _data;
};

/// Shows all records in cells of one kind, as many in each as it has places.
///
///     class AirdropCellViewRanking : public RecyclerCellView<RankData, AirdropRanking> {
///         REFLECT_DERIVED(AirdropCellViewRanking, RecyclerCellView)
///     };
///     class AirdropScrollerRanking : public RecyclerSingle<RankData, AirdropCellViewRanking> {
///         REFLECT_DERIVED(AirdropScrollerRanking, RecyclerSingle)
///     };
///     scrollerRanking->SetData(board->ranks);
template <class TModel, class TCellView>
class RecyclerSingle : public RecyclerBase<TModel> {
    using Base = RecyclerBase<TModel>;

public:
    engine::Ref<TCellView> cellView; // each cell is a copy of it
    REFLECT_DERIVED(RecyclerSingle, Base, cellView)

    int ItemPerCell() const { return std::max(static_cast<int>(cellView->items.size()), 1); }

    int GetNumberOfCells(engine::RecyclingList&) override {
        int count = static_cast<int>(this->GetData().size());
        return (count + ItemPerCell() - 1) / ItemPerCell();
    }
    float GetCellViewSize(engine::RecyclingList&, int) override { return _cellSize; }
    engine::ListCell& GetCellView(engine::RecyclingList& list, int index, int) override {
        TCellView& cell = list.TakeCell(*cellView);
        int first = index * ItemPerCell();
        int last = first + ItemPerCell() - 1;
        cell.GetObject().SetName(first == last ? fmt::format("Cell {}", first)
                                               : fmt::format("Cell {} to {}", first, last));
        cell.SetData(this->GetData(), first);
        return cell;
    }

private:
    void UpdateCellSize() override { _cellSize = this->SizeOf(*cellView); }
    float _cellSize = 0;
};

/// Shows each record in a cell of its own kind. Records are an `IRecyclerModel` or shared ones.
template <class TModel, class TCellView>
class RecyclerMulti : public RecyclerBase<TModel> {
    using Base = RecyclerBase<TModel>;

public:
    std::vector<engine::Ref<TCellView>> cellViews; // by the value of a record's type
    REFLECT_DERIVED(RecyclerMulti, Base, cellViews)

    int GetNumberOfCells(engine::RecyclingList&) override { return static_cast<int>(this->GetData().size()); }
    float GetCellViewSize(engine::RecyclingList&, int index) override { return _cellSize.at(KindOf(index)); }
    engine::ListCell& GetCellView(engine::RecyclingList& list, int index, int) override {
        TCellView& cell = list.TakeCell(*cellViews.at(KindOf(index)));
        cell.GetObject().SetName(fmt::format("Cell {}", index));
        cell.SetData(this->GetData(), index);
        return cell;
    }

private:
    std::size_t KindOf(int index) const {
        const TModel& record = this->GetData()[index];
        if constexpr (requires { record->Type; }) {
            return static_cast<std::size_t>(record->Type);
        } else {
            return static_cast<std::size_t>(record.Type);
        }
    }
    void UpdateCellSize() override {
        _cellSize.clear();
        for (const auto& cell : cellViews) _cellSize.push_back(this->SizeOf(*cell));
    }
    std::vector<float> _cellSize;
};

} // namespace game
