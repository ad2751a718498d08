#pragma once
#include "engine/data/Reflect.h"
#include "game/core/Singleton.h"
#include "game/meta/events/core/GameEvents.h"

#include <map>

namespace game {

struct BaseEventModel;
struct WorldBossSeasonData;

/// The live events that run now and those of this week. Ends with the main menu, and so do the checks for results.
class EventGameManager final : public core::Singleton<EventGameManager> {
public:
    REFLECT(EventGameManager)

    /// Brings all lists up to date and offers the results that wait. A list that can't be fetched is logged, keeps what
    /// it had, and holds none of the others up.
    static engine::Task<> FetchAll();
    /// Only waits for the refresh that is under way, such as that of a new day.
    static engine::Task<> Settled();

    bool IsHaveEvent(TypeEventGameName type) const { return _dictEvent.contains(type); }
    /// None when no event of this kind runs.
    std::shared_ptr<IDataApiEventGame> GetEvent(TypeEventGameName type) const;
    /// The same for a race or a survival.
    std::shared_ptr<BaseEventModel> GetPlayEvent(TypeEventGameName type) const;
    /// Ordered by kind.
    std::vector<DataRowItemEventCalendar> GetListEventCalendar() const;

    void OnEnabled() override;
    void OnDisabled() override;

private:
    using Table = std::map<TypeEventGameName, std::unique_ptr<AGameEvent>>;

    engine::Task<> Refresh();
    void ListRunningEvents(const std::shared_ptr<WorldBossSeasonData>& season);
    void ListWeekEvents(const std::shared_ptr<WorldBossSeasonData>& season);

    Table _dictEvent, _dictWeekEvent;
    std::optional<engine::Task<>> refreshing;
    bool isStale = false; // a fetch was asked for since the requests under way were sent
};

} // namespace game
