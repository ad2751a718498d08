#pragma once
#include "game/guild/seasons/GuildSeasonRows.h"
#include "game/meta/events/results/EventLeaderboardRewardPopup.h"
#include "game/widgets/kit/ListState.h"

namespace game {

class GuildSeasonEndScrollView final : public engine::ItemList<GuildScoreData> {
public:
    REFLECT_DERIVED(GuildSeasonEndScrollView, RecyclingList, cellPrefab, cellSize)
};

/// The final ranking of the guilds, with the player's own guild below it.
class GuildSeasonEndLeaderboardPart final : public engine::Component {
public:
    engine::Ref<GuildSeasonEndScrollView> scrollView;
    engine::Ref<ItemUIGuildSeasonEndRow> itemMyRank;
    float paddingBottom = 100; // keeps the list's end clear of the own row
    engine::Ref<ListState> state;
    std::string sprFrameBackground, sprFrameHeader; // pictures for the popup's frame and the table's header
    REFLECT(GuildSeasonEndLeaderboardPart, scrollView, itemMyRank, paddingBottom, state, sprFrameBackground,
            sprFrameHeader)

    void ShowLoading();
    void ShowRows(std::vector<GuildScoreData> rows);
    /// None hides the own row.
    void ShowOwnGuild(const GuildScoreData* own);
};

struct GuildSeasonEndEventPopupProperties final : EventLeaderboardRewardPopupPropertyData {
    int Limit = 20; // rows on a page
};

/// Shows how the guilds have finished the season. There is nothing to claim.
class GuildSeasonEndEventPopupController final : public IEventLeaderboardRewardPopupController {
public:
    void OnSetProperties(const EventLeaderboardRewardPopupPropertyData& data) override;
    void OnClaimAction() override;
    void OnWindowClose() override { loads.Cancel(); }
    void OnChangePagination(int page) override;

private:
    engine::Task<> LoadData(int page, engine::CancelToken cancel);
    engine::Task<> LoadMyRank();
    engine::Task<> LoadGuildData(GuildScoreData entry);

    engine::Ref<GuildSeasonEndLeaderboardPart> leaderboardPart;
    std::string leaderboardId;
    int limit = 0;
    engine::CancelSource loads; // the last page counts
};

} // namespace game
