#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ItemList.h"
#include "game/backend/models/GuildModels.h"
#include "game/sdk/QuorrentTechModels.h"
#include "game/widgets/cells/RankComponent.h"
#include "game/widgets/profile/AvatarComponent.h"

namespace game {

/// A player in one of the season's boards.
class ItemUIRowGuildActivity final : public engine::ListCell {
public:
    engine::Ref<RankComponent> rankComponent;
    engine::Ref<engine::Text> txtName, txtGuildName, txtTrophies;
    engine::Ref<AvatarComponent> avatarComponent;
    REFLECT_DERIVED(ItemUIRowGuildActivity, ListCell, rankComponent, txtName, txtGuildName, txtTrophies,
                    avatarComponent)

    void LoadData(const ActivityUserData& entry);
    /// 0 is no rank.
    void SetItemRank(int rank) { rankComponent->SetRank(rank == 0 ? -1 : rank); }
};

/// A guild in the season's leaderboard. What both services know of it follows the row.
class ItemUIRowGuildSeason : public engine::ItemCell<GuildScoreData> {
public:
    engine::Ref<RankComponent> rankComponent;
    engine::Ref<engine::Text> txtGuildName, txtGuildMaster, txtLevel, txtMember, txtTrophies;
    engine::Ref<AvatarComponent> avatarComponent;
    REFLECT_DERIVED(ItemUIRowGuildSeason, ListCell, rankComponent, txtGuildName, txtGuildMaster, txtLevel, txtMember,
                    txtTrophies, avatarComponent)

    void LoadData(const GuildScoreData& entry);
    void UpdateContent(const GuildScoreData& entry) override { LoadData(entry); }
    void SetItemRank(int rank) { rankComponent->SetRank(rank); }

protected:
    /// Members as guilds count them, without the master.
    virtual engine::Task<int> CountSeats(GuildData guild);
    virtual void ShowRecord(const GameServerGuildInfo&) {}

private:
    engine::Task<> ShowMaster(GuildData guild);
    engine::Task<> ShowDetails(GuildData guild);
};

/// The same after the season, by the rank that the guild has now.
class ItemUIGuildSeasonEndRow final : public ItemUIRowGuildSeason {
public:
    REFLECT_DERIVED(ItemUIGuildSeasonEndRow, ItemUIRowGuildSeason)

protected:
    engine::Task<int> CountSeats(GuildData guild) override;
    void ShowRecord(const GameServerGuildInfo& record) override;
};

} // namespace game
