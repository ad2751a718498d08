#include "game/sdk/KovexMarketplace.h"

#include "engine/device/Device.h"
#include "game/sdk/KovexID.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/KovexSdkSettings.h"
#include "game/sdk/Utils.h"

namespace game {

static std::string LinkTo(const KovexMarketplace::Wanted& wanted) {
    const KovexSdkSettings& settings = KovexSdkSettings::Instance();
    std::string app = settings.AppSchema();
    std::string link = KovexSDK::KovexAppInstalled() ? settings.KovexAppSchema : settings.KovexAppUniversalLink;
    link += fmt::format("marketplace?app={}&callback=buy_pack&collection_slug={}&chain_id={}",
                        app.substr(0, app.find(':')), wanted.collection_slug, wanted.chain_id);
    if (!wanted.nft_address.empty()) {
        link += "&nft=" + wanted.nft_address;
        if (wanted.token_id >= 0) link += fmt::format("&token_id={}", wanted.token_id);
    }
    if (auto profile = kovexID->UserProfile()) link += "&kovex_id=" + profile->userId;
    return link;
}

engine::Task<std::optional<KovexMarketplace::BuyResult>> KovexMarketplace::Buy(Wanted wanted,
                                                                               engine::CancelToken cancel) {
    engine::device->OpenUrl(LinkTo(wanted));
    LinkQuery answer =
        co_await sdk::Utils::WaitDeepLinkQueryCallback(KovexSdkSettings::Instance().AppSchema() + "buy_pack", cancel);
    if (!answer.contains("listingId") || !answer.contains("tokenUri")) co_return std::nullopt;
    co_return BuyResult{.listingId = answer["listingId"], .tokenUri = answer["tokenUri"]};
}

} // namespace game
