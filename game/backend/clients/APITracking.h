#pragma once
#include "game/backend/core/API.h"

namespace game {

struct TrackingMobileDto;

/// The client of the analytics collector.
class APITracking : public API {
public:
    std::string BaseUrl() const override;

    engine::Task<> SendLogs(TrackingMobileDto data) const;
};

} // namespace game
