#include "game/session/BaseEventViewModel.h"

#include "engine/core/Log.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/ReadCurrent.h"
#include "game/backend/models/EventModels.h"
#include "game/core/Logger.h"
#include "game/core/time/ExtensionTime.h"

#include <algorithm>

namespace game {

using engine::CancelToken;
using engine::Task;

Task<> BaseEventViewModel::GetAllEvent() {
    CancelToken replaced = fetchingEvents.Restart();
    APIGame::RaceEvent().clear();
    APIGame::SurvivalEvent().clear();
    try {
        eventModels =
            co_await ReadCurrent({"v1/game-event"}, [replaced] { return API::APIGame->GetAllEvent(replaced); });
    } catch (const engine::Cancelled&) {
        if (!replaced.IsCancelled()) throw; // the session has ended
        co_return;
    } catch (const std::exception& e) {
        Logger::LogException(e);
        co_return;
    }
    raceEvents.clear();
    survivalEvents.clear();
    for (const Event& event : eventModels) {
        if (event->EventType == RacingEventType) raceEvents.push_back(event);
        if (event->EventType == SurvivalEventType) survivalEvents.push_back(event);
    }
    GetRacing();
    GetSurvival();
}

Task<> BaseEventViewModel::GetEventLeaderboard(std::string eventId) {
    if (eventId.empty()) co_return;
    CancelToken replaced = fetchingLeaderboard.Restart();
    try {
        leaderboard = co_await API::APIGame->GetEventLeaderboard(std::move(eventId), replaced);
    } catch (const engine::Cancelled&) {
        if (!replaced.IsCancelled()) throw;
        co_return;
    } catch (const std::exception& e) {
        engine::Log::Error("{}", e.what());
        co_return;
    }
    rankByUserId.clear();
    if (!leaderboard) co_return;
    for (auto& row : leaderboard->leaderboard) rankByUserId.try_emplace(row->user_id, row);
}

Task<> BaseEventViewModel::PostClaimReward(std::string eventId) {
    if (eventId.empty()) co_return;
    co_await API::APIGame->PostClaimEventRaceReward(std::move(eventId), claiming.Restart());
}

static constexpr auto Now = &ExtensionTime::GetUtcNowTimestamp;

static BaseEventViewModel::Event FindShown(const BaseEventViewModel::Events& events, std::string& played) {
    auto shown = std::ranges::find_if(events, BaseEventViewModel::IsShowingEvent, &BaseEventViewModel::Event::get);
    if (shown == events.end()) return nullptr;
    played = (*shown)->EventID;
    return *shown;
}

BaseEventViewModel::Event BaseEventViewModel::GetRacing() const {
    return FindShown(raceEvents, APIGame::RaceEvent());
}

BaseEventViewModel::Event BaseEventViewModel::GetSurvival() const {
    return FindShown(survivalEvents, APIGame::SurvivalEvent());
}

BaseEventViewModel::Event BaseEventViewModel::GetEventShowDefault() const {
    Event race = GetRacing();
    Event survival = GetSurvival();
    if (!race || !survival) return race ? race : survival;
    return survival->DateTimeStart > race->DateTimeStart ? survival : race;
}

bool BaseEventViewModel::IsShowingEvent(const BaseEventModel* event) {
    return event && event->ShowTimeStart < Now() && Now() < event->ShowTimeEnd;
}

bool BaseEventViewModel::IsWaitingEvent(const BaseEventModel* event) {
    return IsShowingEvent(event) && Now() <= event->DateTimeStart;
}

bool BaseEventViewModel::IsCompleteEvent(const BaseEventModel* event) {
    return IsShowingEvent(event) && !IsWaitingEvent(event) && event->DateTimeEnd < Now();
}

} // namespace game
