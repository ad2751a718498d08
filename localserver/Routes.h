#pragma once
#include "localserver/Call.h"

#include <span>

namespace localserver {

// Each family of requests has a source file with its table of routes.
std::span<const Route> LoginRoutes();
std::span<const Route> ProfileRoutes();
std::span<const Route> HeroRoutes();
std::span<const Route> EquipmentRoutes();
std::span<const Route> RunRoutes();
std::span<const Route> DailyRoutes();
std::span<const Route> QuestRoutes();
std::span<const Route> EventRoutes();

/// Answers a request by the route that it belongs to. Refusals become answers too.
Answer Answering(World& world, const engine::HttpRequest& request);

} // namespace localserver
