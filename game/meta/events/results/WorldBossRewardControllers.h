#pragma once
#include "game/meta/events/results/EventLeaderboardRewardPopup.h"
#include "game/meta/menu/worldboss/WorldBossLeaderboardPopup.h"

namespace game {

template <class Reward>
struct WorldBossRewardPopupProperties : EventLeaderboardRewardPopupPropertyData {
    int bossId = 0;
    int remainRewards = 0; // that still wait, this one included
    Reward rewardModel;
};
using WorldBossEventGuildLeaderboardRewardPopupProperties = WorldBossRewardPopupProperties<WorldBossGuildRewardModel>;
using WorldBossEventPersonalLeaderboardRewardPopupProperties =
    WorldBossRewardPopupProperties<WorldBossPersonalRewardModel>;

/// Shows a boss's ranking page by page. The claim button only closes the popup: the record's `onRewardClaimed` claims.
template <class Part>
class WorldBossRewardController : public IEventLeaderboardRewardPopupController {
public:
    void OnClaimAction() override;
    void OnWindowClose() override { loads.Cancel(); }
    void OnChangePagination(int page) override;

protected:
    /// Puts the board from this template into the popup, and loads its first page.
    Part& ShowBoard(std::string_view contentPath, int boss, int remainRewards);

private:
    engine::Task<> ApplyDataAtPage(int page, engine::CancelToken cancel);

    engine::Ref<Part> leaderboardPart;
    int bossId = 0;
    engine::CancelSource loads; // the last one counts
};

class WorldBossEventGuildLeaderboardRewardPopupController final
    : public WorldBossRewardController<WorldBossGuildLeaderboardPart> {
public:
    void OnSetProperties(const EventLeaderboardRewardPopupPropertyData& data) override;
};

class WorldBossEventPersonalLeaderboardRewardPopupController final
    : public WorldBossRewardController<WorldBossPersonalLeaderboardPart> {
public:
    void OnSetProperties(const EventLeaderboardRewardPopupPropertyData& data) override;
};

} // namespace game
