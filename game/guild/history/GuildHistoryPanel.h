#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ItemList.h"
#include "engine/screens/PullToRefresh.h"
#include "game/guild/hub/GuildTabPanel.h"
#include "game/guild/office/GuildOfficeDetail.h"
#include "game/sdk/QuorrentTechModels.h"
#include "game/widgets/kit/ListState.h"

namespace game {

/// A deed in the guild. Its sentence is written when it first comes into sight.
struct GuildActivityModel {
    GuildHistory record;
    std::shared_ptr<std::optional<engine::Task<std::string>>> sentence;
};

class GuildActivityItem final : public engine::ItemCell<GuildActivityModel> {
public:
    engine::Ref<engine::Text> textActivity, textTime;
    engine::Ref<engine::SceneObject> loadingObject;
    REFLECT(GuildActivityItem, textActivity, textTime, loadingObject)

    void UpdateContent(const GuildActivityModel& deed) override;

private:
    engine::Task<> ShowSentence(engine::Task<std::string> sentence);
};

class GuildHistoryScrollView final : public engine::ItemList<GuildActivityModel> {
public:
    REFLECT_DERIVED(GuildHistoryScrollView, RecyclingList, cellPrefab, cellSize)
};

/// The guild window's tab of what happened in the player's guild, the latest first, below the guild itself. A pull at
/// the list's end loads older deeds.
class GuildHistoryPanel final : public GuildTabPanel {
public:
    engine::Ref<GuildOfficeDetail> guildOfficeDetail;
    engine::Ref<GuildHistoryScrollView> historyScrollView;
    engine::Ref<engine::PullToRefresh> pullToRefreshBehaviour;
    engine::Ref<ListState> state;
    REFLECT_DERIVED(GuildHistoryPanel, GuildTabPanel, guildOfficeDetail, historyScrollView, pullToRefreshBehaviour,
                    state)

    void Show() override;

    void OnCreated() override;

private:
    engine::Task<> LoadMyGuildDetail(engine::CancelToken latest);
    void OnPullRefresh(float sign);
    engine::Task<> LoadPage(int page);

    std::string guildId; // whose deeds these are
    int currentPage = 0; // the last one that is shown
    engine::Task<> loading;
    engine::CancelSource loadingDetail;
};

} // namespace game
