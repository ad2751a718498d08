#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ScreenController.h"
#include "game/backend/models/WorldBossModels.h"
#include "game/meta/menu/worldboss/WorldBossLeaderboardItems.h"
#include "game/ui/tabs/TabBar.h"
#include "game/widgets/kit/ListState.h"

namespace game {

/// A ranking of one world boss. Who isn't among its first hundred finds the own row pinned below the list.
///
/// `Show` loads and shows the whole ranking. An owner that shows it in pages calls `Fetch` and `ApplyData` itself.
template <class Record, class Row>
class WorldBossLeaderboardPart : public engine::Component, public engine::IListSource {
public:
    using Model = typename Row::Model;
    using Entry = WorldBossLeadboardDataModel<Model>;
    struct Ranking {
        std::vector<Record> ranks;
        std::optional<Record> own; // none without a rank
    };

    engine::Ref<engine::RecyclingList> scrollView;
    engine::Ref<Row> itemPrefab, ownItem;
    engine::Ref<ListState> state;
    REFLECT(WorldBossLeaderboardPart, scrollView, itemPrefab, ownItem, state)

    /// What the retry button does after `ShowFailed`.
    std::function<void()> onRetry;

    void Show(int bossId);
    void Hide() { GetObject().SetActive(false); }
    /// True pins the own row whatever its rank.
    void SetIsInGuild(bool isInGuild) { willShowMyPosition = isInGuild; }

    virtual engine::Task<Ranking> Fetch(int bossId) = 0;
    /// Without a rank, it first asks who the player is. Nothing is shown once `cancel` is cancelled.
    engine::Task<> ApplyData(Ranking ranking, engine::CancelToken cancel);
    /// Takes all rows away.
    void ShowLoading();
    void ShowFailed() { state->ShowFailed(); }

    int GetDataCount() const { return static_cast<int>(ranks.size()) + (isShowMyPosition ? 1 : 0); }
    Entry GetDataAt(int index) const;

    int GetNumberOfCells(engine::RecyclingList&) override { return GetDataCount(); }
    float GetCellViewSize(engine::RecyclingList&, int) override;
    engine::ListCell& GetCellView(engine::RecyclingList& list, int index, int) override;
    void OnCreated() override;

protected:
    virtual Model CreateItemModel(const Record& record) const = 0;
    /// The own row while there is no rank; none if there is nobody to show in it.
    virtual engine::Task<std::optional<Model>> FetchDefaultInfo() = 0;

private:
    engine::Task<> LoadData(int bossId, engine::CancelToken cancel);
    void ShowRows(std::vector<Record> newRanks, std::optional<Model> pinned);

    std::vector<Record> ranks;
    std::optional<int> shownBossId; // whose ranking `Show` has loaded
    int currentRank = -1;
    bool willShowMyPosition = false;
    bool isShowMyPosition = false;
    engine::CancelSource loads; // the last one counts
};

class WorldBossGuildLeaderboardPart final
    : public WorldBossLeaderboardPart<WorldBossGuildLeaderboardRankData, WorldBossLeaderboardBrowserItem> {
public:
    REFLECT_DERIVED(WorldBossGuildLeaderboardPart, WorldBossLeaderboardPart)

    engine::Task<Ranking> Fetch(int bossId) override;

private:
    Model CreateItemModel(const WorldBossGuildLeaderboardRankData& record) const override;
    engine::Task<std::optional<Model>> FetchDefaultInfo() override;
};

class WorldBossPersonalLeaderboardPart final
    : public WorldBossLeaderboardPart<WorldBossPersonalLeaderboardRankData, WorldBossPersonalLeaderboardBrowserItem> {
public:
    REFLECT_DERIVED(WorldBossPersonalLeaderboardPart, WorldBossLeaderboardPart)

    engine::Task<Ranking> Fetch(int bossId) override;

private:
    Model CreateItemModel(const WorldBossPersonalLeaderboardRankData& record) const override;
    engine::Task<std::optional<Model>> FetchDefaultInfo() override;
};

struct WorldBossLeaderboardPopupProperties : engine::WindowProperties {
    int bossId = 0; // of a `WorldBossModel`
};

/// The rankings of guilds and of players against one boss. It opens on the tab that was chosen last.
class WorldBossLeaderboardPopup final : public engine::WindowController<WorldBossLeaderboardPopupProperties> {
public:
    engine::Ref<engine::Text> textTitle;
    engine::Ref<TabBar> tabBar;
    engine::Ref<WorldBossPersonalLeaderboardPart> personalPart;
    engine::Ref<WorldBossGuildLeaderboardPart> guildPart;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(WorldBossLeaderboardPopup, WindowScreen, textTitle, tabBar, personalPart, guildPart, btnClose)

    void AddListeners() override;
    void OnPropertiesSet() override { OnTabSelect(currentTabIndex); }

private:
    void OnTabSelect(int index);

    int currentTabIndex = 0;
};

/// The items of a rank, then its equipment. Of either kind, none when its lists don't pair up.
std::vector<RankingRewardItemModel> ReadableRewards(const WorldBossPersonalLeaderboardReward& tier);

} // namespace game
