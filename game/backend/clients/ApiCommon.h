#pragma once
#include "game/backend/clients/Api.h"
#include "game/backend/models/ErrorModels.h"
#include "game/core/time/IServerClock.h"

namespace game {

/// Reads the game server's clock.
class ApiCommon : public Api<ModelApiCommon>, public IServerClock {
public:
    engine::Task<std::int64_t> GetTime() override {
        return Request<std::int64_t>({.path = "?", .selectToken = "utc_time"}); // whoever is logged in
    }
};

/// For `FactoryHelper::Setup`.
void AddBackendProducts();

} // namespace game
