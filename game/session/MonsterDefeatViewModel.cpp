#include "game/session/MonsterDefeatViewModel.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/models/EventModels.h"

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

Task<MonsterDefeatViewModel::Events> MonsterDefeatViewModel::FetchData() {
    Events events = co_await API::APIGame->ListEventMonsterDefeat();
    Counters counters;
    for (auto& event : events) {
        bool isCounted = event->IsJoinedEvent() && !event->is_end && !counters.contains(event->MonsterID);
        if (!isCounted) continue;
        auto ranking = co_await API::APIGame->ListLeaderboardBasedEvent(event->EventID);
        auto own = ranking ? ranking->GetMyLeaderboard() : nullptr;
        if (own) counters[event->MonsterID] = {.dataDisplay = KillsOf(*own, *event), .origin = event};
    }
    DictMonsterDefeated = std::move(counters);
    co_return events;
}

} // namespace game
