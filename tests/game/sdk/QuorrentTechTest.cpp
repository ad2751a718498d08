#include "engine/device/Device.h"
#include "engine/draw/TextLayout.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/SDKGuildHelperException.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/GuildModels.h"
#include "game/core/DecimalText.h"
#include "game/sdk/GuildHistoryContent.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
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

TEST(QuorrentTech, ACancelledTradeThatWasSignedAfterAllIsPaidOnceThoughThePriceHasMoved) {
    SigningRig rig(true, "0xB");
    engine::CancelSource cancel;
    const auto cancelled = quorrentTech->BuyFractions("0xA", 2, 7, cancel.Token());
    rig.Run(2);
    cancel.Cancel();
    rig.Answer("/quorrent/v1/actions/a1", R"({"status":"success"})");
    rig.Wait(quorrentTech->BuyFractions("0xA", 2, 8));
    EXPECT_EQ(rig.Asked("/quorrent/v1/actions").size(), 1u);
    rig.Wait(quorrentTech->BuyFractions("0xA", 2, 9));
    EXPECT_EQ(rig.Asked("/quorrent/v1/actions").size(), 2u) << "this one is new";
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

TEST(QuorrentTech, AnOutageKeepsTheGuildButARefusalDoesNot) {
    PlatformRig rig;
    rig.Wait(SdkGuildHelper::LoginToQuorrentTech("ann-access"));
    const std::string path = "/quorrent/v1/guilds/guild-of-user";
    rig.Answer(path, "", 503);
    EXPECT_NE(rig.Wait(SdkGuildHelper::FetchMyGuildData()), nullptr);
    rig.server.Between([&] { rig.answers[path].drop = true; });
    EXPECT_NE(rig.Wait(SdkGuildHelper::FetchMyGuildData()), nullptr);
    rig.Answer(path, "", 404);
    EXPECT_EQ(rig.Wait(SdkGuildHelper::FetchMyGuildData()), nullptr);
    rig.Answer(path, R"({"_id":"8"})");
    rig.Wait(SdkGuildHelper::FetchMyGuildData());
    EXPECT_EQ(SdkGuildHelper::GetMyGuildId(), "8");
}

TEST(QuorrentTech, AChatWhoseLoginIsVoidOpensWithARenewedOne) {
    PlatformRig rig;
    std::vector<std::string> logins;
    rig.server.Between([&] {
        rig.onChat = [&](const engine::HttpRequest& request) {
            const std::string& login = *request.headers.Find("authorization");
            if (logins.empty() || logins.back() != login) logins.push_back(login);
            return engine::HttpServer::Answer{{.status = 401}};
        };
    });
    rig.Answer("/api/auth/refresh-token", engine::ToJson(*rig.TokensOf("ann-new")));
    rig.Wait(SdkGuildHelper::LoginToQuorrentTech("ann-access"));
    rig.Run(5);
    // When the new login is refused, too, it is not renewed again and again.
    rig.server.Between(
        [&] { EXPECT_EQ(logins, (std::vector<std::string>{"Bearer ann-access", "Bearer ann-new-access"})); });
    EXPECT_EQ(rig.Asked("/api/auth/refresh-token").size(), 1u);
}

TEST(SdkGuildHelper, AGuildIsAskedForOnceAMinuteEvenIfThatFails) {
    using namespace std::chrono_literals;
    PlatformRig rig;
    rig.Answer("/v1/guild", R"({"data":{"name":"Lanterns"}})");
    const auto first = SdkGuildHelper::GetGameServerGuildInfo("7");
    EXPECT_EQ(rig.Wait(SdkGuildHelper::GetGameServerGuildInfo("7"))->name, "Lanterns");
    rig.PassTime(10s);
    rig.Answer("/v1/guild", "{}", 400);
    EXPECT_EQ(rig.Wait(SdkGuildHelper::GetGameServerGuildInfo("7")), first.Result());
    EXPECT_EQ(rig.Count("/v1/guild"), 1);
    rig.PassTime(51s);
    for (int read = 0; read < 2; read++) EXPECT_EQ(rig.Wait(SdkGuildHelper::GetGameServerGuildInfo("7")), nullptr);
    EXPECT_EQ(rig.Count("/v1/guild"), 2);
    rig.Wait(SdkGuildHelper::GetGameServerGuildInfo("7", true));
    EXPECT_EQ(rig.Count("/v1/guild"), 3);
}

TEST(SdkGuildHelper, UsersAreSearchedFiftyAtATimeAndKeptForAMinute) {
    PlatformRig rig;
    const std::string path = "/v1/user/search";
    rig.Answer(path, R"({"data":[{"kovex_id":"B","name":"Bob"}]})");
    std::vector<std::string> ids;
    for (int i = 0; i < 120; i++) ids.push_back(fmt::format("#{}", i));
    rig.Wait(SdkGuildHelper::SearchUserDatas(ids));
    std::vector<std::ptrdiff_t> batches;
    for (const std::string& body : rig.Asked(path)) batches.push_back(std::ranges::count(body, '#'));
    EXPECT_EQ(batches, (std::vector<std::ptrdiff_t>{50, 50, 20}));

    rig.Answer(path, R"({"data":[{"kovex_id":"#A","name":"Al"}]})");
    const auto found = rig.Wait(SdkGuildHelper::SearchUserDatas({"#A", "", "#A", "B"}));
    ASSERT_EQ(found.size(), 2);
    EXPECT_EQ(found[0].name + found[1].name, "BobAl");
    EXPECT_EQ(std::ranges::count(rig.Asked(path).back(), '#'), 1);

    rig.Answer(path, R"({"data":[{"kovex_id":"B","name":"Robert"}]})");
    EXPECT_EQ(rig.Wait(SdkGuildHelper::SearchUserDatas({"B"}, true)).at(0).name, "Robert");
    rig.Answer(path, R"({"data":[{"kovex_id":"B","name":"Rob"}]})");
    EXPECT_EQ(rig.Wait(SdkGuildHelper::SearchUserDatas({"B"})).at(0).name, "Robert");
    rig.PassTime(std::chrono::seconds(61));
    EXPECT_EQ(rig.Wait(SdkGuildHelper::SearchUserDatas({"B"})).at(0).name, "Rob");
}

TEST(SdkGuildHelper, ThePlayersOwnNewNameIsThereAtOnce) {
    PlatformRig rig;
    rig.Answer("/v1/user/search", R"({"data":[{"id":7,"kovex_id":"ann","extra_data":{"nickname":"Ann"}}]})");
    EXPECT_EQ(SdkGuildHelper::GetUserName(rig.Wait(SdkGuildHelper::SearchUserDatas({"ann"})).at(0)), "Ann");
    rig.Answer("/v1/my/info", R"({"data":{"id":7,"energy":100,"extra_data":{"nickname":"Anna"}}})");
    rig.Wait(APIManager::Data().VmMyInfo->FetchMyInfo());
    EXPECT_EQ(SdkGuildHelper::GetUserName(rig.Wait(SdkGuildHelper::SearchUserDatas({"ann"})).at(0)), "Anna");
}

TEST(SdkGuildHelper, NothingThatWasReadServesTheNextAccount) {
    PlatformRig rig;
    rig.Answer("/quorrent/v1/socket", R"(["X","Y","X"])");
    rig.Answer("/quorrent/v1/guilds/share/user", R"([{"amount":2},{"amount":3}])");
    rig.Wait(SdkGuildHelper::LoginToQuorrentTech("ann-access"));
    rig.Wait(SdkGuildHelper::FetchOnlineMembers());
    rig.Wait(SdkGuildHelper::FetchBoughtGuildShares());
    EXPECT_EQ(SdkGuildHelper::onlineMembers(), (std::vector<std::string>{"X", "Y"}));
    EXPECT_EQ(SdkGuildHelper::GetTotalShares(), 5);

    const auto late = SdkGuildHelper::FetchBoughtGuildShares();
    rig.Wait(SdkGuildHelper::Logout());
    rig.Wait(late);
    EXPECT_TRUE(SdkGuildHelper::onlineMembers().empty());
    EXPECT_EQ(SdkGuildHelper::GetUniqueGuildShares(), 0);
}

TEST(SdkGuildHelper, AWalletsRefusalIsForThePlayer) {
    SigningRig rig(true, "");
    rig.Answer("/quorrent/v1/actions/a1", R"({"status":"error"})");
    EXPECT_THROW(rig.Wait(SdkGuildHelper::CreateGuild("A", 0.00001, {}, 30, 20)), SDKGuildHelperException);
    EXPECT_EQ(engine::device->OpenedUrls().at(0), "https://d/?name=A&slotPrice=0.00001&rewardShareForMembers=0.8"
                                                  "&txGuildOwnerShare=0.9&guildOwnerShare=0.375&gameId=g&actionId=a1");
    EXPECT_THROW(rig.Wait(SdkGuildHelper::DisbandGuild()), DappException);
}

TEST(SdkGuildHelper, NumbersHaveNoExponentAndNoNoise) {
    const std::pair<std::string, const char*> cases[] = {
        {DecimalText(0.29 * 100), "29"},
        {DecimalText(-1e-7), "-0.0000001"},
        {DecimalText(1.5e20), "150000000000000000000"},
        {SdkGuildHelper::FormatPercentInput(33.335f), "33.335 %"},
        {SdkGuildHelper::FormatSeatPrice(0.00012), "0.00012 ETH"},
        {SdkGuildHelper::FormatSeatPrice(0.0000000001), "0 ETH"},
        {SdkGuildHelper::FormatSeatPrice(0.9876543219), "0.987654322 ETH"},
    };
    for (const auto& [text, expected] : cases) EXPECT_EQ(text, expected);
}

TEST(GuildHistory, TellsWhatChangedAndNamesStyleNothing) {
    using Content = GuildHistoryContent;
    const UpdatedGuildData before{.name = "A", .rewardShareForMembers = 0.5, .guildOwnerShare = 0.8};
    const UpdatedGuildData after{.name = "A", .rewardShareForMembers = 0.2, .guildOwnerShare = 0.5};
    EXPECT_EQ(engine::WithoutMarkup(Content::GetEditGuildContent(Content::Edit::Between(before, after))),
              "Guild info has been edited, Fractions Owner Earning to 0.2, Seat Owners to 0.4.");
    EXPECT_EQ(Content::GetSellShareContent("Ann", 2, 0.5),
              "<color=#9AA84F>Ann</color> has sold <color=#0082FF>2</color> Guild Fractions with <color=#0082FF>0.5 "
              "ETH</color>.");
    EXPECT_EQ(engine::WithoutMarkup(Content::GetDonateContent("<b>Ann", 1, "Gem")),
              "<b>Ann has donated  1 Gem for Guild.");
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
