/*
 * Fills what players see before a match: who plays, a countdown, and what each rank wins.
 * `StartGameUserInfos` turns the match data into one `MatchUserData` per player, hands these to
 * its fixed rows, and then runs the countdown by itself each frame. The betting rows are filled
 * separately, from a plain list of amounts.
 */
#include "game/arena/world/windows/IntroPanels.h"

#include "engine/core/Time.h"
#include "engine/data/TextFormat.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/session/match/MatchWindowData.h"
#include "game/arena/world/hud/ShowSprite.h"
#include "game/ui/lookups/ExtensionUI.h"

using namespace engine;

namespace arena {

void MatchUserInfo::SetData(const MatchUserData& user) {
    imageBackground->style = user.isRedTeam ? redTeamBackground : blueTeamBackground;
    // Escaped, so that markup in a player's name shows as plain characters.
    textUsername->text = EscapeMarkup(user.userName);
    textCharacterName->text = user.characterName;
    bettingSign->SetActive(user.hasBetting);
    // Off first, so a row used again doesn't keep showing the former hero.
    imageCharacterIcon->GetObject().SetActive(false);
    ShowSprite(*imageCharacterIcon, user.characterIconPath);
}

std::vector<MatchUserData> StartGameUserInfos::UsersOf(const ArenaStartGameWindowData& data) const {
    std::vector<MatchUserData> users;
    for (const auto& [userId, seat] : data.gameData.players) {
        const ScriptableBaseCharacterData* hero = AContentProvider::Instance()->GetCharacterData(seat.hero.ingame_id);
        // Everyone but the owner is red. The owner is blue, unless a bot has the seat and
        // `showsOwnBotInRed` is set.
        users.push_back({.isRedTeam = userId != data.ownerPlayerId || (seat.isBot && showsOwnBotInRed),
                         .characterIconPath = hero ? hero->iconPath : "",
                         .userName = seat.name,
                         .characterName = hero ? hero->characterName : "",
                         .hasBetting = seat.bettingAmount > 0});
    }
    // Finds the one blue entry and swaps it to the front: red A, red B, own becomes own, B, A.
    // With no blue entry the order stays as it was.
    const auto own = std::ranges::find(users, false, &MatchUserData::isRedTeam);
    if (own != users.end()) std::iter_swap(users.begin(), own);
    return users;
}

void StartGameUserInfos::SetData(float remainCountdown, const ArenaStartGameWindowData& data) {
    SetCountdown(remainCountdown);
    const std::vector<MatchUserData> users = UsersOf(data);
    for (std::size_t row = 0; row < matchUserInfos.size(); ++row) {
        // Spare rows are hidden: two users in three rows switch off the third. Users beyond the
        // last row are left out.
        matchUserInfos[row]->GetObject().SetActive(row < users.size());
        if (row < users.size()) matchUserInfos[row]->SetData(users[row]);
    }
}

void StartGameUserInfos::OnFrame() {
    SetCountdown(currentCountdownTime - Time::Delta());
}

void StartGameUserInfos::SetCountdown(float seconds) {
    currentCountdownTime = std::max(0.0f, seconds);
    // The fraction is cut off, so 2.9 seconds shows 2 and the last second shows 0.
    textStartCountDown->text = FormatText(countdownTextFormat, static_cast<int>(currentCountdownTime));
}

void BettingRewardUIItem::SetData(int top, float bettingAmount) {
    imageBackground->color = top % 2 == 1 ? oddColor : evenColor;
    rankComponent->SetRank(top);
    textBettingAmount->text = FormatText("x {0}", bettingAmount);
}

void StartGameBettingRewardInfo::ShowData(std::span<const float> rewards) {
    // The index starts at 0 and ranks at 1, so the first reward gets rank 1 and the odd color.
    game::ExtensionUI::FillData<BettingRewardUIItem>(
        *itemHolder, rewards,
        [](float reward, BettingRewardUIItem& row, int index) { row.SetData(index + 1, reward); });
}

} // namespace arena
