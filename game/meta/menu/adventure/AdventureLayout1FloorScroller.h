#pragma once
#include "engine/screens/ItemList.h"
#include "engine/screens/SnapScroll.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <optional>

namespace game {

struct TowerFloor {
    enum class Status { Locked = -1, Current = 0, Cleared = 1 };
    int floorIndex = 0; // from 1
    Status status{};
    std::string unlockText; // of a locked floor that waits for more than the floor below it
};

struct AdventureLayout1Context {
    int SelectedIndex = -1; // of the cell
    std::function<void(int cell)> OnCellClicked;
};

/// One storey of a tower. A cell without a floor is the empty space above or below the tower.
class AdventureDetailFloorItem1 final : public engine::ItemCell<std::optional<TowerFloor>, AdventureLayout1Context> {
public:
    engine::Ref<engine::SceneObject> holder;
    engine::Ref<engine::Text> textFloorIndex, textFloorChallengeStatus, textLocked;
    engine::Ref<engine::Image> imageFloorInformation, imageBackground, imagePortal, imgSelected, imgRoadPath;
    engine::Ref<engine::SceneObject> ground; // below the first floor
    engine::Ref<engine::Button> button;
    std::string normalBackground, lockedBackground; // sprites
    std::string imgChallengePanel, imgSweepPanel;   // boxes of the theme
    std::string textFloorIndexFormat = "{0}F";
    std::string textStatusChallengeStatus = "Challenge Possible";
    std::string textStatusSweepPossible = "Sweep Possible";
    std::string textLockedStatus = "Unlock after you finish<br><color=#FFD465>{0}</color>";
    REFLECT(AdventureDetailFloorItem1, holder, textFloorIndex, textFloorChallengeStatus, textLocked,
            imageFloorInformation, imageBackground, imagePortal, imgSelected, imgRoadPath, ground, button,
            normalBackground, lockedBackground, imgChallengePanel, imgSweepPanel, textFloorIndexFormat,
            textStatusChallengeStatus, textStatusSweepPossible, textLockedStatus)

    void Initialize() override;
    void UpdateContent(const std::optional<TowerFloor>& floor) override;
};

/// A tower from its top floor down, which comes to rest with one floor in its middle.
class AdventureLayout1FloorScroller final
    : public engine::ItemList<std::optional<TowerFloor>, AdventureLayout1Context> {
public:
    engine::Ref<engine::SnapScroll> snap;
    REFLECT_DERIVED(AdventureLayout1FloorScroller, RecyclingList, cellPrefab, cellSize, snap)

    engine::Event<int> onFloorTapped;
    engine::Event<int> onDraggedToFloor;

    int FloorCount() const { return floorCount; }
    /// The floors below `nextFloor` are cleared, those above it locked. None is marked. With an `unlockText` the next
    /// floor is locked, too, and shows it.
    void SetData(int floors, int nextFloor, const std::string& unlockText = {});
    /// Marks it and brings it to the middle.
    void SelectFloor(int floor, float seconds);

    void OnCreated() override;

private:
    static constexpr int emptyCells = 2; // at each end

    int CellOf(int floor) const { return floorCount - floor + emptyCells; }
    int FloorOf(int cell) const { return floorCount - cell + emptyCells; }
    void OnCellClickCallback(int cell);
    void OnCameToRest(int cell);

    int floorCount = 0;
};

} // namespace game
