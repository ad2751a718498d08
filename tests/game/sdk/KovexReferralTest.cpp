#include "game/sdk/KovexReferral.h"
#include "engine/device/DeepLinks.h"
#include "engine/device/Device.h"
#include "game/sdk/KovexMarketplace.h"
#include "tests/game/sdk/SdkRig.h"

using namespace game;

namespace {

TEST(KovexReferral, OnlyWhoWasBroughtByNobodyGetsTheFixedReferrer) {
    struct Case {
        std::string origin;
        int status;
        std::vector<std::string> submitted;
    };
    const Case cases[] = {
        {R"({"origin":null})", 200, {R"({"referralCode":"test"})"}},
        {R"({"origin":{"kovexId":"bob"}})", 200, {}},
        {R"({"origin":null})", 503, {}},
    };
    for (const Case& each : cases) {
        SdkRig rig;
        kovexReferral->Init();
        kovexReferral->Init();
        rig.Answer("/referral/v1/referral/origin", each.origin, each.status);
        rig.Answer("/referral/v1/referral", "{}");
        rig.SignIn("ann");
        rig.Run();
        EXPECT_EQ(rig.Asked("/referral/v1/referral"), each.submitted) << each.origin << each.status;
        EXPECT_EQ(*rig.requests.back().headers.Find("Authorization"), "Bearer ann-access");
    }
}

TEST(KovexMarketplace, TellsWhatThePlayerBought) {
    SdkRig rig;
    rig.SignIn("ann");
    auto buying = KovexMarketplace::Buy({.collection_slug = "nimbara", .chain_id = 5, .nft_address = "0xA"});
    EXPECT_TRUE(engine::device->OpenedUrls().back().ends_with(
        "marketplace?app=nimbara&callback=buy_pack&collection_slug=nimbara&chain_id=5&nft=0xA&kovex_id=ann"));
    engine::deepLinks->Activate("nimbara://buy_pack?tokenUri=U&listingId=L");
    auto bought = rig.Wait(buying);
    EXPECT_EQ(bought->listingId + bought->tokenUri, "LU");
}

} // namespace
