/*
 * Shows a challenge's ranking one page at a time, together with the player's own row. `Open` keeps
 * the ranking and the challenge in members, sets up the own row, the empty text and the page
 * buttons, and then calls `PageSelect`, which turns a slice of the ranks into cell data through
 * `RowOf`. Later page choices come back to `PageSelect` through the callback set in `OnCreated`.
 * Paging reads only the stored ranking, so it needs no new request.
 */
#include "game/meta/menu/adventure/AdventureChallengeLeaderboard.h"

#include "engine/data/Numbers.h"
#include "engine/ui/ScreenTree.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/core/time/ServiceTime.h"
#include "game/meta/events/core/EventViews.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/ui/lookups/ControllerSprite.h"

#include <algorithm>

using namespace engine;

namespace game {

constexpr int ranksPerPage = 50;

// A row

void ChallengeLeaderboardItem::UpdateContent(const ChallengeLeaderboardData& row) {
    rankComponent->SetRank(row.rank.rank);
    SetPlayer(row.rank.user ? *row.rank.user : DataEventUser{});
    SetGuild(row.rank.guild.get());
    SetTime(row.rank.time);
    rewardScroller->UpdateItem(row.reward, false);
}

void ChallengeLeaderboardItem::SetPlayer(const DataEventUser& user) {
    // A numeric avatar code is taken as a hero's id, and text that doesn't parse becomes 0. When
    // no hero has that id, the code itself is resolved through the guild helper instead.
    const int heroId = ParseNumber<int>(user.extra_data.avatar_code).value_or(0);
    const CharacterData* hero = ContentManager::Instance()->GetCharacterData(heroId);
    icnHero->sprite = ControllerSprite::Get(hero ? hero->GetAvatarName(false)
                                                 : SdkGuildHelper::GetUserAvatarUrl(user.extra_data.avatar_code));
    txtPlayerName->text = user.extra_data.nickname;
}

void ChallengeLeaderboardItem::SetGuild(const DataEventGuild* guild) {
    txtGuildName->text = guild ? guild->name : "Not participant";
    avatarComponent->ShowFrameLevel(guild ? guild->level : 0);
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(guild ? guild->avatar : ""));
}

void ChallengeLeaderboardItem::SetTime(std::int64_t seconds) {
    // The test is on the remainder, so zero and exact multiples of a day get the placeholder and
    // not a clock.
    txtTime->text = seconds % ServiceTime::TotalSecondsInDay > 0 ? RunClock(seconds) : "\" \"";
}

// The panel

void AdventureChallengeLeaderboard::OnCreated() {
    btnClose->onClick.Add(this, &AdventureChallengeLeaderboard::Close);
    pagination->onSelectIndex = [this](int page) { PageSelect(page); };
}

void AdventureChallengeLeaderboard::Open(std::shared_ptr<const AdventureV2LeaderboardModel> ranking,
                                         std::shared_ptr<const ChallengeAdventureConfig> challenge) {
    leaderBoard = ranking ? std::move(ranking) : std::make_shared<AdventureV2LeaderboardModel>();
    adventureConfig = std::move(challenge);
    GetObject().SetActive(true);
    userLeaderboard->GetObject().SetActive(leaderBoard->user_rank != nullptr);
    if (leaderBoard->user_rank) userLeaderboard->UpdateContent(RowOf(*leaderBoard->user_rank));

    // Rounds up: 50 ranks give (50 + 49) / 50 = 1 page, 51 give 2, and none give 0, which brings
    // up the empty text.
    const int pages = (static_cast<int>(leaderBoard->list_ranks.size()) + ranksPerPage - 1) / ranksPerPage;
    pages == 0 ? state->ShowEmpty("Nobody has won this challenge yet") : state->Hide();
    pagination->GetObject().SetActive(pages > 1);
    if (pages > 1) pagination->SetData(1, pages);
    LayOutScreens(); // the list takes the room that the pages and the own row leave
    PageSelect(1);
}

void AdventureChallengeLeaderboard::PageSelect(int page) {
    const std::vector<AdventureV2Rank>& ranks = leaderBoard->list_ranks;
    std::vector<ChallengeLeaderboardData> rows;
    // Pages count from 1, so page 2 covers the indexes 50 to 99. The second bound cuts the last
    // page short.
    for (int i = (page - 1) * ranksPerPage; i < page * ranksPerPage && i < std::ssize(ranks); ++i) {
        rows.push_back(RowOf(ranks[i]));
    }
    scroller->UpdateContents(std::move(rows));
    scroller->JumpTo(0);
}

ChallengeLeaderboardData AdventureChallengeLeaderboard::RowOf(const AdventureV2Rank& rank) const {
    const auto& tiers = adventureConfig->challenge_reward_ranking;
    // The first tier that contains the place wins. The tiers come from the challenge given to
    // `Open`, which must therefore be set before a row is built.
    const auto tier = std::ranges::find_if(tiers, [&](const auto& each) { return each.IsInRank(rank.rank); });
    if (tier == tiers.end()) return {.rank = rank};
    return {.rank = rank, .reward = *tier};
}

} // namespace game
