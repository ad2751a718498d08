/*
 * Turns a boss's leaderboard into rows and shows them in a popup. Of() comes first and gives each
 * record the reward of its rank, so the window fetches nothing and only reads its properties.
 * OnPropertiesSet() then fills the kill rewards, the player's own row and the list. The own row is
 * the same kind of cell as those in the list.
 */
#include "game/guild/activities/GuildBossRankingRewardWindow.h"

#include "engine/data/TextFormat.h"
#include "game/backend/models/GuildModels.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/meta/menu/worldboss/WorldBossLeaderboardItems.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/SpecialExtensionGame.h"

#include <algorithm>

using namespace engine;

namespace game {
namespace {

constexpr int longestShownName = 15;

std::vector<RankingRewardItemModel> RewardsIn(const std::vector<GuildBossRewardItem>& items) {
    std::vector<RankingRewardItemModel> rewards;
    for (const GuildBossRewardItem& item : items) rewards.push_back({item.id, item.value, item.rarity});
    return rewards;
}

GuildBossRankingItemModel RowOfMember(const GuildBossLeaderboardRecord& record,
                                      const std::vector<GuildBossRewardData>& bands) {
    const GuildBossRankUser& user = record.user;
    // Trophies and rewards are left at their defaults here, for ranks that no band covers. A
    // member without a name is shown by id, such as "User 42".
    GuildBossRankingItemModel row{.userId = user.id,
                                  .userRank = record.rank,
                                  .userAvatarUrl = user.extra_data.avatar_code,
                                  .userName = user.name.empty() ? fmt::format("User {}", user.id) : user.name,
                                  .bossDamageCaused = record.total_damage};
    // Both ends of a band belong to it, and the first that fits wins: with bands 1 to 1 and 2 to
    // 5, rank 5 takes the second and rank 6 none.
    const auto band = std::ranges::find_if(bands, [&](const GuildBossRewardData& reward) {
        return reward.rank.from <= record.rank && record.rank <= reward.rank.to;
    });
    if (band == bands.end()) return row;
    row.trophies = band->trophies;
    row.rankingReward = RewardsIn(band->rewards);
    return row;
}

} // namespace

std::shared_ptr<GuildBossRankingRewardWindowProperties>
GuildBossRankingRewardWindowProperties::Of(const GuildBossLeaderboardData& ranking, int guildBossId) {
    auto record = std::make_shared<GuildBossRankingRewardWindowProperties>();
    record->guildBossId = guildBossId;
    record->userId = SpecialExtensionGame::MyUserID();
    record->joinReward = RewardsIn(ranking.boss_config.kill_boss_items);
    for (const GuildBossLeaderboardRecord& member : ranking.leaderboard) {
        record->bossRankUsers.push_back(RowOfMember(member, ranking.reward_config));
    }
    return record;
}

void GuildBossRankingItem::UpdateContent(const GuildBossRankingItemModel& member) {
    rankComponent->SetRank(member.userRank);
    txtTrophy->SetNumber(member.trophies);
    textUserName->text = ExtensionString::Truncate(member.userName, longestShownName);
    textBossDamage->text = FormatText(textBossDamageFormat, member.bossDamageCaused);
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetUserAvatarUrl(member.userAvatarUrl));
    ShowRankingRewards(rankingRewardItems, member.rankingReward);
}

void GuildBossRankingRewardWindow::AddListeners() {
    btnClose->onClick.Add(this, &GuildBossRankingRewardWindow::UI_Close);
}

void GuildBossRankingRewardWindow::OnPropertiesSet() {
    const GuildBossRankingRewardWindowProperties& ranking = Properties();
    rewardStrip->SetActive(!ranking.joinReward.empty());
    ShowRankingRewards(rankingRewardItems, ranking.joinReward);

    // A player who isn't in the ranking has no own row. The pointer leads into the properties'
    // list, so it is used at once and not kept.
    const auto own = std::ranges::find(ranking.bossRankUsers, ranking.userId, &GuildBossRankingItemModel::userId);
    ShowOwnRow(own == ranking.bossRankUsers.end() ? nullptr : &*own);
    ranking.bossRankUsers.empty() ? state->ShowEmpty("Nobody has fought this boss yet") : state->Hide();
    rankingScrollView->UpdateContents(ranking.bossRankUsers);
    rankingScrollView->JumpTo(0);
}

void GuildBossRankingRewardWindow::ShowOwnRow(const GuildBossRankingItemModel* own) {
    UiRect& browser = *rankingScrollView->GetObject().rect;
    // The size is remembered before the first change, and each call starts from it. Adding to the
    // current size would make the list taller with each ranking that lacks the player.
    if (!defaultBrowserSize) defaultBrowserSize = browser.Size();
    browser.SetSize(*defaultBrowserSize + glm::vec2(0, own ? 0 : notRankedBrowserHeight));
    currentUserRank->GetObject().SetActive(own != nullptr);
    if (own) currentUserRank->UpdateContent(*own);
}

} // namespace game
