#include "game/sdk/QuorrentTech.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/device/Device.h"
#include "game/backend/core/Secrets.h"
#include "game/backend/core/ServiceFailure.h"
#include "game/core/DecimalText.h"
#include "game/core/time/ServiceTime.h"
#include "game/sdk/KovexReferral.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/KovexSdkSettings.h"

#include <fmt/ranges.h>

// What changes the chain is signed by the player's wallet: the action is registered with the platform, a link to it is
// handed to the wallet, and the game waits for the outcome.

namespace game {

using engine::CancelToken;
using engine::Json;
using engine::Task;

namespace {

constexpr double actionPollInterval = 1;         // seconds
constexpr std::int64_t actionPatience = 10 * 60; // seconds; the same asked for later is another action
constexpr std::string_view signedAction = "success", failedAction = "error"; // as the platform says
constexpr const char* quoteKey = "index";
constexpr std::string_view zeroAddress = "0x0000000000000000000000000000000000000000";

std::string SigningLink(const std::string& page, const std::string& type, const LinkQuery& parameters) {
    std::vector<std::string> fields;
    for (const auto& [key, value] : parameters) fields.push_back(key + "=" + engine::PercentEncode(value));
    return fmt::format("{}{}/?{}", page, type == "create-guild" ? "" : "/" + type, fmt::join(fields, "&"));
}

} // namespace

Task<> QuorrentTech::LinkAddress(CancelToken cancel) {
    if (!myUser) throw std::runtime_error("Session Expire");
    const LinkQuery parameters{{"userId", myUser->userId}};
    co_await ExecuteAction("link-address", parameters, Json(nullptr), cancel);
}

Task<> QuorrentTech::CreateGuild(std::string name, double seatPrice, Json metadata, float txGuildOwnerShare,
                                 ProfitPercentConfig profitPercentConfig, CancelToken cancel) {
    const LinkQuery parameters{{"name", name},
                               {"slotPrice", DecimalText(seatPrice)},
                               {"rewardShareForMembers", DecimalText(profitPercentConfig.RewardShareForMembers())},
                               {"txGuildOwnerShare", DecimalText(txGuildOwnerShare)},
                               {"guildOwnerShare", DecimalText(profitPercentConfig.GuildOwnerShare())}};
    co_await ExecuteAction("create-guild", parameters, metadata, cancel);
    co_await FetchMyGuild();
}

Task<> QuorrentTech::DisbandGuild(CancelToken cancel) {
    const LinkQuery parameters{{"guildAddress", RequireMyGuild().address}};
    co_await ExecuteAction("disband-guild", parameters, Json(nullptr), cancel);
    co_await FetchMyGuild();
}

Task<> QuorrentTech::ChangeGuildOwner(std::string newOwnerQuorrentId, CancelToken cancel) {
    const MyGuildData& guild = RequireMyGuild();
    const LinkQuery parameters{{"oldOwnerUserId", guild.owner ? guild.owner->userId : ""},
                               {"newOwnerId", newOwnerQuorrentId},
                               {"guildAddress", guild.address}};
    const Json metadata = Json::Object({{"guildAddress", guild.address}, {"newOwnerId", newOwnerQuorrentId}});
    co_await ExecuteAction("change-guild-owner", parameters, metadata, cancel);
    co_await FetchMyGuild();
}

Task<> QuorrentTech::BuyFractions(std::string guildAddress, std::int64_t amount, std::int64_t index,
                                  CancelToken cancel) {
    return TradeFractions("buy-share", std::move(guildAddress), amount, index, cancel);
}

Task<> QuorrentTech::SellFractions(std::string guildAddress, std::int64_t amount, std::int64_t index,
                                   CancelToken cancel) {
    return TradeFractions("sell-share", std::move(guildAddress), amount, index, cancel);
}

Task<> QuorrentTech::TradeFractions(std::string type, std::string guildAddress, std::int64_t amount, std::int64_t index,
                                    CancelToken cancel) {
    const LinkQuery parameters{
        {"guildAddress", guildAddress}, {"amount", std::to_string(amount)}, {quoteKey, std::to_string(index)}};
    return ExecuteAction(std::move(type), parameters, Json(nullptr), cancel);
}

Task<> QuorrentTech::BuySeat(std::string guildAddress, std::string seller, double price, CancelToken cancel) {
    engine::Log::Info("---Do action buy slot ");
    const LinkQuery parameters{{"guildAddress", guildAddress}};
    const Json metadata = Json::Object({{"guildAddress", guildAddress}, {"seller", seller}, {"price", price}});
    co_await ExecuteAction("buy-slot", parameters, metadata, cancel);
    co_await FetchMyGuild();
}

Task<> QuorrentTech::ExecuteAction(std::string type, LinkQuery parameters, Json metadata, CancelToken cancel) {
    engine::CancelSource running;
    const auto onCancel = cancel.OnCancel([running]() mutable { running.Cancel(); });
    const auto onLogout = actions.Token().OnCancel([running]() mutable { running.Cancel(); });
    try {
        co_await ExecuteOnce(type, parameters, metadata, running.Token());
    } catch (const std::runtime_error&) {
        if (!running.Token().IsCancelled()) throw; // a cancelled request fails with a text for the player
    }
    if (running.Token().IsCancelled()) throw engine::Cancelled();
}

Task<> QuorrentTech::ExecuteOnce(std::string type, LinkQuery parameters, Json metadata, CancelToken cancel) {
    // The same trade asked for again comes with a quote of its own.
    LinkQuery lasting = parameters;
    const std::string quote = std::exchange(lasting[quoteKey], "");
    const std::string subject = SigningLink("", type, lasting) + metadata.Dump();
    const std::int64_t now = ServiceTime::CurrentUnixTime();
    std::erase_if(openActions, [now](const auto& each) { return now - each.second.since > actionPatience; });
    std::string link = openActions[subject].link;
    if (!link.empty()) {
        const std::string status = co_await GetActionStatus(sdk::Utils::QueryOf(link)["actionId"], cancel);
        if (status == failedAction) link.clear();
        if (status == signedAction) {
            openActions.erase(subject);
            co_return;
        }
    }
    if (link.empty()) {
        link = co_await CreateDAppLink(type, parameters, metadata, cancel);
        openActions[subject] = {link, now};
    }
    try {
        co_await OpenDAppLink(link, cancel);
    } catch (const DappException&) {
        openActions.erase(subject);
        if (sdk::Utils::QueryOf(link)[quoteKey] == quote) throw;
        link.clear(); // the former trade's price was no longer valid
    }
    if (link.empty()) co_return co_await ExecuteOnce(type, parameters, metadata, cancel);
    openActions.erase(subject);
}

Task<std::string> QuorrentTech::CreateDAppLink(std::string type, LinkQuery parameters, Json metadata,
                                               CancelToken cancel) {
    if (!config) throw std::runtime_error("Session Expire");
    engine::Log::Info("Creat DApp Link: {}", type);
    const Json action = Json::Object({{"type", type}, {"metadata", metadata}});
    const std::string actionId = co_await _quorrentTechApi.Request<std::string>(
        {.path = "actions", .selectToken = "_id", .data = action, .cancel = cancel, .isNumbered = false});

    parameters["gameId"] = config->clientId;
    parameters["actionId"] = actionId;
    if (KovexSDK::KovexAppInstalled()) parameters["callBack"] = KovexSdkSettings::Instance().AppSchema() + "gsf";
    const auto& referrer = kovexReferral->OriginReferralUser();
    if (referrer && !referrer->address.empty() && referrer->address != zeroAddress) {
        parameters["referral"] = referrer->address;
    }
    if (IsLinkedAddress()) {
        parameters["address"] = myUser->address;
        Json signedParameters = Json::Object();
        for (const auto& [key, value] : parameters) signedParameters.Set(key, value);
        const Json body = Json::Object({{"params", signedParameters}});
        const std::string hash = co_await _quorrentTechApi.Request(
            {.path = "actions/generate-hash", .data = body, .cancel = cancel, .isNumbered = false});
        parameters["hash"] = hash;
    }

    const std::string link = SigningLink(config->linkDapp, type, parameters);
    engine::Log::Info("{}", MaskSecrets(link));
    co_return link;
}

Task<> QuorrentTech::OpenDAppLink(std::string dAppLink, CancelToken cancel) {
    if (!config) throw std::runtime_error("Session Expire");
    const KovexSdkSettings& settings = KovexSdkSettings::Instance();
    const std::string actionId = sdk::Utils::QueryOf(dAppLink)["actionId"];
    if (config->supportWebBrowser) {
        engine::device->OpenUrl(dAppLink);
        co_await WaitAction(actionId, cancel);
    } else if (KovexSDK::KovexAppInstalled()) {
        engine::device->OpenUrl(settings.KovexAppSchema + "gsf/" + dAppLink);
        LinkQuery answer = co_await sdk::Utils::WaitDeepLinkQueryCallback(settings.AppSchema() + "gsf", cancel);
        if (answer["status"] == "error") throw DappException(answer["message"]);
    } else {
        const bool isNotified = co_await NotifyWalletApp(dAppLink, cancel);
        if (cancel.IsCancelled()) throw engine::Cancelled();
        if (!isNotified)
            engine::device->OpenUrl(settings.KovexAppUniversalLink + "gsf/" + engine::PercentEncode(dAppLink));
        co_await WaitAction(actionId, cancel);
    }
    if (!IsLinkedAddress()) co_await FetchMyUser();
}

Task<bool> QuorrentTech::NotifyWalletApp(std::string dAppLink, CancelToken cancel) {
    const bool notifies =
        KovexSdkSettings::Instance().callKovexAppType == KovexSdkSettings::CallKovexAppType::SendNotification;
    if (!notifies || !IsLinkedAddress()) co_return false;
    try {
        const Json body = Json::Object({{"link", dAppLink}});
        co_await _quorrentTechApi.Request(
            {.path = "actions/send-notification", .data = body, .cancel = cancel, .isNumbered = false});
    } catch (const std::runtime_error&) {
        co_return false;
    }
    co_return true;
}

Task<> QuorrentTech::WaitAction(std::string actionId, CancelToken cancel) {
    while (true) {
        co_await engine::Delay(actionPollInterval, engine::TimeKind::Unscaled, cancel);
        std::string status;
        try {
            status = co_await GetActionStatus(actionId, cancel);
        } catch (const ServiceFailure& failure) {
            // The wallet may sign all the same. Who was told of a failure would pay a second time.
            if (!failure.IsOutage()) throw;
        }
        if (status == signedAction) co_return;
        if (status == failedAction) throw DappException(status);
    }
}

Task<std::string> QuorrentTech::GetActionStatus(std::string actionId, CancelToken cancel) const {
    return _quorrentTechApi.Request<std::string>(
        {.path = API::Path("actions/{0}", actionId), .selectToken = "status", .cancel = cancel});
}

} // namespace game
