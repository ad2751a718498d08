#include "game/sdk/KovexReferral.h"

#include "engine/core/Log.h"
#include "game/sdk/KovexID.h"
#include "game/sdk/KovexSdkSettings.h"
#include "game/sdk/RestAPI.h"

#include <stdexcept>

namespace game {

using engine::Task;

namespace {

constexpr const char* referrerOfTheRest = "test"; // the code for players whom nobody brought

RestAPI::Connection Service() {
    RestAPI::Connection service{.baseUrl = KovexSdkSettings::Instance().EndPoints().referralEndPoint};
    if (kovexID->UserProfile()) service.headers.Add("Authorization", "Bearer " + kovexID->Token()->access_token);
    return service;
}

} // namespace

std::string ReferralCodeDTO::url() const {
    return KovexSdkSettings::Instance().referralLink() + "?code=" + referralCode;
}

void KovexReferral::Init() {
    kovexID->OnAuthStateChanged.Remove(this, &KovexReferral::FollowAccount);
    kovexID->OnAuthStateChanged.Add(this, &KovexReferral::FollowAccount);
}

Task<> KovexReferral::FollowAccount() {
    origin.reset();
    if (!kovexID->UserProfile()) co_return;
    bool isKnown = co_await FetchOriginReferralUser();
    if (isKnown && !origin && KovexSdkSettings::Instance().autoReferal) co_await TypeReferralCode(referrerOfTheRest);
}

Task<ReferralCodeDTO> KovexReferral::TypeReferralCode(std::string referralCode) const {
    return Service().Request<ReferralCodeDTO>(
        {.path = "v1/referral", .data = engine::Json::Object({{"referralCode", referralCode}})});
}

Task<ReferralCodeDTO> KovexReferral::GetReferralCode() const {
    return TypeReferralCode("");
}

Task<bool> KovexReferral::FetchOriginReferralUser() {
    auto asker = kovexID->UserProfile();
    std::optional<ReferralUser> found;
    bool isKnown = true;
    try {
        found = co_await Service().Request<std::optional<ReferralUser>>(
            {.path = "v1/referral/origin", .selectToken = "origin"});
    } catch (const std::runtime_error& failure) {
        engine::Log::Warning("The player's referrer can't be read: {}", failure.what());
        isKnown = false;
    }
    if (kovexID->UserProfile() != asker) co_return false; // it is another player's
    origin = std::move(found);
    co_return isKnown;
}

Task<std::vector<ReferralUser>> KovexReferral::GetReferredUsers(std::int32_t page) const {
    return Service().Request<std::vector<ReferralUser>>(
        {.path = API::Path("v1/referral/children/{0}", page), .selectToken = "children"});
}

} // namespace game
