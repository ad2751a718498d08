/*
 * Keeps one scene object per entry and reuses them across refreshes, so the pool grows to the
 * largest count seen until ClearItems empties it. Init has to come before RefreshData, which reads
 * the source unchecked.
 */
#include "game/ui/lists/ModifiedGridListView.h"

#include "engine/assets/Instantiate.h"

using namespace engine;

namespace game {

void ModifiedGridListView::Init(IModifiedGridListViewDatasource& source) {
    ClearItems();
    Datasource = &source;
}

void ModifiedGridListView::RefreshData() {
    HideAllItems();
    int count = Datasource->GetItemCount();
    for (int index = 0; index < count; index++) {
        // With 3 objects kept and 5 entries, copies are made at 3 and 4 only; a later refresh with
        // 2 entries leaves three hidden.
        if (index == std::ssize(items)) {
            const SceneObject& original = dynamic_cast<Component&>(*itemPrefab).GetObject();
            items.emplace_back(&Instantiate(original, &content->GetObject()));
        }
        SceneObject& item = *items[index];
        Datasource->SetCellData(*item.GetComponent<IModifiedGridListViewItem>(), index);
        item.SetActive(true);
    }
}

void ModifiedGridListView::HideAllItems() {
    for (const auto& item : items) item->SetActive(false);
}

void ModifiedGridListView::ClearItems() {
    HideAllItems(); // they are there until the end of the frame
    for (const auto& item : items) Destroy(item);
    items.clear();
}

} // namespace game
