#pragma once
#include "game/session/ViewModel.h"

#include <cstdint>
#include <unordered_map>

namespace game {

struct BaseEventModel;
struct DataEventLeaderboard;
struct ModelApiEventLeaderboard;

/// The events with runs of their own: races and fights for survival. Which of them count now is asked of the server's
/// clock.
class BaseEventViewModel : public ViewModel<> {
public:
    using Event = std::shared_ptr<BaseEventModel>;
    using Events = std::vector<Event>;

    // `EventType`
    static constexpr std::string_view RacingEventType = "RaceEvent";
    static constexpr std::string_view SurvivalEventType = "SurvivalEvent";

    // Milliseconds left of the event that is shown, as the lobby last counted them.
    std::int64_t RaceTimeLeft = 0;
    std::int64_t SurvivalTimeLeft = 0;

    // As last fetched
    const Events& EventModels() const { return eventModels; }
    const Events& ListRaceEvent() const { return raceEvents; }
    const Events& ListSurvivalEvent() const { return survivalEvents; }
    std::shared_ptr<game::ModelApiEventLeaderboard> ModelApiEventLeaderboard() const { return leaderboard; }
    /// The rows of that ranking.
    const std::unordered_map<std::int32_t, std::shared_ptr<DataEventLeaderboard>>& dicRankByUserId() const {
        return rankByUserId;
    }

    // A newer call cancels the one before. Failures are only logged, and leave what was fetched before.
    engine::Task<> GetAllEvent();
    engine::Task<> GetEventLeaderboard(std::string eventId);

    /// Fetch the events and their ranking afterwards. A newer call cancels the one before.
    engine::Task<> PostClaimReward(std::string eventId);

    // The event that is shown now, if there is one. From then on runs are started for it.
    Event GetRacing() const;
    Event GetSurvival() const;
    /// Of both, the one that started last.
    Event GetEventShowDefault() const;

    // False without an event.
    static bool IsShowingEvent(const BaseEventModel* event);
    static bool IsWaitingEvent(const BaseEventModel* event);  // shown, but not to be played yet
    static bool IsCompleteEvent(const BaseEventModel* event); // only its results are still shown

private:
    Events eventModels, raceEvents, survivalEvents;
    std::shared_ptr<game::ModelApiEventLeaderboard> leaderboard;
    std::unordered_map<std::int32_t, std::shared_ptr<DataEventLeaderboard>> rankByUserId;
    engine::CancelSource fetchingEvents, fetchingLeaderboard, claiming;
};

} // namespace game
