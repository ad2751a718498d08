#include "game/session/MonsterDefeatViewModel.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/ReadCurrent.h"
#include "game/backend/models/EventModels.h"

#include <algorithm>

namespace game {

using engine::Task;

MonsterDefeatViewModel::MonsterDefeatViewModel()
    : VmListMonsterDefeat(
          std::make_shared<ViewModelFetch<Events>>([self = engine::Ref(this)] { return self->FetchData(); })) {}

void MonsterDefeatViewModel::EndSession() {
    VmListMonsterDefeat->EndSession();
    EndTasks();
}

Task<MonsterDefeatViewModel::Events> MonsterDefeatViewModel::GetAllEvents() const {
    return API::APIGame->AllMonsterDefeatEvents();
}

/// What the server has counted for the player. The HUD and the reports need a record even before the first kill.
static std::shared_ptr<MonsterDefeatExtraData> KillsOf(const DataEventLeaderboard& row,
                                                       const ModelApiMonsterDefeat& event) {
    if (row.extra_data && row.extra_data->monster_defeated) return row.extra_data->monster_defeated;
    return std::make_shared<MonsterDefeatExtraData>(MonsterDefeatExtraData{.monster_id = event.MonsterID});
}

/// A run may have begun since the fetch was asked for. The answer doesn't know what has been killed in it.
static void AddKillsSince(const MonsterDefeatViewModel::Counters& before, const MonsterDefeatViewModel::Counters& now,
                          MonsterDefeatViewModel::Counters& fetched) {
    const auto unreported = [](const MonsterDefeatViewModel::Counters& counters, std::int32_t monster) {
        const auto counter = counters.find(monster);
        return counter == counters.end() ? 0 : counter->second.accumulateKilled;
    };
    for (auto& [monster, counter] : fetched) {
        counter.accumulateKilled = std::max(0, unreported(now, monster) - unreported(before, monster));
        counter.dataDisplay->killed += counter.accumulateKilled;
    }
}

Task<MonsterDefeatViewModel::Events> MonsterDefeatViewModel::FetchData() {
    const Counters before = DictMonsterDefeated;
    Events events = co_await ReadCurrent({"v1/game-event"}, [] { return API::APIGame->ListEventMonsterDefeat(); });
    Counters counters;
    for (auto& event : events) {
        bool isCounted = event->IsJoinedEvent() && !event->is_end && !counters.contains(event->MonsterID);
        if (!isCounted) continue;
        auto ranking = co_await API::APIGame->ListLeaderboardBasedEvent(event->EventID);
        auto own = ranking ? ranking->GetMyLeaderboard() : nullptr;
        if (own) counters[event->MonsterID] = {.dataDisplay = KillsOf(*own, *event), .origin = event};
    }
    AddKillsSince(before, DictMonsterDefeated, counters);
    DictMonsterDefeated = std::move(counters);
    co_return events;
}

} // namespace game
