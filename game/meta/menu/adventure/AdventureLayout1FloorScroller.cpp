/*
 * Shows a tower as a list from its top floor down, with empty cells at both ends, and tells taps
 * from drags. SetData builds the cells and removes the mark, after which SelectFloor marks a floor
 * and scrolls to it. A tap is both reported and selected here, whereas a drag is only reported,
 * which leaves the marking to a listener.
 */
#include "game/meta/menu/adventure/AdventureLayout1FloorScroller.h"

#include "engine/core/Log.h"
#include "engine/data/TextFormat.h"

#include <algorithm>

using namespace engine;

namespace game {

/// Only the first three have an ending of their own, so 21 is "21th".
static std::string OrdinalOfFloor(int floor) {
    return fmt::format("{}{}", floor, floor == 1 ? "st" : floor == 2 ? "nd" : floor == 3 ? "rd" : "th");
}

void AdventureDetailFloorItem1::Initialize() {
    button->onClick.Add(this, [this] { GetContext().OnCellClicked(Index()); });
}

void AdventureDetailFloorItem1::UpdateContent(const std::optional<TowerFloor>& floor) {
    holder->SetActive(floor.has_value());
    if (!floor) return;
    const bool isOpen = floor->status != TowerFloor::Status::Locked;
    const bool isCleared = floor->status == TowerFloor::Status::Cleared;

    textFloorIndex->text = FormatText(textFloorIndexFormat, floor->floorIndex);
    // The default text names the floor below: a locked floor 5 asks for the "4th".
    textLocked->text = floor->unlockText.empty() ? FormatText(textLockedStatus, OrdinalOfFloor(floor->floorIndex - 1))
                                                 : floor->unlockText;
    textFloorChallengeStatus->text = isCleared ? textStatusSweepPossible : textStatusChallengeStatus;
    imageFloorInformation->style = isCleared ? imgSweepPanel : imgChallengePanel;
    imageBackground->sprite = isOpen ? normalBackground : lockedBackground;

    textLocked->GetObject().SetActive(!isOpen);
    textFloorIndex->GetObject().SetActive(isOpen);
    textFloorChallengeStatus->GetObject().SetActive(isOpen);
    imageFloorInformation->GetObject().SetActive(isOpen);
    imagePortal->GetObject().SetActive(isOpen);
    // A locked floor can be scrolled to, but it shows no mark.
    imgSelected->GetObject().SetActive(isOpen && GetContext().SelectedIndex == Index());
    imgRoadPath->GetObject().SetActive(floor->floorIndex > 1);
    ground->SetActive(floor->floorIndex == 1);
}

void AdventureLayout1FloorScroller::OnCreated() {
    ItemList::OnCreated();
    GetContext().OnCellClicked = [this](int cell) { OnCellClickCallback(cell); };
    snap->onSelectionChanged.Add(this, &AdventureLayout1FloorScroller::OnCameToRest);
}

void AdventureLayout1FloorScroller::SetData(int floors, int nextFloor, const std::string& unlockText) {
    using enum TowerFloor::Status;
    floorCount = std::max(floors, 0);
    // A tower of 10 floors has 14 cells: floor 10 is in cell 2, floor 1 in cell 11, and the two at
    // each end stay empty.
    std::vector<std::optional<TowerFloor>> cells(floorCount + 2 * emptyCells);
    for (int floor = 1; floor <= floorCount; ++floor) {
        // With nextFloor 4, floors 1 to 3 are cleared, 4 is current and the rest are locked.
        cells[CellOf(floor)] = TowerFloor{floor, floor > nextFloor ? Locked : floor == nextFloor ? Current : Cleared};
    }
    // In a finished tower of 10 nextFloor is 11, whose cell is 1. Without the check an empty cell
    // above the top would become a floor.
    if (!unlockText.empty() && nextFloor <= floorCount) {
        cells[CellOf(nextFloor)] = TowerFloor{nextFloor, Locked, unlockText};
    }
    // -1 matches no cell, so the mark of the former tower doesn't carry over to this one.
    GetContext().SelectedIndex = -1;
    marginCells = static_cast<int>(cells.size()); // every floor stays built
    UpdateContents(std::move(cells));
}

void AdventureLayout1FloorScroller::SelectFloor(int floor, float seconds) {
    if (floorCount == 0) return;
    // Set before the scroll, so that OnCameToRest recognises the cell and doesn't report the
    // movement as a drag.
    GetContext().SelectedIndex = CellOf(floor);
    RefreshCells();
    snap->ScrollTo(CellOf(floor), seconds);
}

void AdventureLayout1FloorScroller::OnCellClickCallback(int cell) {
    onFloorTapped.Post(FloorOf(cell));
    SelectFloor(FloorOf(cell), 0.3f);
}

void AdventureLayout1FloorScroller::OnCameToRest(int cell) {
    if (floorCount == 0 || cell == GetContext().SelectedIndex) return;
    // The list can rest on an empty end. In a tower of 10, cell 0 works out as floor 12 and
    // becomes 10, and cell 13 works out as -1 and becomes 1.
    const int floor = std::clamp(FloorOf(cell), 1, floorCount);
    Log::Info("Scrolled: {} {} {}", CellOf(floor), ScrollPosition(), floor);
    onDraggedToFloor.Post(floor);
}

} // namespace game
