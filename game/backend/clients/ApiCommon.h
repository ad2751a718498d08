#pragma once
#include "game/backend/clients/Api.h"
#include "game/backend/models/ErrorModels.h"
#include "game/core/time/IServerClock.h"

namespace game {

/// Reads the game server's clock.
class ApiCommon : public Api<ModelApiCommon>, public IServerClock {
public:
    engine::Task<std::int64_t> GetTime() override { return Get<std::int64_t>("", "utc_time"); }
};

/// For `FactoryHelper::Setup`.
void AddBackendProducts();

} // namespace game
