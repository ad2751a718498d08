#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/UiRect.h"

#include <vector>

namespace game {

/// Marks the component of a grid's item that its data source fills.
struct IModifiedGridListViewItem {
    virtual ~IModifiedGridListViewItem() = default;
};

struct IModifiedGridListViewDatasource {
    virtual ~IModifiedGridListViewDatasource() = default;
    virtual int GetItemCount() = 0;
    virtual void SetCellData(IModifiedGridListViewItem& cell, int index) = 0;
};

/// A short list with an object for each entry, which a layout group places. Long ones are a `RecyclingList`.
class ModifiedGridListView final : public engine::Component {
public:
    engine::Ref<engine::UiRect> content;
    engine::Ref<IModifiedGridListViewItem> itemPrefab;
    REFLECT(ModifiedGridListView, content, itemPrefab)

    /// Begins anew with another source.
    void Init(IModifiedGridListViewDatasource& source);
    bool IsInitialized() const { return Datasource != nullptr; }
    /// Items that are not needed are hidden and kept.
    void RefreshData();
    void HideAllItems();
    void ClearItems();

private:
    engine::Ref<IModifiedGridListViewDatasource> Datasource;
    std::vector<engine::Ref<engine::SceneObject>> items;
};

} // namespace game
