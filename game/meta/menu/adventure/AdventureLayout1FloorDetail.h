#pragma once
#include "game/backend/core/Refresher.h"
#include "game/content/DungeonProgress.h"
#include "game/content/RowTypes.h"
#include "game/ui/widgets/Countdown.h"
#include "game/widgets/cells/RewardItem.h"

#include <optional>

namespace game {

/// One floor of a tower, and what the player can do there.
struct AdventureChallengeInfo {
    std::shared_ptr<const AdventureConfig> adventureConfig;
    const AdventureMode1AdditionalConfig* floorConfig = nullptr; // none for a floor that has no row
    std::shared_ptr<const DungeonRewardConfig> currentReward;    // none for a floor that gives nothing
    bool isLevelUnlocked = false;                                // it was cleared
    bool isLocked = false;                                       // it can't be played yet
    int remainSweepCount = 0;                                    // plays left; may be negative
    int defaultFastSweepTime = 0;                                // sweeps that the sweep button does at most
    bool enoughResourceToChallenge = false;
    bool enoughResourceToSweep = false;
};

/// The selected floor of a tower: its rewards, what a play and a sweep cost, and when the plays come back.
class AdventureLayout1FloorDetail final : public engine::Component, public engine::IListSource {
public:
    engine::Ref<engine::RecyclingList> firstRewardsScroller, sweepRewardsScroller;
    float firstRewardCellSize = 159;
    float retryRewardCellSize = 159;
    engine::Ref<RewardItem> rewardItemPrefab;
    engine::Ref<engine::Button> buttonSweep, buttonChallenge;
    engine::Ref<engine::Text> textSweep, textChallenge; // on those buttons
    std::string buttonSweepFormat = "{0} {1} Sweep";
    std::string challengeButtonFirstTimeText = "Challenge";
    std::string challengeButtonLockedText = "Locked";
    engine::Ref<engine::Image> imageSweepResource, imageChallengeResource;
    engine::Ref<engine::Text> textButtonSweepCount, textButtonChallengeCount, textPopupNotify;
    engine::Color enoughResourceColor{1, 1, 1, 1};
    engine::Color notEnoughResourceColor{1, 0, 0, 1};
    engine::Color enoughSweepCountColor;
    engine::Color notEnoughSweepCountColor{1, 0, 0, 1};
    std::string textSweepCountFormat = "Remaining Sweep Count: {0} {1}";
    REFLECT(AdventureLayout1FloorDetail, firstRewardsScroller, sweepRewardsScroller, firstRewardCellSize,
            retryRewardCellSize, rewardItemPrefab, buttonSweep, buttonChallenge, textSweep, textChallenge,
            buttonSweepFormat, challengeButtonFirstTimeText, challengeButtonLockedText, imageSweepResource,
            imageChallengeResource, textButtonSweepCount, textButtonChallengeCount, textPopupNotify,
            enoughResourceColor, notEnoughResourceColor, enoughSweepCountColor, notEnoughSweepCountColor,
            textSweepCountFormat)

    /// The plays have come back, and the session has the new progress.
    engine::Event<> onPlaysReset;

    /// Shows it at once, and asks the server for the time of the next reset.
    void ApplyChallengeInfo(AdventureChallengeInfo info);

    int GetNumberOfCells(engine::RecyclingList& list) override { return static_cast<int>(RewardsIn(list).size()); }
    float GetCellViewSize(engine::RecyclingList& list, int) override;
    engine::ListCell& GetCellView(engine::RecyclingList& list, int index, int) override;

private:
    struct Reward {
        std::string iconPath;
        int rarity = 0;
        int amount = 0;
    };
    using Ids = std::vector<int>;

    /// Items first. Unknown things and ids without a value are left out.
    static std::vector<Reward> ListRewards(const Ids& items, const Ids& amounts, const Ids& equipment,
                                           const Ids& rarities);
    bool IsFirstRewards(const engine::RecyclingList& list) const { return &list == firstRewardsScroller.Get(); }
    const std::vector<Reward>& RewardsIn(const engine::RecyclingList& list) const {
        return IsFirstRewards(list) ? firstRewards : retryRewards;
    }
    void ShowRewards();
    void ShowButtons();
    std::string SweepText(int cap) const;

    void ApplyResetTime();
    void SetTimeReset(std::optional<std::int64_t> seconds);
    engine::Task<> FetchResetTime();

    AdventureChallengeInfo curChallengeInfo;
    std::vector<Reward> firstRewards, retryRewards;
    bool isResetDue = false; // the countdown has run out since the progress was fetched
    Countdown reset{*this};
    Refresher refresher{*this, [this] { return FetchResetTime(); }};
};

} // namespace game
