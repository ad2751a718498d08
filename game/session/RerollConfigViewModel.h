#pragma once
#include "game/backend/models/DungeonModels.h"
#include "game/session/ViewModel.h"

#include <optional>

namespace game {

/// What other power-ups cost in modes whose prices the server sets.
class RerollConfigViewModel : public ViewModel<> {
public:
    std::vector<RerollConfigModel> RerollConfigs; // as last fetched

    engine::Task<> FetchConfigs();
    /// By `RerollID`. Waits for the fetch that is under way, and fetches when there was none or it failed.
    engine::Task<std::optional<RerollConfigModel>> GetConfigById(std::string id);
    /// Pays with gems. False when the server doesn't allow it.
    engine::Task<bool> RequestRerollByGem(std::string idConfig) const;

private:
    engine::Task<> FetchRerollConfigs();

    std::optional<engine::Task<>> fetching; // the last one
};

} // namespace game
