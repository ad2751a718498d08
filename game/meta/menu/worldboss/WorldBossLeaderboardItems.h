#pragma once
#include "engine/screens/RecyclingList.h"
#include "engine/ui/UiGroup.h"
#include "game/backend/models/RankingRewardItemModel.h"
#include "game/widgets/cells/GuildBrowserItemTheme.h"
#include "game/widgets/cells/RankComponent.h"
#include "game/widgets/profile/AvatarComponent.h"
#include "game/widgets/rewards/ChapterRewardItem.h"

#include <functional>
#include <optional>

namespace game {

struct WorldBossGuildLeadboardViewModel {
    std::string guildId;
    int rank = -1;
    std::string guildName, guildMasterName, guildAvatarUrl;
    int level = 1;
    int bossDamage = 0;
    int trophiesRewarded = 0;
};

struct WorldBossPersonalLeadboardViewModel {
    int rank = -1;
    std::string userAvatarUrl, userName, guildAvatarUrl, guildName;
    int bossDamage = 0;
    int rewardedTrophies = 0;
    std::vector<RankingRewardItemModel> rankingRewards;
};

/// What one row of a ranking is drawn from.
template <class Model>
struct WorldBossLeadboardDataModel {
    std::optional<Model> model;
    int currentRank = -1;      // of the player, or the player's guild
    bool isEmptyModel = false; // a blank row, which lets the last one scroll clear of the pinned row
};

/// What the rows of both rankings of a world boss share.
class WorldBossRankingRow : public engine::ListCell {
public:
    engine::Ref<engine::SceneObject> loadingObject, highlightObject;
    engine::Ref<RankComponent> rankComponent;
    engine::Ref<AvatarComponent> avatarComponent;
    engine::Ref<engine::Text> textGuildName, textBossDamage, textTrophiesRewarded;
    engine::Ref<engine::Button> buttonSelect;
    engine::Ref<GuildBrowserItemTheme> itemTheme;
    engine::Ref<engine::UiGroup> canvasGroup;
    REFLECT_DERIVED(WorldBossRankingRow, ListCell, loadingObject, highlightObject, rankComponent, avatarComponent,
                    textGuildName, textBossDamage, textTrophiesRewarded, buttonSelect, itemTheme, canvasGroup)

    std::function<void(int index)> onSelect;

    void OnCreated() override;

protected:
    /// False when the row is blank or still loading, and so has nothing more to draw.
    bool ShowState(int rowIndex, bool isBlank, bool hasModel);
    void ShowScore(int rank, int currentRank, int damage, int trophies);

private:
    int rowIndex = -1;
};

/// One guild in the ranking of a world boss.
class WorldBossLeaderboardBrowserItem final : public WorldBossRankingRow {
public:
    using Model = WorldBossGuildLeadboardViewModel;

    engine::Ref<engine::Text> textGuildLeader, textGuildLevel;
    std::string textGuildLevelFormat = "Level {0}";
    REFLECT_DERIVED(WorldBossLeaderboardBrowserItem, WorldBossRankingRow, textGuildLeader, textGuildLevel,
                    textGuildLevelFormat)

    /// The pinned row has the index -1.
    void ApplyData(int index, const WorldBossLeadboardDataModel<Model>& entry);
};

/// One player in the ranking of a world boss.
class WorldBossPersonalLeaderboardBrowserItem final : public WorldBossRankingRow {
public:
    using Model = WorldBossPersonalLeadboardViewModel;

    engine::Ref<AvatarComponent> guildAvatarComponent;
    engine::Ref<engine::SceneObject> imageNotInGuild;
    engine::Ref<engine::Text> textUsername;
    std::vector<engine::Ref<ChapterRewardItem>> rewardItems;
    REFLECT_DERIVED(WorldBossPersonalLeaderboardBrowserItem, WorldBossRankingRow, guildAvatarComponent, imageNotInGuild,
                    textUsername, rewardItems)

    /// The pinned row has the index -1.
    void ApplyData(int index, const WorldBossLeadboardDataModel<Model>& entry);
};

/// Fills one slot for each reward and hides the others. Rewards that the content doesn't know, and those beyond the
/// slots, are left out.
void ShowRankingRewards(const std::vector<engine::Ref<ChapterRewardItem>>& slots,
                        const std::vector<RankingRewardItemModel>& rewards);

} // namespace game
