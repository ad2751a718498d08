#include "game/account/services/EarnAllianceService.h"

#include "engine/data/DateTime.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "game/account/tracking/AttributionInstance.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/BackendRequestException.h"
#include "game/core/Logger.h"
#include "game/core/extensions/ExtensionGameUtils.h"
#include "game/core/time/ExtensionTime.h"

#include <algorithm>
#include <cstdlib>

using namespace engine;

namespace game {
namespace {

constexpr std::string_view milestones[]{"first_5m_gameplay", "first_10m_gameplay", "first_15m_gameplay"};

const ConfigAPIEarnAlliance& Config() {
    return APIManager::Config().earnAlliance;
}

/// "2026-06-15T17:00:00.0000000+07:00": the device's time with its offset to UTC.
std::string LocalTimeText() {
    const Clock& clock = App::Current().GetClock();
    DateTime now = clock.UtcNow();
    std::chrono::seconds offset = clock.LocalOffset(now);
    CivilTime local = ToCivil(now + offset);
    auto minutes = std::abs(offset.count()) / 60;
    return fmt::format("{:04}-{:02}-{:02}T{:02}:{:02}:{:02}.{:06}0{}{:02}:{:02}", local.year, local.month, local.day,
                       local.hour, local.minute, local.second, local.microsecond, offset.count() < 0 ? '-' : '+',
                       minutes / 60, minutes % 60);
}

} // namespace

std::string EarnAllianceService::BaseUrl() const {
    return Config().baseUrl;
}

/// The selected part of the answer; a fresh T when the request failed.
template <class T>
Task<T> EarnAllianceService::Post(Json body, std::string selectToken) const {
    std::int64_t timestamp = ExtensionTime::GetUtcNowTimestamp();
    HttpHeaders headers{{"x-client-id", Config().clientId},
                        {"x-timestamp", std::to_string(timestamp)},
                        {"x-signature", GenerateSignature(body.Dump(), timestamp)}};
    try {
        co_return co_await Request<T>(
            {.path = "custom-events", .selectToken = selectToken, .data = body, .headers = headers});
    } catch (const Cancelled&) {
        throw;
    } catch (const BackendRequestException&) {
        // Has been logged.
    } catch (const std::exception& error) {
        Logger::LogException(error);
    }
    co_return T();
}

Task<> EarnAllianceService::Init(std::string email) {
    co_await CreateOrUpdateUserInfo(email);
    *isInitialized = true;
    if (std::exchange(isListening, true)) co_return;
    AttributionInstance::Instance().OnAttributionEventTracked.Add(this,
                                                                  &EarnAllianceService::OnAttributionEventTracked);
}

Task<Json> EarnAllianceService::CreateOrUpdateUserInfo(std::string email) const {
    Json player = Json::Object({{"userId", ExtensionGameUtils::AnalyticsID()}, {"email", email}});
    return Post<Json>(Json::Object({{"gameId", Config().gameId}, {"identifiers", Json::Array({player})}}), "");
}

Task<std::int32_t> EarnAllianceService::PostEvent(std::string eventName) const {
    if (!*isInitialized) co_return 404;
    Json event =
        Json::Object({{"userId", ExtensionGameUtils::AnalyticsID()}, {"event", eventName}, {"time", LocalTimeText()}});
    co_return co_await Post<std::int32_t>(Json::Object({{"gameId", Config().gameId}, {"events", Json::Array({event})}}),
                                          "statusCode");
}

Task<> EarnAllianceService::OnAttributionEventTracked(std::string eventName) const {
    if (std::ranges::count(milestones, eventName)) co_await PostEvent(eventName);
}

std::string EarnAllianceService::GenerateSignature(std::string_view body, std::int64_t timestamp) {
    std::string message = fmt::format("{}{}{}", Config().clientId, timestamp, body);
    return ToHex(HmacSha256(Config().secretId, message));
}

} // namespace game
