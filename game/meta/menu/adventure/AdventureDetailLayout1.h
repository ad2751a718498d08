#pragma once
#include "game/meta/menu/adventure/AdventureLayout1FloorDetail.h"
#include "game/meta/menu/adventure/AdventureLayout1FloorScroller.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/widgets/adventure/AdventureDetailWindowProperties.h"
#include "game/widgets/kit/ListState.h"

namespace game {

struct RewardCollectedPopupProperties;

/// The floors of a tower. The next floor is played from here and cleared ones are swept; a run comes back here.
class AdventureDetailLayout1 final : public BaseMainMenuWindow<AdventureDetailWindowProperties> {
public:
    engine::Ref<AdventureLayout1FloorScroller> floorScroller;
    engine::Ref<AdventureLayout1FloorDetail> floorDetail;
    engine::Ref<ListState> state;
    float clickScrollTime = 0.35f; // seconds
    REFLECT_DERIVED(AdventureDetailLayout1, WindowScreen, floorScroller, floorDetail, state, clickScrollTime)

    static constexpr int DEFAULT_FAST_SWEEP_TIME = 5;

    engine::Button* ButtonChallenge() const { return floorDetail->buttonChallenge.Get(); }
    int SelectedFloorIndex() const { return selectedFloorIndex; }

    void AddListeners() override;
    void OnSetProperties(AdventureDetailWindowProperties& props) override;

private:
    void ReadProgress();
    void ShowFloors(int floors);
    void OnProgressChanged();
    engine::Task<> OfferTutorial();
    void OnOpeningFinished();

    void OnFloorTapped(int floor);
    void OnDraggedToFloor(int floor);
    engine::Task<> ApplyAfterScrolling();
    void ApplyChallengeInfo();

    void OnButtonChallengeClicked();
    void Sweep(int count);
    engine::Task<> ClaimSweeps(int sweeps);
    /// Tells the player if the selected floor can't be played so many times.
    bool MayPlay(bool isFloorOpen, int times) const;
    RewardCollectedPopupProperties SweepRewards(int sweeps) const;

    int NextFloor() const { return dungeonHistory.UnlockedLevel + 1; }
    bool IsCleared() const { return selectedFloorIndex < NextFloor(); }
    bool IsLocked() const { return selectedFloorIndex > NextFloor() || (!IsCleared() && !unlockText.empty()); }
    int PlaysLeft() const;
    bool CanPay(int times) const;
    const AdventureMode1AdditionalConfig* FloorConfig() const;
    std::vector<std::shared_ptr<const DungeonRewardConfig>> FloorRewards() const;

    std::shared_ptr<const AdventureConfig> adventure; // none while there is no tower to show
    DungeonProgress dungeonHistory;                   // blank for a tower that was never played
    std::string unlockText;                           // empty once the tower is open
    int selectedFloorIndex = 1;
};

} // namespace game
