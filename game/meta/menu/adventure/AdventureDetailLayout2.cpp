/*
 * Empties the window on each opening, claims the pending rank rewards, and then fills the
 * challenge list and starts the countdown. Afterwards the scroller's selection drives the info
 * panel, whose events start a run, open the leaderboard or leave the window. maxFloor is read
 * again on each fill and decides which challenge is selected first and which ones count as won.
 */
#include "game/meta/menu/adventure/AdventureDetailLayout2.h"

#include "engine/core/Log.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/meta/heroes/inventory/ReloadBelongings.h"
#include "game/meta/menu/adventure/AdventureRuns.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/modes/run/RunRequests.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/ui/SpecialExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {

static Task<> ClaimRankRewards() {
    RewardCollectedPopupProperties rewards;
    {
        ApiLoading loading;
        const auto drops = co_await APIManager::Data().GameViewModel->PostAdventureV2ClaimReward();
        // Without drops there is no popup, and ClaimAndShow simply goes on to the challenges.
        if (!drops || (drops->item_drop.empty() && drops->equipment_drop.empty())) co_return;
        for (const auto& item : drops->item_drop) rewards.AddItem(item.item_id, item.amount);
        for (const auto& piece : drops->equipment_drop)
            rewards.equipments.emplace_back(piece.item_id, piece.item_rarity);
        // Awaited inside the claim, so the info panel compares its cost with the owned items only
        // after this has finished.
        co_await ReloadBelongings();
    }
    // The block above has ended `loading` by now, which is why `rewards` is declared outside it.
    RewardCollectedPopup::Open(std::move(rewards));
}

void AdventureDetailLayout2::AddListeners() {
    scroller->OnChange.Add(this, [this](const AdventureFloorItemData2& item) { ShowChallenge(item.Config); });
    info->OnTimeEnd.Add(this, [this] { Properties().OnBackAction(); });
    info->OnPlay.Add(
        this, [](const ChallengeAdventureConfig& challenge) { Start(Shown(EnterRun(OpenChallengeRun(challenge)))); });
    info->onLeaderboardClick.Add(this, [this](std::shared_ptr<const AdventureV2LeaderboardModel> ranking) {
        // config is null again if the window was reset while the ranking was on its way; the
        // answer is then dropped.
        if (info->config) leaderboard->Open(std::move(ranking), info->config);
    });
}

void AdventureDetailLayout2::OnSetProperties(AdventureDetailWindowProperties& props) {
    // Nothing of the last opening shows while the claim is under way.
    leaderboard->Close();
    state->Hide();
    scroller->UpdateData({}, 0);
    info->InitConfig(nullptr, false);
    info->CountDownTo(0);
    if (!props.adventureConfig) return Log::Info("Adventure Config Null");
    Start(ClaimAndShow(props.adventureConfig->ID));
}

void AdventureDetailLayout2::OnBackKey() {
    leaderboard->GetObject().IsActiveSelf() ? leaderboard->Close() : BaseMainMenuWindow::OnBackKey();
}

Task<> AdventureDetailLayout2::ClaimAndShow(int adventureId) {
    co_await Shown(ClaimRankRewards());
    ShowChallenges();
    info->CountDownTo(APIManager::Data().GameViewModel->NextResetOf(adventureId));
}

void AdventureDetailLayout2::ShowChallenges() {
    const DungeonGameViewModel& games = *APIManager::Data().GameViewModel;
    const std::vector<ChallengeAdventureConfig>& challenges = games.adventureChallengeConfigs();
    if (challenges.empty()) return state->ShowEmpty("There are no challenges yet");

    maxFloor = games.AdventureV2UserData().GetAdventureChallengeProgress().max_floor;
    // Of 10 challenges, maxFloor 0 opens 1, 4 opens 5, and 10 stays at 10. The return on an empty
    // list keeps the upper bound at 1 or more, as std::clamp needs.
    const int floorUnlock = std::clamp(maxFloor + 1, 1, static_cast<int>(challenges.size()));
    scroller->UpdateData(challenges, floorUnlock);
    // Called directly because the scroller posts no OnChange for the selection it was given by
    // UpdateData.
    ShowChallenge(std::make_shared<ChallengeAdventureConfig>(challenges[floorUnlock - 1]));
}

void AdventureDetailLayout2::ShowChallenge(std::shared_ptr<const ChallengeAdventureConfig> challenge) {
    // The challenge must not be null here: GetFloor is read before InitConfig can check it.
    info->InitConfig(challenge, maxFloor >= challenge->GetFloor());
}

} // namespace game
