#include "game/backend/clients/APITracking.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/TrackingModels.h"

namespace game {

std::string APITracking::BaseUrl() const {
    const ConfigAPI& config = APIManager::Config();
    return config.tracking.GetFinalUrl(config.Environment);
}

engine::Task<> APITracking::SendLogs(TrackingMobileDto data) const {
    co_await RequestRawString({.path = "logs", .data = engine::Json::From(data)});
}

} // namespace game
