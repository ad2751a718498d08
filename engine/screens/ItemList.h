#pragma once
#include "engine/screens/RecyclingList.h"

#include <vector>

namespace engine {

struct NoContext {};

/// A cell that shows one item of an `ItemList`. `Context` is what all cells of a list share, such as the chosen entry
/// and what a tap does.
template <class Item, class Context = NoContext>
class ItemCell : public ListCell {
public:
    /// Once, before its first item: the place to add listeners.
    virtual void Initialize() {}
    virtual void UpdateContent(const Item& item) = 0;
    Context& GetContext() const { return *context; }

private:
    template <class I, class C>
    friend class ItemList;
    Context* context = nullptr;
};

/// A recycling list that is handed its items and shows each in a cell of one kind.
///
///     class FloorList : public ItemList<Floor, FloorContext> {
///         REFLECT_DERIVED(FloorList, RecyclingList, cellPrefab, cellSize)
///     };
template <class Item, class Context = NoContext>
class ItemList : public RecyclingList, public IListSource {
public:
    using Cell = ItemCell<Item, Context>;

    Ref<Cell> cellPrefab;
    float cellSize = 0; // 0: as the template is

    /// Shows other items and stays where it is, as far as they reach.
    void UpdateContents(std::vector<Item> newItems) {
        items = std::move(newItems);
        SetSource(*this);
        ReloadInPlace();
    }
    /// Shows the same items again, as after a change of the context.
    void RefreshCells() override {
        for (ListCell* cell : CellsInSight()) static_cast<Cell*>(cell)->UpdateContent(items[cell->Index()]);
    }
    const std::vector<Item>& Items() const { return items; }
    Context& GetContext() { return context; }

    int GetNumberOfCells(RecyclingList&) override { return static_cast<int>(items.size()); }
    float GetCellViewSize(RecyclingList&, int) override {
        return cellSize > 0 ? cellSize : cellPrefab->GetObject().rect->Size()[Axis()];
    }
    ListCell& GetCellView(RecyclingList&, int index, int) override {
        Cell& cell = TakeCell(*cellPrefab);
        cell.UpdateContent(items[index]);
        return cell;
    }
    void OnCellMade(RecyclingList&, ListCell& made) override {
        Cell& cell = dynamic_cast<Cell&>(made);
        cell.context = &context;
        cell.Initialize();
    }

private:
    std::vector<Item> items;
    Context context{};
};

} // namespace engine
