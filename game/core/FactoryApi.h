#pragma once
#include "game/core/Factory.h"

#include <cstdint>

namespace game {

enum class ApiType : std::int32_t { Common, Renting, Airdrop, Tracking };
REFLECT_ENUM(ApiType, Common, Renting, Airdrop, Tracking)

/// A small client of the game server.
struct IApi {
    virtual ~IApi() = default;
};

using FactoryApi = Factory<ApiType, IApi>;

} // namespace game
