/*
 * Lays the challenges out from the last to the first and turns the cell that the list rests on
 * into the selection. A tap only scrolls, so taps and drags both select through OnSelectionChange.
 * The selected id is kept in the context that the scroller shares with its cells.
 */
#include "game/meta/menu/adventure/AdventureFloorScroller2.h"

#include "engine/ui/ScreenTree.h"
#include "game/backend/models/ChallengeAdventureConfig.h"

#include <fmt/format.h>

namespace game {

void AdventureFloorItem2::Initialize() {
    btnClick->onClick.Add(this, [this] { GetContext().OnClick(Index()); });
}

void AdventureFloorItem2::UpdateContent(const AdventureFloorItemData2& item) {
    txtFloor->text = fmt::format("Trial {}", item.Id);
    partNormal->SetActive(item.IsUnlock);
    partLock->SetActive(!item.IsUnlock);
    partSelect->SetActive(item.Id == GetContext().selectedId);
    road->SetActive(item.Id > 1);
}

void AdventureFloorScroller2::OnCreated() {
    ItemList::OnCreated();
    GetContext().OnClick = [this](int cell) { snap->ScrollTo(cell, 0.3f); };
    snap->onSelectionChanged.Add(this, &AdventureFloorScroller2::OnSelectionChange);
}

void AdventureFloorScroller2::UpdateData(const std::vector<ChallengeAdventureConfig>& challenges, int floorUnlock) {
    std::vector<AdventureFloorItemData2> steps;
    for (int id = static_cast<int>(challenges.size()); id >= 1; --id) {
        steps.push_back({id, id <= floorUnlock, std::make_shared<ChallengeAdventureConfig>(challenges[id - 1])});
    }
    // Set before the jump, so that OnSelectionChange finds the id unchanged and posts nothing.
    GetContext().selectedId = floorUnlock;
    UpdateContents(std::move(steps));
    if (challenges.empty()) return;
    engine::LayOutScreens(); // a window that was just made has no size yet
    // Ids run downwards: of 10 challenges, id 10 is in cell 0 and id 3 in cell 7.
    snap->JumpTo(Count() - floorUnlock);
}

void AdventureFloorScroller2::OnSelectionChange(int cell) {
    if (cell >= Count()) return; // it was emptied while it was coming to rest
    const AdventureFloorItemData2& item = Items()[cell];
    // Locked cells are refused before std::exchange can store their id, so the former selection
    // stays.
    if (!item.IsUnlock || std::exchange(GetContext().selectedId, item.Id) == item.Id) return;
    RefreshCells();
    OnChange.Post(item);
}

} // namespace game
