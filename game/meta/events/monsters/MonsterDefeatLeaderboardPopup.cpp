/*
 * Shows the board of one hunt, with the player's own row apart from the list. LoadData keeps the
 * event and starts LoadBoard, which passes through the loading state to a failure, an empty board
 * or the rows. ShowBoard pairs the rows with the event's rewards by position and finds the player
 * among them by user id. A retry goes through LoadData again with the stored event, and restarting
 * `loads` makes the latest request the one that counts.
 */
#include "game/meta/events/monsters/MonsterDefeatLeaderboardPopup.h"

#include "engine/data/Numbers.h"
#include "engine/screens/Popup.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/AccountModels.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/meta/events/overview/EventOverviewBasePanel.h"
#include "game/meta/menu/quests/QuestHelper.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ControllerSprite.h"

using namespace engine;

namespace game {

void ShowPlayerAvatar(ItemAvatar& avatar, const std::string& avatarCode) {
    // The default comes first, since SetData may put the player's own picture over it. In the
    // other order it would cover that picture.
    avatar.imageAvatar->sprite = ControllerSprite::Get(std::string(SdkGuildHelper::DEFAULT_USER_ICON));
    avatar.SetData(ParseNumber<int>(avatarCode));
}

void ItemUIMonsterDefeatLeaderboard::SetData(const DataItemLeaderboardMonsterDefeat& data) {
    // An entry without a board row hides the item, which is how the player's own row disappears
    // when it is set to {}.
    GetObject().SetActive(data.leaderboardData != nullptr);
    if (!data.leaderboardData) return;
    const DataEventLeaderboard& row = *data.leaderboardData;
    itemRanking->SetData(row.rank);
    ShowPlayerAvatar(*itemAvatar, row.AvatarCode());
    txtUserName->text = ExtensionString::Truncate(row.GetName(), longestPlayerName);
    ShowKills(*imgMonster, *txtMonsterKilled, KillsIn(row));

    // Hides the icon's parent for a player without a guild, so that whatever surrounds the icon
    // goes too.
    guildIcon->GetObject().Parent()->SetActive(!row.guild.id.empty());
    guildIcon->SetStyle(row.GuildAvatarSymbol());
    txtGuildName->text = ExtensionString::Truncate(row.guild.name, longestGuildName);

    // A row beyond the rewards gets a default one, which overwrites the texts and items of the row
    // shown here before.
    const MonsterItemRewardData reward = data.rewardData.value_or(MonsterItemRewardData{});
    txtTrophy->text = std::to_string(reward.GuildTrophies);
    txtZumboToken->text = std::to_string(reward.TokenValues.value_or(0));
    SpecialExtensionGame::LoadRewardForContainer(*rewardContainer,
                                                 SpecialExtensionGame::GetListItemReward(ItemsAndEquipmentOf(reward)));
}

// The popup

void MonsterDefeatLeaderboardPopup::OnCreated() {
    btnGoCampaign->onClick.Add(this, &MonsterDefeatLeaderboardPopup::OnClickGoCampaign);
    btnGoAdventure->onClick.Add(this, &MonsterDefeatLeaderboardPopup::OnClickGoAdventure);
    btnClose->onClick.Add(this, &MonsterDefeatLeaderboardPopup::Hide);
    // Reads `event` at the time of the tap, so it reloads the hunt that was opened last.
    state->btnRetry->onClick.Add(this, [this] { LoadData(event); });
    ItemTimer::OnEndTimer().Add(this, &MonsterDefeatLeaderboardPopup::Hide);
}

void MonsterDefeatLeaderboardPopup::LoadData(Hunt hunt) {
    event = std::move(hunt);
    txtTitle->text = event->ShortDescription;
    CountDownHunt(countdown, *itemTimer, *event);
    Start(LoadBoard(loads.Restart()));
}

Task<> MonsterDefeatLeaderboardPopup::LoadBoard(CancelToken cancel) {
    // Clears the own row first, or the rank from a former event would show while this board loads.
    itemMyRank->SetData({});
    state->ShowLoading();
    const auto board = co_await ShownInPlace(API::APIGame->ListLeaderboardBasedEvent(event->EventID)).Within(cancel);
    // There are two levels: an empty outer value is a failed request, while a null board inside it
    // is an answer without rows and shows as an empty board.
    if (!board) co_return state->ShowFailed();
    *board ? ShowBoard(**board) : ShowBoard({});
}

void MonsterDefeatLeaderboardPopup::ShowBoard(const ModelApiEventLeaderboard& board) {
    std::vector<DataItemLeaderboardMonsterDefeat> rows;
    rows.reserve(board.leaderboard.size());
    // The size before the push is the row's position: the first row takes reward 0, and with three
    // rewards the fourth row, at position 3, has none.
    for (const auto& row : board.leaderboard) rows.push_back({RewardOfRow(*event, rows.size()), row});
    const auto own = std::ranges::find(rows, SpecialExtensionGame::MyUserID(),
                                       [](const auto& row) { return row.leaderboardData->user_id; });
    // Copied out here, because moving `rows` into the scroller below leaves `own` unusable.
    itemMyRank->SetData(own == rows.end() ? DataItemLeaderboardMonsterDefeat{} : *own);
    rows.empty() ? state->ShowEmpty("Nobody is ranked yet") : state->Hide();
    scroller->SetData(std::move(rows));
}

void MonsterDefeatLeaderboardPopup::Hide() {
    GetComponent<Popup>()->Hide();
}

void MonsterDefeatLeaderboardPopup::OnClickGoAdventure() {
    // If the check fails, the popup stays open and nothing else happens here.
    if (QuestHelper::CheckAdventureUnlocked()) GoTo(UINameType::AdventureWindow);
}

void MonsterDefeatLeaderboardPopup::GoTo(UINameType mode) {
    // The popup closes before the window opens, so it doesn't stay over the new screen.
    Hide();
    SpecialExtensionObserver::PostLobbyEvent(LobbyEventID::GOTO_GAME_MODE);
    SpecialExtensionUI::ShowAfWindow(mode);
}

} // namespace game
