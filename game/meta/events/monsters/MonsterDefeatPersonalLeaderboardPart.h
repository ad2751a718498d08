#pragma once
#include "game/meta/events/monsters/Hunts.h"
#include "game/ui/lists/ScrollRows.h"
#include "game/widgets/cells/RewardCells.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/AvatarComponent.h"

namespace game {

/// One row of a monster-defeat event's board, with what it earns.
struct MonsterDefeatRankingModel {
    int rank = 0;
    std::string nickName, avatarCode;
    int userId = 0;
    MonsterDefeatExtraData killedData;
    std::optional<MonsterItemRewardData> rewardData; // none beyond the event's rewards
    int guildTrophy = 0;
    std::vector<ItemRewardData> listReward;
    std::optional<ItemRewardData> zumboTokenReward;
};

/// Pairs the rows with the event's rewards by position. The player's own row has the name and avatar of the profile.
std::vector<MonsterDefeatRankingModel> RankingModelsOf(const ModelApiEventLeaderboard& board,
                                                       const ModelApiMonsterDefeat& event);

/// One player on the board of a monster-defeat event.
class ItemUIMonsterLeaderboard final : public engine::ListCell {
public:
    engine::Ref<ItemUISlotRank> slotRank;
    engine::Ref<AvatarComponent> userAvatar, guildAvatar;
    engine::Ref<engine::Image> imgMonster;
    engine::Ref<engine::Text> txtUsername, txtGuildName, txtMonsterKilled, txtTrophy, txtZumboToken;
    engine::Ref<engine::SceneObject> rewardContainer;
    REFLECT_DERIVED(ItemUIMonsterLeaderboard, ListCell, slotRank, userAvatar, guildAvatar, imgMonster, txtUsername,
                    txtGuildName, txtMonsterKilled, txtTrophy, txtZumboToken, rewardContainer)

    void LoadData(const MonsterDefeatRankingModel& row);

private:
    engine::Task<> LoadGuildInfo(std::string userId, engine::CancelToken cancel);

    engine::CancelSource guildLoads; // the last one counts
};

/// The board of an ended monster-defeat event, inside the rank-reward popup.
class MonsterDefeatPersonalLeaderboardPart final
    : public ScrollRowBasePanel<MonsterDefeatRankingModel, ItemUIMonsterLeaderboard> {
public:
    engine::Ref<ItemUIMonsterLeaderboard> itemMyRank;
    engine::Ref<ListState> state;
    REFLECT_DERIVED(MonsterDefeatPersonalLeaderboardPart, ScrollRowBasePanel, itemMyRank, state)

    /// Stays closed without an event.
    void OpenWithParam(std::shared_ptr<const ModelApiMonsterDefeat> event);

    void OnCreated() override;

private:
    engine::Task<std::vector<MonsterDefeatRankingModel>> LoadData(engine::CancelToken cancel) override;
    void OnLoadFailed(const std::exception& error) override;

    std::shared_ptr<const ModelApiMonsterDefeat> data;
};

} // namespace game
