#pragma once
#include "game/meta/menu/adventure/AdventureChallengeLeaderboard.h"
#include "game/meta/menu/adventure/AdventureFloorInfo2.h"
#include "game/meta/menu/adventure/AdventureFloorScroller2.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/widgets/adventure/AdventureDetailWindowProperties.h"

namespace game {

/// The challenges, which open one after another. Each opening first claims what the player's ranks have earned.
class AdventureDetailLayout2 final : public BaseMainMenuWindow<AdventureDetailWindowProperties> {
public:
    engine::Ref<AdventureFloorScroller2> scroller;
    engine::Ref<AdventureFloorInfo2> info;
    engine::Ref<AdventureChallengeLeaderboard> leaderboard;
    engine::Ref<ListState> state;
    REFLECT_DERIVED(AdventureDetailLayout2, WindowScreen, scroller, info, leaderboard, state)

    void AddListeners() override;
    void OnSetProperties(AdventureDetailWindowProperties& props) override;
    void OnBackKey() override;

private:
    engine::Task<> ClaimAndShow(int adventureId);
    void ShowChallenges();
    void ShowChallenge(std::shared_ptr<const ChallengeAdventureConfig> challenge);

    int maxFloor = 0; // the highest challenge that was won
};

} // namespace game
