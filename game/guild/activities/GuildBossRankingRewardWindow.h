#pragma once
#include "engine/screens/ItemList.h"
#include "engine/screens/ScreenController.h"
#include "game/backend/models/RankingRewardItemModel.h"
#include "game/widgets/cells/RankComponent.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/AvatarComponent.h"
#include "game/widgets/rewards/ChapterRewardItem.h"

namespace game {

struct GuildBossLeaderboardData;

/// A member in the ranking of a boss, with what the rank earns.
struct GuildBossRankingItemModel {
    int userId = 0;
    int userRank = 0;
    std::string userAvatarUrl; // a code
    std::string userName;
    int bossDamageCaused = 0;
    int trophies = 0;
    std::vector<RankingRewardItemModel> rankingReward;
};

struct GuildBossRankingRewardWindowProperties : engine::WindowProperties {
    /// A rank without a reward earns nothing.
    static std::shared_ptr<GuildBossRankingRewardWindowProperties> Of(const GuildBossLeaderboardData& ranking,
                                                                      int guildBossId);

    int guildBossId = 0;                            // the fight
    int userId = 0;                                 // the player
    std::vector<RankingRewardItemModel> joinReward; // for the kill, to all who fought
    std::vector<GuildBossRankingItemModel> bossRankUsers;
};

class GuildBossRankingItem final : public engine::ItemCell<GuildBossRankingItemModel> {
public:
    engine::Ref<RankComponent> rankComponent;
    engine::Ref<engine::Text> txtTrophy, textUserName, textBossDamage;
    std::string textBossDamageFormat = "Boss Damage {0}";
    engine::Ref<AvatarComponent> avatarComponent;
    std::vector<engine::Ref<ChapterRewardItem>> rankingRewardItems;
    REFLECT(GuildBossRankingItem, rankComponent, txtTrophy, textUserName, textBossDamage, textBossDamageFormat,
            avatarComponent, rankingRewardItems)

    void UpdateContent(const GuildBossRankingItemModel& member) override;
};

class GuildBossRankingScrollView final : public engine::ItemList<GuildBossRankingItemModel> {
public:
    REFLECT_DERIVED(GuildBossRankingScrollView, RecyclingList, cellPrefab, cellSize)
};

/// Who has done how much damage to a boss, and what that will earn. The player's own row is shown above the list too.
class GuildBossRankingRewardWindow final : public engine::WindowController<GuildBossRankingRewardWindowProperties> {
public:
    engine::Ref<GuildBossRankingItem> currentUserRank;
    std::vector<engine::Ref<ChapterRewardItem>> rankingRewardItems;
    engine::Ref<engine::SceneObject> rewardStrip;
    engine::Ref<GuildBossRankingScrollView> rankingScrollView;
    float notRankedBrowserHeight = 161; // by which the list grows without the own row
    engine::Ref<ListState> state;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(GuildBossRankingRewardWindow, WindowScreen, currentUserRank, rankingRewardItems, rewardStrip,
                    rankingScrollView, notRankedBrowserHeight, state, btnClose)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void ShowOwnRow(const GuildBossRankingItemModel* own);

    std::optional<glm::vec2> defaultBrowserSize;
};

} // namespace game
