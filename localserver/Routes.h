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
std::span<const Route> ChallengeRoutes();
std::span<const Route> WorldBossRoutes();
std::span<const Route> ShopRoutes();
std::span<const Route> MailRoutes();
std::span<const Route> GuildRoutes();
std::span<const Route> GuildBossRoutes();
std::span<const Route> ArenaRoutes();
std::span<const Route> MakerRoutes();
std::span<const Route> SharePlatformRoutes();
std::span<const Route> TrackingRoutes();
std::span<const Route> AirdropRoutes();

/// All of them.
std::vector<std::span<const Route>> AllRoutes();

/// Whether there is a route for it.
bool Knows(const engine::HttpRequest& request);

/// Answers a request by the route that it belongs to. Refusals become answers too.
Answer Answering(World& world, const engine::HttpRequest& request);

} // namespace localserver
