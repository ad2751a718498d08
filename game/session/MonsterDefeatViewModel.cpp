#include "game/session/MonsterDefeatViewModel.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/models/EventModels.h"

namespace game {

MonsterDefeatViewModel::MonsterDefeatViewModel()
    : VmListMonsterDefeat(
          std::make_shared<ViewModelFetch<Events>>([self = engine::Ref(this)] { return self->FetchData(); })) {}

void MonsterDefeatViewModel::EndSession() {
    VmListMonsterDefeat->EndSession();
    EndTasks();
}

engine::Task<MonsterDefeatViewModel::Events> MonsterDefeatViewModel::FetchData() {
    co_return co_await API::APIGame->ListEventMonsterDefeat();
}

} // namespace game
