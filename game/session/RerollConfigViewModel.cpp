#include "game/session/RerollConfigViewModel.h"

#include "game/backend/clients/APIGame.h"

#include <algorithm>

namespace game {

using engine::Task;

Task<> RerollConfigViewModel::FetchConfigs() {
    fetching = FetchRerollConfigs();
    return *fetching;
}

Task<> RerollConfigViewModel::FetchRerollConfigs() {
    RerollConfigs = co_await API::APIGame->FetchRerollConfigs();
}

Task<std::optional<RerollConfigModel>> RerollConfigViewModel::GetConfigById(std::string id) {
    bool isUsable = fetching && (fetching->IsRunning() || fetching->IsDone());
    co_await (isUsable ? *fetching : FetchConfigs());
    auto found = std::ranges::find(RerollConfigs, id, &RerollConfigModel::RerollID);
    if (id.empty() || found == RerollConfigs.end()) co_return std::nullopt;
    co_return *found;
}

Task<bool> RerollConfigViewModel::RequestRerollByGem(std::string idConfig) const {
    return API::APIGame->PostReroll(std::move(idConfig));
}

} // namespace game
