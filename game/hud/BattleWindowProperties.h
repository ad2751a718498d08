#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ScreenController.h"
#include "game/content/RewardData.h"
#include "game/content/rows/DungeonReviveConfig.h"
#include "game/core/IUserInventory.h"
#include "game/core/TypeModeGame.h"

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

// The whole contract between a mode controller and the windows of a battle: what a window shows, and the callbacks
// through which it answers. A window never calls the controller, and a controller never touches a widget.

namespace game {

class AttackableUnit;
class ForestDealder;
struct DungeonBuffConfig;
struct DungeonRewardConfig;
struct GuildBossDungeonConfig;

/// Calls a callback of a record, if it is set. It is taken by value, since it may give the window a new record.
template <class... P, class... A>
void CallBack(std::function<void(P...)> callback, A&&... arguments) { // NOLINT(performance-unnecessary-value-param)
    if (callback) callback(std::forward<A>(arguments)...);
}

/// Closes a window and then calls a callback of the record that it had.
template <class... P, class... A>
void CloseAndCall(engine::WindowScreen& window, std::function<void(P...)> callback, A&&... arguments) {
    window.UI_Close();
    CallBack(std::move(callback), std::forward<A>(arguments)...);
}

struct InGameWindowProperties : engine::WindowProperties {
    engine::Ref<AttackableUnit> localCharacter;
    bool clearInfo = false; // resets level and coins when the hero is another than the last one shown
    bool showExpBar = false;
    bool showCoinEarned = false;
    TypeModeGame typeMode{};
};

struct NextStateProgressPanelProperties : engine::PanelProperties {
    int lastStage = 0;    // floors count from 1
    int currentStage = 0; // the one about to be played
    int totalStages = 0;
};

/// What a new draw of power-ups costs, and how many the player has had at this run level.
struct BuffSelectingWindowPayingConfig {
    std::string rerollID; // sent with a reroll for gems
    int rerollLimit = 0;
    bool allowAdsReroll = false;
    bool allowGemReroll = false;
    std::string adsItemName; // the placement of the ad
    int rerollAdPrice = 0;   // ads for one reroll
    int rerolGemPrice = 0;
    int currentRerolled = 0;
    int currentWatchAdRerolled = 0;
    std::function<void()> OnRerollRequested; // after the window has closed
    std::function<void()> OnReqestWatchAd;   // after each watched ad
};

/// Power-ups to choose one from.
struct BuffOffer {
    std::vector<const DungeonBuffConfig*> buffs; // one for each card
    std::vector<const DungeonBuffConfig*> collectedBuffs;
    int currentLevel = 0;
    float currentLevelProgress = 0;    // experience towards the next power-up
    float currentMaxLevelProgress = 0; // and what it costs
    int choicesToCome = 0;             // at once after this one
    std::function<void(const DungeonBuffConfig&)> selectBuffCallback;
};

struct BuffSelectingWindowProperties : engine::WindowProperties, BuffOffer {
    std::optional<BuffSelectingWindowPayingConfig> rerollPaymentConfig; // none: no rerolls
    bool showExpProgressBar = false;
    int playingCharacterId = 0;
    const GuildBossDungeonConfig* bossGuildConfig = nullptr;
    bool isShowAds = false;

    void SetBossGuild(const GuildBossDungeonConfig* config) {
        bossGuildConfig = config;
        isShowAds = true;
    }
};

struct BuffInfoWindowProperties : engine::WindowProperties {
    const DungeonBuffConfig* buff = nullptr;
};

struct GamePauseWindowProperties : engine::WindowProperties {
    std::vector<const DungeonBuffConfig*> collectedBuffs; // in the order taken
    std::vector<std::shared_ptr<const DungeonRewardConfig>> dungeonRewards;
    std::function<void()> exitCallback, continueCallback;
};

/// The window calls exactly one of the three callbacks for each opening.
struct GameReviveWindowProperties : engine::WindowProperties {
    float waitTime = 10; // seconds to decide
    std::vector<DungeonReviveItemConfig> reviveItemConfigs;
    std::function<void()> onCancelRevive, onWatchAdRevive;
    std::function<void(const ItemAmounts&)> onUseItemRevive; // the server has accepted these items
};

struct RewardHeroWindowProperties : engine::WindowProperties {
    int IdHeroUnlock = 0;
    std::function<void()> onClose; // may be none
};

struct ForestDealerSpinWheelWindowProperties : engine::WindowProperties {
    int spinTurn = 0;
    std::shared_ptr<ForestDealder> forestDealer;
};

/// How a run went.
struct RunResult {
    bool didGameWin = false;
    int floorPassed = 0;
    float time = 0; // seconds
    float damageGain = 0;
    std::vector<RewardGameItemData> rewardedItems;
    std::vector<RewardEquipmentData> rewardedEquipments;
};

struct GameResultWindowProperties : engine::WindowProperties, RunResult {
    int playedCharacterId = 0;
    std::function<void()> goToHomeCallback, retryCallback, goToUpgradeHeroCallback;
    bool isEnoughEnergy = false;
};
struct BossGuildGameResultWindowProperties : GameResultWindowProperties {};
struct RacingEventGameResultWindowProperties : GameResultWindowProperties {
    std::optional<engine::Task<int>> rank; // in the event, once the server has counted the run; 0 without one
};

struct AdventureGameResultWindowProperties : GameResultWindowProperties {
    bool showNextButton = false;
    bool retryIsPlayAgain = false;
    bool isShowRetryButton = false;
    std::string retryButtonText;
    std::function<void()> nextCallback;
};

struct AdventureV2GameResultWindowProperties : GameResultWindowProperties {
    int challengeId = 0;
    int rank = 0;
    bool isOutOfTime = false;
};

} // namespace game
