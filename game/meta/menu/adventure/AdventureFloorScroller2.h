#pragma once
#include "engine/screens/ItemList.h"
#include "engine/screens/SnapScroll.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

namespace game {

struct ChallengeAdventureConfig;

struct AdventureFloorItemData2 {
    int Id = 0; // its place in the server's list, from 1
    bool IsUnlock = false;
    std::shared_ptr<const ChallengeAdventureConfig> Config;
};

struct AdventureFloorContext {
    int selectedId = 0;
    std::function<void(int cell)> OnClick;
};

/// One challenge on the road upwards.
class AdventureFloorItem2 final : public engine::ItemCell<AdventureFloorItemData2, AdventureFloorContext> {
public:
    engine::Ref<engine::Text> txtFloor;
    engine::Ref<engine::SceneObject> partLock, partNormal, partSelect, road;
    engine::Ref<engine::Button> btnClick;
    REFLECT(AdventureFloorItem2, txtFloor, partLock, partNormal, partSelect, road, btnClick)

    void Initialize() override;
    void UpdateContent(const AdventureFloorItemData2& item) override;
};

/// The challenges from the last one down. The open one that it comes to rest on is selected.
class AdventureFloorScroller2 final : public engine::ItemList<AdventureFloorItemData2, AdventureFloorContext> {
public:
    engine::Ref<engine::SnapScroll> snap;
    REFLECT_DERIVED(AdventureFloorScroller2, RecyclingList, cellPrefab, cellSize, snap)

    engine::Event<const AdventureFloorItemData2&> OnChange;

    /// The first `floorUnlock` of them are open, and the last of those is selected.
    void UpdateData(const std::vector<ChallengeAdventureConfig>& challenges, int floorUnlock);

    void OnCreated() override;

private:
    void OnSelectionChange(int cell);
};

} // namespace game
