#include "localserver/Routes.h"

#include "engine/security/Hash.h"
#include "localserver/Login.h"
#include "localserver/Profile.h"

using namespace engine;

namespace localserver {
namespace {

constexpr std::span<const Route> (*families[])() = {
    &LoginRoutes, &ProfileRoutes,       &HeroRoutes,     &EquipmentRoutes, &RunRoutes,
    &DailyRoutes, &QuestRoutes,         &EventRoutes,    &ChallengeRoutes, &WorldBossRoutes,
    &ShopRoutes,  &MailRoutes,          &GuildRoutes,    &GuildBossRoutes, &ArenaRoutes,
    &MakerRoutes, &SharePlatformRoutes, &TrackingRoutes, &AirdropRoutes,
};

std::string_view CutPiece(std::string_view& path) {
    std::size_t end = std::min(path.find('/'), path.size());
    std::string_view piece = path.substr(0, end);
    path.remove_prefix(std::min(end + 1, path.size()));
    return piece;
}

/// The pieces that stand for "{}"; none when the path is another one.
std::optional<std::vector<std::string>> Match(std::string_view pattern, std::string_view path) {
    std::vector<std::string> places;
    while (!pattern.empty() && !path.empty()) {
        std::string_view wanted = CutPiece(pattern);
        std::string_view piece = CutPiece(path);
        if (wanted == "{}") {
            places.push_back(PercentDecode(piece));
        } else if (wanted != piece) {
            return std::nullopt;
        }
    }
    if (!pattern.empty() || !path.empty()) return std::nullopt;
    return places;
}

/// None when the request leads nowhere.
const Route* FindRoute(const HttpRequest& request, std::vector<std::string>& places) {
    for (auto family : families) {
        for (const Route& route : family()) {
            if (route.verb != request.method) continue;
            auto found = Match(route.path, request.Path().substr(1));
            if (!found) continue;
            places = *std::move(found);
            return &route;
        }
    }
    return nullptr;
}

Json ReadBody(const HttpRequest& request) {
    const std::string* type = request.headers.Find("Content-Type");
    if (request.body.empty() || !type || !type->starts_with("application/json")) return {};
    try {
        return Json::Parse(request.body);
    } catch (const JsonError&) {
        throw Refusal("The request is no JSON");
    }
}

void CheckServerKey(World& world, const HttpRequest& request) {
    const std::string* key = request.headers.Find("ZUMBO-GAME-API-KEY");
    const std::string& wanted = world.GetOffers().events.arena.serverKey;
    if (!key || wanted.empty() || !SameSecret(*key, wanted)) throw Refusal("This is for match servers", 401);
}

} // namespace

std::vector<std::span<const Route>> AllRoutes() {
    std::vector<std::span<const Route>> routes;
    for (auto family : families) routes.push_back(family());
    return routes;
}

bool Knows(const HttpRequest& request) {
    std::vector<std::string> places;
    return FindRoute(request, places) != nullptr;
}

Answer Answering(World& world, const HttpRequest& request) {
    try {
        Call call{.world = world, .request = request};
        const Route* route = FindRoute(request, call.places);
        if (!route) throw Refusal(fmt::format("{} {} leads nowhere", request.method, request.Path()), 404);
        call.body = ReadBody(request);
        if (route->caller == Caller::Player) {
            call.player = &Authorize(world, request);
            RefreshEnergy(world, *call.player);
        } else if (route->caller == Caller::MatchServer) {
            CheckServerKey(world, request);
        }
        return route->answer(call);
    } catch (const Refusal& refusal) {
        return Refused(refusal.status, refusal.what());
    }
}

} // namespace localserver
