/*
 * Draws the rows of the guild and player rankings from ready view models. Each ApplyData first
 * lets ShowState settle whether the row is blank, missing its model or drawable, and only a
 * drawable row goes on to ShowScore and its own texts and icons. The index stored on the way is
 * what a later click reports through onSelect.
 */
#include "game/meta/menu/worldboss/WorldBossLeaderboardItems.h"

#include "engine/core/Log.h"
#include "engine/data/TextFormat.h"
#include "game/core/MathHelper.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/widgets/cells/RewardCells.h"

using namespace engine;

namespace game {

void WorldBossRankingRow::OnCreated() {
    // onSelect is read at the click, not here, so the owner may set or replace it after the row
    // was created.
    buttonSelect->onClick.Add(this, [this] {
        if (onSelect) onSelect(rowIndex);
    });
}

// Each state is set both ways, so nothing lingers when a row is drawn again. A blank row is only
// made transparent and unclickable: its old texts stay behind the zero alpha. A row without a
// model stays visible and clickable.
bool WorldBossRankingRow::ShowState(int index, bool isBlank, bool hasModel) {
    rowIndex = index;
    const bool isLoading = !isBlank && !hasModel;
    loadingObject->SetActive(isLoading);
    buttonSelect->interactable = !isBlank;
    canvasGroup->alpha = isBlank ? 0 : 1;
    if (isLoading) Log::Error("data model at index {} is null", index);
    return !isBlank && hasModel;
}

void WorldBossRankingRow::ShowScore(int rank, int currentRank, int damage, int trophies) {
    // A pinned row without a rank has -1 on both sides, so it counts as the player's own and is
    // highlighted.
    const bool isOwn = rank == currentRank;
    rankComponent->SetRank(rank);
    highlightObject->SetActive(isOwn);
    isOwn ? itemTheme->SetSpecial() : itemTheme->SetNormalTheme();
    textBossDamage->text = MathHelper::ConvertNumberToText(damage);
    textTrophiesRewarded->text = std::to_string(trophies);
}

void WorldBossLeaderboardBrowserItem::ApplyData(int index, const WorldBossLeadboardDataModel<Model>& entry) {
    if (!ShowState(index, entry.isEmptyModel, entry.model.has_value())) return;
    const Model& guild = *entry.model;
    ShowScore(guild.rank, entry.currentRank, guild.bossDamage, guild.trophiesRewarded);
    textGuildName->text = guild.guildName;
    textGuildLeader->text = guild.guildMasterName;
    textGuildLevel->text = FormatText(textGuildLevelFormat, guild.level);
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(guild.guildAvatarUrl));
    avatarComponent->ShowFrameLevel(guild.level);
}

void WorldBossPersonalLeaderboardBrowserItem::ApplyData(int index, const WorldBossLeadboardDataModel<Model>& entry) {
    if (!ShowState(index, entry.isEmptyModel, entry.model.has_value())) return;
    const Model& player = *entry.model;
    ShowScore(player.rank, entry.currentRank, player.bossDamage, player.rewardedTrophies);
    textUsername->text = player.userName;
    avatarComponent->ApplyImageIcon(SdkGuildHelper::GetUserAvatarUrl(player.userAvatarUrl));

    // The guild name alone decides this; an avatar without a name still counts as no guild.
    const bool hasGuild = !player.guildName.empty();
    imageNotInGuild->SetActive(!hasGuild);
    guildAvatarComponent->GetObject().SetActive(hasGuild);
    if (hasGuild) guildAvatarComponent->ApplyImageIcon(SdkGuildHelper::GetGuildIconPath(player.guildAvatarUrl));
    textGuildName->text = hasGuild ? player.guildName : "Not in Guild";
    ShowRankingRewards(rewardItems, player.rankingRewards);
}

void ShowRankingRewards(const std::vector<Ref<ChapterRewardItem>>& slots,
                        const std::vector<RankingRewardItemModel>& rewards) {
    // Counts the slots used and is also the next free one. With four slots and three rewards whose
    // second has no icon, the first and third take slots 0 and 1, and slots 2 and 3 are hidden.
    std::size_t filled = 0;
    for (const RankingRewardItemModel& reward : rewards) {
        const std::string icon = ItemUISmallReward::GetItemIconPath(reward.itemId);
        if (icon.empty() || filled == slots.size()) continue;
        slots[filled++]->SetData(ItemUISmallReward::GetRarityIconPath(reward.itemId, reward.rarity), icon,
                                 reward.itemCount, 0, RewardUnlockStatus::Unlocked);
    }
    for (std::size_t i = 0; i < slots.size(); ++i) slots[i]->GetObject().SetActive(i < filled);
}

} // namespace game
