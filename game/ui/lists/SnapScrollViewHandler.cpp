/*
 * Items are made only when the records outnumber them, and stay in `currentItems` in record order,
 * so that a later fill uses them again from the front.
 */
#include "game/ui/lists/SnapScrollViewHandler.h"

#include "engine/assets/Instantiate.h"

namespace game {

void SnapScrollViewHandler::AddItem(const IScrollViewItem& original) {
    engine::UiRect* content = scrollRect->GetComponent<engine::ScrollView>()->Content();
    currentItems.emplace_back(&engine::Instantiate(original, &content->GetObject()));
}

void SnapScrollViewHandler::ClearElements() {
    for (const auto& item : currentItems) item->Clear();
}

void SnapScrollViewHandler::Clear() {
    for (const auto& item : currentItems) {
        item->GetObject().SetActive(false); // it is there until the end of the frame
        engine::Destroy(&item->GetObject());
    }
    // The next fill would otherwise write its records into items that are ending.
    currentItems.clear();
    scrollRect->SetEnabled(false);
}

} // namespace game
