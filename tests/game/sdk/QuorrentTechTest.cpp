#include "engine/device/Device.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/GuildModels.h"
#include "game/sdk/SdkGuildHelper.h"
#include "tests/game/sdk/SdkRig.h"

using namespace game;

namespace {

/// The platform with a guild of Ann's.
struct PlatformRig : SdkRig {
    PlatformRig() {
        AddBackendClasses(*engine::classes);
        Answer("/quorrent/v1/game-config", R"({"clientId":"g","fee":0.1})");
        Answer("/quorrent/v1/users", R"({"userId":"ann","address":""})");
        Answer("/quorrent/v1/guilds/guild-of-user",
               R"({"_id":"7","address":"0xA","owner":{"userId":"ann"},"users":[{},{}],"userCount":5,)"
               R"("createdAt":"2025-01-02T03:04:05Z","metadata":{"rank":3}})");
        SignIn("ann");
    }
};

TEST(QuorrentTech, TheTokenGoesAlongUntilTheLogout) {
    PlatformRig rig;
    rig.Wait(SdkGuildHelper::LoginToQuorrentTech("ann-access"));
    EXPECT_EQ(*rig.requests.back().headers.Find("Authorization"), "Bearer ann-access");
    EXPECT_TRUE(quorrentTech->IsLoggedIn());
    EXPECT_FALSE(quorrentTech->IsLinkedAddress());
    EXPECT_EQ(quorrentTech->MyGuild()->UserCount(), 2);
    EXPECT_EQ(quorrentTech->MySeatOnSale(), nullptr); // refused, which is no failure
    EXPECT_EQ(SdkGuildHelper::GetMyGuildId(), "7");
    EXPECT_TRUE(SdkGuildHelper::IsMasterOfGuild("7"));
    EXPECT_FALSE(SdkGuildHelper::IsMasterOfGuild("8"));
    EXPECT_EQ(SdkGuildHelper::GetUserRole("ann"), SdkGuildHelper::GuildRole::Leader);
    EXPECT_EQ(SdkGuildHelper::GetMyRoleInGuild(), SdkGuildHelper::GuildRole::Member); // no game profile yet

    rig.Wait(SdkGuildHelper::Logout());
    EXPECT_FALSE(SdkGuildHelper::HasGuild());
    EXPECT_THROW(rig.Wait(quorrentTech->GetLeaderboards()), std::runtime_error);
    EXPECT_EQ(rig.requests.back().headers.Find("Authorization"), nullptr);
    EXPECT_EQ(*rig.requests.back().headers.Find("x-client-id"), KovexSdkSettings::Instance().ClientID());
}

/// Ann is logged in, and every action gets the id "a1".
struct SigningRig : PlatformRig {
    SigningRig(bool signsInBrowser, const std::string& address) {
        Answer("/quorrent/v1/game-config",
               fmt::format(R"({{"clientId":"g","linkDapp":"https://d","supportWebBrowser":{}}})", signsInBrowser));
        Answer("/quorrent/v1/users", R"({"userId":"ann","address":")" + address + R"("})");
        Answer("/quorrent/v1/actions", R"({"_id":"a1"})");
        Answer("/quorrent/v1/actions/a1", R"({"status":"pending"})");
        Answer("/quorrent/v1/actions/generate-hash", "f00d");
        Wait(SdkGuildHelper::LoginToQuorrentTech("ann-access"));
    }
};

TEST(QuorrentTech, AWalletIsLinkedInTheBrowser) {
    SigningRig rig(true, "");
    rig.Answer("/quorrent/v1/actions/a1", R"({"status":"success"})");
    rig.Answer("/quorrent/v1/users", R"({"userId":"ann","address":"0xB"})");
    rig.Wait(SdkGuildHelper::LinkAddress());
    EXPECT_EQ(engine::device->OpenedUrls(),
              std::vector<std::string>{"https://d/link-address/?userId=ann&gameId=g&actionId=a1"});
    EXPECT_TRUE(quorrentTech->IsLinkedAddress());
}

TEST(QuorrentTech, ASignedLinkGoesToTheWalletAppAndMayBeRefused) {
    SigningRig rig(false, "0xB");
    rig.Answer("/quorrent/v1/actions/a1", R"({"status":"error"})");
    rig.Answer("/quorrent/v1/actions/send-notification", "{}");
    EXPECT_THROW(rig.Wait(quorrentTech->CreateGuild("a b", 0.5, {}, 0.9f, {0.25, 0.5})), DappException);
    EXPECT_EQ(rig.Asked("/quorrent/v1/actions/send-notification").at(0),
              R"({"link":"https://d/?name=a%20b&slotPrice=0.5&rewardShareForMembers=0.5&txGuildOwnerShare=0.9)"
              R"(&guildOwnerShare=0.5&gameId=g&actionId=a1&address=0xB&hash=f00d"})");
    EXPECT_TRUE(engine::device->OpenedUrls().empty());
    for (const std::string& line : rig.warnings) EXPECT_EQ(line.find("f00d"), line.npos) << line;

    rig.Answer("/quorrent/v1/actions/send-notification", "{}", 500);
    EXPECT_THROW(rig.Wait(quorrentTech->DisbandGuild()), DappException);
    EXPECT_EQ(engine::device->OpenedUrls().size(), 1);
}

TEST(QuorrentTech, AnActionEndsAsCancelledAlsoAtALogout) {
    SigningRig rig(true, "");
    engine::CancelSource cancel;
    auto cancelled = SdkGuildHelper::LinkAddress(cancel.Token());
    auto abandoned = SdkGuildHelper::LinkAddress();
    cancel.Cancel();
    EXPECT_THROW(rig.Wait(cancelled), engine::Cancelled);
    rig.Wait(SdkGuildHelper::Logout());
    EXPECT_THROW(rig.Wait(abandoned), engine::Cancelled);
}

TEST(QuorrentTech, NothingOfALoginComesAfterTheLogout) {
    PlatformRig rig;
    rig.Wait(quorrentTech->InitAsync());
    auto loggingIn = SdkGuildHelper::LoginToQuorrentTech("ann-access");
    rig.Wait(SdkGuildHelper::Logout());
    EXPECT_THROW(rig.Wait(loggingIn), engine::Cancelled);
    EXPECT_FALSE(SdkGuildHelper::HasGuild());
    EXPECT_EQ(quorrentTech->MyUser(), nullptr);
}

TEST(QuorrentTech, WithoutATokenTheSessionHasExpired) {
    PlatformRig rig;
    EXPECT_FALSE(SdkGuildHelper::HasQuorrentV2());
    try {
        rig.Wait(SdkGuildHelper::LoginToQuorrentTech(""));
        FAIL();
    } catch (const std::runtime_error& failure) {
        EXPECT_STREQ(failure.what(), "Session Expire");
    }
    EXPECT_TRUE(SdkGuildHelper::HasQuorrentV2());
}

TEST(QuorrentTech, SendsOnlyWhatChangesInAGuild) {
    PlatformRig rig;
    EXPECT_THROW(rig.Wait(quorrentTech->UpdateGuild({.description = "d"})), std::runtime_error); // of no guild
    rig.Wait(SdkGuildHelper::LoginToQuorrentTech("ann-access"));
    rig.Answer("/quorrent/v1/guilds/7", "");
    rig.Wait(quorrentTech->UpdateGuild({.description = "d"}));
    rig.Wait(quorrentTech->UpdateGuild({.seatPrice = 0.5, .profitPercentConfig = ProfitPercentConfig(0.2, 0.3)}));
    EXPECT_EQ(rig.Asked("/quorrent/v1/guilds/7"),
              (std::vector<std::string>{
                  R"({"description":"d"})",
                  R"({"slotPrice":0.5,"rewardShareForMembers":0.7,"guildOwnerShare":0.28571428571428575})"}));

    EXPECT_THROW(rig.Wait(quorrentTech->GetGuildScores("b", "a b&c", 1, 10, SortType::desc)), std::runtime_error);
    EXPECT_EQ(rig.requests.back().url,
              "/quorrent/v1/guild-score?leaderBoardId=b&name=a%20b%26c&page=1&limit=10&sort=desc");
}

TEST(QuorrentTech, SplitsEarningsInWholePercents) {
    GuildData guild;
    guild.rewardShareForMembers = 0.7f;
    guild.guildOwnerShare = 0.2857143f;
    const std::tuple<ProfitPercentConfig, double, double> cases[] = {
        {guild.ProfitPercentConfig(), 0.2, 0.3},
        {{0.7, 0.5}, 0.58, 0.42},
        {{0.125, 0.375}, 0.12, 0.38},
    };
    for (auto& [split, owner, fractions] : cases) {
        EXPECT_DOUBLE_EQ(split.GuildOwnerPercent, owner);
        EXPECT_DOUBLE_EQ(split.FractionsOwnerPercent, fractions);
        EXPECT_NEAR(split.SeatsOwnerPercent(), 1 - owner - fractions, 1e-15);
    }
}

TEST(SdkGuildHelper, EverybodyHasANameAndAPicture) {
    GuildMemberModelData member{.user_id = 42};
    EXPECT_EQ(SdkGuildHelper::GetUserName(member), "User 42");
    EXPECT_EQ(SdkGuildHelper::GetUserAvatarUrl(member), "Icon_Hero_icn_fire_fox");
    member.user.extraData = {.nickname = "Ann", .avatar_code = "101002"};
    EXPECT_EQ(SdkGuildHelper::GetUserName(member), "Ann");
    EXPECT_EQ(SdkGuildHelper::GetUserAvatarUrl(member), "101002");
    EXPECT_EQ(SdkGuildHelper::GetUserAvatarUrl("101002"), "Icon_Hero_icn_jack");
    EXPECT_EQ(SdkGuildHelper::GetUserAvatarUrl(DataMyInfo{.extra_data = std::nullopt}), "Icon_Hero_icn_fire_fox");
}

} // namespace
