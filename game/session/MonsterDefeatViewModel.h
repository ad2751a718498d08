#pragma once
#include "engine/data/OrderedMap.h"
#include "game/session/ViewModel.h"

#include <cstdint>

namespace game {

struct ModelApiMonsterDefeat;
struct MonsterDefeatExtraData;

/// Counts the kills of one monster for an event that the player has joined.
struct MonsterDefeatSendServer {
    bool isEnd = false;                                  // no longer shown or reported
    std::shared_ptr<MonsterDefeatExtraData> dataDisplay; // the player's count at the server; never empty
    std::shared_ptr<ModelApiMonsterDefeat> origin;
    std::int32_t accumulateKilled = 0; // in this run, not yet reported
};

/// The events for which monsters are defeated in ordinary runs.
class MonsterDefeatViewModel : public ViewModel<> {
public:
    using Events = std::vector<std::shared_ptr<ModelApiMonsterDefeat>>;
    using Counters = engine::OrderedMap<std::int32_t, MonsterDefeatSendServer>;

    MonsterDefeatViewModel();

    /// The events that are shown now. Each fetch also makes the counters anew.
    const std::shared_ptr<ViewModelFetch<Events>> VmListMonsterDefeat;
    engine::Task<Events> GetAllEvents() const;

    /// Of the running events that the player has joined, by the monster's content row.
    Counters DictMonsterDefeated;

    void EndSession() override;

private:
    engine::Task<Events> FetchData();
};

} // namespace game
