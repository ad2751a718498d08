#pragma once
#include "engine/core/SceneObject.h"
#include "engine/screens/SnapScroll.h"

#include <any>
#include <vector>

namespace game {

/// One item of a `SnapScrollViewHandler`.
class IScrollViewItem : public engine::Component {
public:
    /// The record is of the type that the list was filled with.
    virtual void ApplyData(const std::any& record) = 0;
    virtual void Clear() = 0;
};

/// Fills a scroll view that comes to rest on its items, and uses them again for other records.
class SnapScrollViewHandler final : public engine::Component {
public:
    engine::Ref<engine::SnapScroll> scrollRect;
    REFLECT(SnapScrollViewHandler, scrollRect)

    /// Items behind the last record stay as they are; `ClearElements` first empties them.
    template <class T>
    void InitiateElements(const std::vector<T>& records, const IScrollViewItem& original) {
        for (std::size_t index = 0; index < records.size(); index++) {
            if (index == currentItems.size()) AddItem(original);
            currentItems[index]->ApplyData(records[index]);
        }
    }
    void ShowScrollRect() { scrollRect->SetEnabled(true); }
    void ClearElements();
    /// Ends all items and switches the snapping off.
    void Clear();

private:
    void AddItem(const IScrollViewItem& original);
    std::vector<engine::Ref<IScrollViewItem>> currentItems;
};

} // namespace game
