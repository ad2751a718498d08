#pragma once
#include "game/backend/models/DailyModels.h"
#include "game/session/ViewModel.h"

namespace game {

/// The buffs that players earn by watching ads. No server knows them yet, so there is nothing to wait for.
class DailyAddBuffViewModel : public ViewModel<> {
public:
    std::vector<DailyAdBuffData> currentBuffDatas; // as last fetched

    const std::vector<DailyAdBuffData>& FetchDailyAdBuff();
    /// Those that are at work now.
    std::vector<DailyAdBuffData> GetCurrentAffectedAdBuff();
};

} // namespace game
