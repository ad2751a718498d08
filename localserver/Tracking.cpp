#include "engine/security/Cipher.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "game/backend/models/TrackingModels.h"
#include "localserver/Routes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

/// Takes analytics events, checks that they came whole, and forgets them.
Answer TakeEvents(Call& call) {
    auto batch = call.GetAll<TrackingMobileDto>();
    std::ranges::stable_sort(batch.events, std::greater(), &MobileEventDto::timestamp);
    std::string hashes;
    for (const MobileEventDto& event : batch.events) hashes += (hashes.empty() ? "" : "|") + event.hash;

    ConfigAPITracking settings = call.world.TrackingSettings();
    std::string checksum = EncryptAesCbc(ToHex(Md5(hashes)), settings.Key(), settings.Iv());
    if (!SameSecret(ToBase64(checksum), batch.checksum)) throw Refusal("The checksum is wrong");
    return Status();
}

// What a player has done for the first time

struct Marks {
    std::int32_t user_id = 0;
    std::map<std::string, std::int32_t> done;
    REFLECT(Marks, user_id, done)

    static constexpr std::string_view table = "marks";
    std::int32_t Key() const { return user_id; }
};

Answer GetMarks(Call& call) {
    return Data(Json::Object({{"ua_log", Json::From(call.Own<Marks>().done)}}));
}

Answer SetMark(Call& call) {
    constexpr std::size_t mostMarks = 200;
    constexpr std::size_t longestKey = 100;
    auto key = call.Get<std::string>("key");
    auto& marks = call.Own<Marks>().done;
    if (key.size() > longestKey || marks.size() >= mostMarks) throw Refusal("There is no such mark");
    return Status(marks.emplace(key, 1).second);
}

/// Takes the milestones that are meant for an outside service, checks who signed them, and forgets them.
Answer TakeMilestones(Call& call) {
    const ConfigAPIEarnAlliance& settings = call.world.MilestoneSettings();
    auto header = [&](std::string_view name) {
        const std::string* value = call.request.headers.Find(name);
        return value ? *value : "";
    };
    std::string message = settings.clientId + header("x-timestamp") + call.request.body;
    if (!SameSecret(ToHex(HmacSha256(settings.secretId, message)), header("x-signature"))) {
        throw Refusal("The signature is wrong", 401);
    }
    return Whole(Json::Object({{"statusCode", 200}}));
}

constexpr Route trackingRoutes[]{
    {"POST", "tracking/logs", TakeEvents, Caller::Anyone},
    {"GET", "v1/my/ua-log", GetMarks},
    {"POST", "v1/my/ua-log", SetMark},
    {"POST", "v2/custom-events", TakeMilestones, Caller::Anyone},
};

} // namespace

Family TrackingFamily() {
    return {.routes = trackingRoutes};
}

} // namespace localserver
