/*
 * Shows the board or the result of one monster-defeat event and lets the player claim its reward.
 * The popup hands its properties to both parts, which hides them, and then opens the one that
 * `isResult` selects. That part loads the board once, and a claim uses the same load to find out
 * what the player has earned. The claim runs as a coroutine of its own that holds the event and a
 * reference to the popup, so it can finish after the popup has closed or moved on to another
 * event.
 */
#include "game/meta/events/monsters/MonsterLeaderboardPopup.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/Failures.h"
#include "game/core/UINameType.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/meta/menu/quests/Prize.h"
#include "game/meta/menu/quests/QuestHelper.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/popups/ConfirmPopup.h"

using namespace engine;

namespace game {
namespace {

using HuntBoard = MonsterLeaderboardScroll::Board;

// Turns a missing board into an empty one, so those who await it can dereference the result
// without a check.
Task<HuntBoard> FetchHuntBoard(std::string eventId) {
    const auto board = co_await API::APIGame->ListLeaderboardBasedEvent(eventId);
    co_return board ? board : std::make_shared<ModelApiEventLeaderboard>();
}

// Goes by the place of the player's row on the board: the third row has position 2, whatever its
// `rank` says. The result is empty if the player is not on the board or has a place beyond the
// rewards.
std::optional<MonsterItemRewardData> OwnRewardOn(const ModelApiEventLeaderboard& board,
                                                 const ModelApiMonsterDefeat& event) {
    const auto own = std::ranges::find(board.leaderboard, SpecialExtensionGame::MyUserID(),
                                       [](const auto& row) { return row->user_id; });
    if (own == board.leaderboard.end()) return std::nullopt;
    return RewardOfRow(event, own - board.leaderboard.begin());
}

/// The same reward as the boards of races and survivals list it. Those have room for one piece of equipment.
DataEventLeaderboardReward AsRankReward(const MonsterItemRewardData& reward, int rank) {
    DataEventLeaderboardReward listed{
        .Rank = rank, .GuildTrophies = reward.GuildTrophies, .Token = reward.Token, .TokenValues = reward.TokenValues};
    // The three lists run in parallel: the same index in each describes one item, so they must
    // grow together.
    for (const ItemRewardData& item : reward.ItemRewards) {
        listed.ItemIDs.push_back(item.ItemID);
        listed.ItemValues.push_back(item.ItemValue);
        listed.ItemRarities.push_back(item.ItemRarity);
    }
    if (reward.EquipmentRewards.empty()) return listed;
    // Only the first piece of equipment is listed; the others are left out.
    listed.EquipmentIDs = std::to_string(reward.EquipmentRewards.front().ItemID);
    listed.EquipmentRarities = reward.EquipmentRewards.front().ItemRarity;
    return listed;
}

Task<> SendHuntClaim(Hunt event, Task<HuntBoard> boardLoad, Ref<MonsterLeaderboardPopup> popup) {
    std::optional<MonsterItemRewardData> reward;
    {
        ApiLoading loading;
        // The reward is worked out before the claim is sent. If the board can't be loaded, the
        // exception ends the claim here and nothing has been claimed yet.
        const HuntBoard board = co_await boardLoad;
        reward = OwnRewardOn(*board, *event);
        if (!co_await API::APIGame->PostClaimEventReward(event->EventID)) co_return;
        // The popup may have closed during the requests, hence the check. It may also show another
        // event by now, hence the id.
        if (popup) popup->ClaimReward(event->EventID);
        co_await ReloadAfterClaim({});
    }
    // The events are fetched again only once the reward popup closes, or at once if there is no
    // reward to show.
    auto refetch = [] { Start(Logged(FetchHunts())); };
    if (!reward) co_return refetch();
    RewardCollectedPopupProperties given = RewardPopupOf(*reward);
    // An empty optional compares as less than 0, so a missing amount adds no token and is not
    // dereferenced.
    if (reward->TokenValues > 0) given.items.emplace_back(reward->Token.value_or(0), *reward->TokenValues);
    given.OnClose = refetch;
    RewardCollectedPopup::Open(std::move(given));
}

// The failure handler is a plain function that can't await, so it only sets a flag and the rest
// happens after it. A refusal for having no kills is explained to the player, and the button then
// counts as claimed. Any other failure is logged and ends here.
Task<> ClaimHunt(Hunt event, Task<HuntBoard> boardLoad, Ref<MonsterLeaderboardPopup> popup) {
    bool hadNoKills = false;
    co_await Reported(SendHuntClaim(event, boardLoad, popup), [&hadNoKills](const std::exception& failure) {
        Logger::LogException(failure);
        hadNoKills = IsRefusalForNoKills(failure);
    });
    if (!hadNoKills) co_return;
    SpecialExtensionUI::ShowConfirm({.message = std::string(noKillsMessage)});
    co_await Logged(FetchHunts());
    if (popup) popup->ClaimReward(event->EventID);
}

} // namespace

// The parts

void MonsterLeaderboardScroll::OnCreated() {
    state->btnRetry->onClick.Add(this, [this] { InitData(); });
}

void MonsterLeaderboardScroll::SetProperties(const MonsterLeaderboardPopupProperties& record) {
    // Ends what the last opening left running, such as the countdown of `MonsterLeaderboardPart`.
    OnClose();
    properties = record;
    // Without this, the next `LoadBoard` would return the board of the event shown before.
    boardLoad.reset();
    container->SetActive(false);
}

void MonsterLeaderboardScroll::OnInit() {
    if (!properties.data) return;
    container->SetActive(true);
    myRankUI->GetObject().SetActive(false);
    OpenList();
}

// Needs `properties.data`. The list and a claim share one request: whoever asks second gets the
// task that is running or done. A failed task is neither, so the retry button and a new claim each
// start a fresh one.
Task<HuntBoard> MonsterLeaderboardScroll::LoadBoard() {
    const bool isUsable = boardLoad && (boardLoad->IsRunning() || boardLoad->IsDone());
    if (!isUsable) boardLoad = FetchHuntBoard(properties.data->EventID);
    return *boardLoad;
}

Task<std::vector<MonsterDefeatRankingModel>> MonsterLeaderboardScroll::LoadData(CancelToken cancel) {
    state->Hide();
    const HuntBoard board = co_await LoadBoard().Within(cancel);
    auto rows = RankingModelsOf(*board, *properties.data);
    const auto own = std::ranges::find(rows, SpecialExtensionGame::MyUserID(), &MonsterDefeatRankingModel::userId);
    // Set either way, so a reload that no longer finds the player also hides the row.
    myRankUI->GetObject().SetActive(own != rows.end());
    if (own != rows.end()) myRankUI->LoadData(*own);
    if (rows.empty()) state->ShowEmpty("Nobody is ranked yet");
    // Called for an empty board too, so a part must cope with a board that lacks the player.
    OnBoardLoaded(*board);
    co_return rows;
}

void MonsterLeaderboardScroll::OnLoadFailed(const std::exception& error) {
    if (WasCancelled(error)) return;
    state->ShowFailed();
    ScrollRowBase::OnLoadFailed(error);
}

void MonsterLeaderboardPart::OnInit() {
    MonsterLeaderboardScroll::OnInit();
    // Nothing is given to run at the end, so the board stays open when the time is up.
    countdown.Start(properties.endTime, [this](std::int64_t left) { txtTime->text = ExtensionString::ToTime(left); });
}

void MonsterResultPart::OnInit() {
    if (!properties.data) return;
    container->SetActive(true);
    OnBoardLoaded({}); // nothing of the last result stays while this one loads
    MonsterLeaderboardScroll::OnInit();
}

// Cuts the board down to what the result shows: the player's row and its reward. A player in the
// third row with rank 3 gives one row and one reward with `Rank` 3. Without an own row both lists
// stay empty, which is how `OnInit` clears the display.
void MonsterResultPart::OnBoardLoaded(const ModelApiEventLeaderboard& board) {
    ModelApiEventLeaderboard result;
    if (const auto own = board.GetMyLeaderboard()) {
        result.leaderboard = {own};
        if (const auto reward = OwnRewardOn(board, *properties.data))
            result.rewards = {AsRankReward(*reward, own->rank)};
    }
    leaderboardExtraData.IsSurvival = true; // a hunt has no finish line either
    leaderboardExtraData.Init(result);
}

// The popup

void MonsterLeaderboardPopup::AddListeners() {
    btnClaim->onClick.Add(this, &MonsterLeaderboardPopup::ProcessClaim);
    btnCampaign->onClick.Add(this, &MonsterLeaderboardPopup::OnClickCampaignMode);
    btnAdventure->onClick.Add(this, &MonsterLeaderboardPopup::OnClickAdventureMode);
    btnClose->onClick.Add(this, &MonsterLeaderboardPopup::UI_Close);
}

void MonsterLeaderboardPopup::OnPropertiesSet() {
    // Both parts are set, though one is shown: this hides the other and stops a countdown it may
    // still have from an earlier opening.
    resultPart->SetProperties(Properties());
    leaderboardPart->SetProperties(Properties());
    ShowClaimed(Properties().data && Properties().data->claimed);
    ShownPart().OnInit();
}

MonsterLeaderboardScroll& MonsterLeaderboardPopup::ShownPart() {
    if (Properties().isResult) return *resultPart;
    return *leaderboardPart;
}

void MonsterLeaderboardPopup::ShowClaimed(bool isClaimed) {
    btnClaim->interactable = !isClaimed;
    txtClaim->text = isClaimed ? "Claimed" : "Claim";
}

void MonsterLeaderboardPopup::ClaimReward(const std::string& eventId) {
    if (Properties().data && Properties().data->EventID == eventId) ShowClaimed(true);
}

void MonsterLeaderboardPopup::ProcessClaim() {
    // Takes the load from the part on show, so a claim made while the board is loading waits for
    // that request instead of sending a second one.
    if (Properties().data) Start(ClaimHunt(Properties().data, ShownPart().LoadBoard(), Ref(this)));
}

void MonsterLeaderboardPopup::OnClickAdventureMode() {
    // While the adventure is locked, the popup stays open.
    if (QuestHelper::CheckAdventureUnlocked()) GoTo(UINameType::AdventureWindow);
}

void MonsterLeaderboardPopup::GoTo(UINameType mode) {
    UI_Close();
    SpecialExtensionUI::ShowAfWindow(mode);
}

} // namespace game
