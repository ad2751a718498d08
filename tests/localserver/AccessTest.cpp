/*
 * Checks whom the local server lets in and what it refuses, by sending requests to a WorldRig and
 * reading the status, the body or the stored data. The tests go from the account pages and their
 * passwords to tokens, keys, malformed values, repeated requests and guild rights, and end with
 * the game's own saved logins and the shop's offers. PagesRig adds the browser form and catches
 * the code that the server tells its owner. The rig sends the token of the latest login and
 * PassTime moves its clock, so the order of the calls decides what a check means.
 */
#include "engine/services/StoreReceipt.h"
#include "game/backend/core/LoginSavedData.h"
#include "game/core/extensions/ExtensionGameUtils.h"
#include "game/core/storage/ServerScope.h"
#include "localserver/Guilds.h"
#include "localserver/Mailbox.h"
#include "tests/TestFolder.h"
#include "tests/localserver/WorldRig.h"

using namespace localserver;
using namespace std::chrono_literals;
using engine::HttpRequest;
using engine::Json;

namespace {

/// The account pages, with Ann's account on them.
struct PagesRig : WorldRig {
    // The callback keeps the last word of what the server tells its owner; a text without a space
    // is kept whole, since npos + 1 is 0. It writes to ownersCode, which is constructed after the
    // base, so the server may call it only once the rig is complete.
    explicit PagesRig(std::string address = "127.0.0.1")
        : WorldRig({.address = std::move(address), .isQuick = true, .tellOwner = [this](const std::string& text) {
                        ownersCode = text.substr(text.rfind(' ') + 1);
                    }}) {
        // In a form %40 stands for @, a plus for a space and %2B for a plus, so the password is
        // "ripe lychee+". The capitals in the address show later that case does not matter when
        // signing in.
        FillIn("type=REGISTER&email=Ann%40Orchard.vn&password=ripe+lychee%2B");
    }

    /// The sign-in code; empty when the form comes back.
    std::string FillIn(const std::string& fields) {
        page = Send({.method = "POST", .url = "/sign-in", .body = fields + "&redirect_uri=nimbara%3A%2F%2Fx"});
        // Success is a redirect whose address carries the code in its query. The address is put
        // into a request just to have that query parsed.
        const std::string* link = page.headers.Find("Location");
        return link ? HttpRequest{.url = *link}.Query("code") : "";
    }
    /// The token; empty when it is refused.
    std::string SignIn(const std::string& password) {
        Answer answer = Post("api/auth/login", {{"email", "ann@orchard.vn"}, {"password", password}});
        return Json::Parse(answer.body)["access_token"].Text();
    }

    Answer page;
    std::string ownersCode;
};

TEST(Access, AnAccountFromTheBrowserSignsInWithItsPasswordAlone) {
    PagesRig rig;
    EXPECT_NE(rig.SignIn("ripe lychee+"), "");
    // JSON does not turn a plus into a space, so this is a different password from the one
    // registered.
    EXPECT_EQ(rig.SignIn("ripe+lychee+"), "");
    // The address is taken, so neither a social sign-in nor a second registration may get hold of
    // the account, even when its capitals differ.
    EXPECT_EQ(rig.FillIn("type=GOOGLE&email=ann%40orchard.vn"), "");
    EXPECT_EQ(rig.FillIn("type=REGISTER&email=ANN%40orchard.vn&password=stolen!"), "");

    std::string code = rig.FillIn("type=LOGIN&email=ann%40orchard.vn&password=ripe+lychee%2B");
    // The code works once: the first exchange gives 200 and the second 400.
    for (int status : {200, 400}) EXPECT_EQ(rig.Post("api/auth/token", {{"code", code}, {"state", ""}}).status, status);

    // Twenty wrong guesses shut out even the right password, but only for the address they came
    // from, and after 10 seconds it works again.
    for (int guess = 0; guess < 20; guess++) rig.SignIn("guessed");
    EXPECT_EQ(rig.SignIn("ripe lychee+"), "") << "too many attempts";
    HttpRequest elsewhere =
        rig.Request("POST", "api/auth/login", {{"email", "ann@orchard.vn"}, {"password", "ripe lychee+"}});
    elsewhere.peer = "192.168.1.7";
    EXPECT_EQ(rig.Send(elsewhere).status, 200) << "others sign in all the same";
    rig.PassTime(10s);
    EXPECT_NE(rig.SignIn("ripe lychee+"), "");
}

TEST(Access, ANewPasswordNeedsTheOwnersCodeAndEndsOlderTokens) {
    PagesRig rig;
    std::string makerToken = rig.SignIn("ripe lychee+");
    // The token of the account pages is traded for one of the game's. Both are kept, because the
    // reset has to end both.
    rig.token =
        rig.DataOf(rig.Post("v1/register/register-by-kovex-id", {{"token", makerToken}}))["access_token"].Text();
    const std::string reset = "type=FORGOT&email=ann%40orchard.vn&password=mangoes&code=";
    // Asking without a code makes the server tell one to its owner. The page stays the form for an
    // empty code as for a wrong one.
    for (const char* guess : {"", "", "000000000000"}) EXPECT_EQ(rig.FillIn(reset + guess), "");
    // The code may reach the owner through tellOwner alone, not through the page or the log.
    EXPECT_EQ((rig.page.body + rig.log).find(rig.ownersCode), std::string::npos);
    rig.PassTime(16min);
    EXPECT_EQ(rig.FillIn(reset + rig.ownersCode), "") << "too late";
    // A refused reset leaves the older tokens working.
    EXPECT_EQ(rig.Get("v1/my/info").status, 200);

    // The code told earlier has just been refused as too late, so the late attempt itself must
    // have brought a new one. It is copied because further attempts can replace ownersCode.
    std::string code = rig.ownersCode;
    EXPECT_NE(rig.FillIn(reset + code), "");
    EXPECT_EQ(rig.FillIn(reset + code), "") << "used up";
    EXPECT_EQ(rig.SignIn("ripe lychee+"), "");
    EXPECT_NE(rig.SignIn("mangoes"), "");
    EXPECT_EQ(rig.Post("v1/login/login-by-kovex-id", {{"token", makerToken}}).status, 401);
    EXPECT_EQ(rig.Get("v1/my/info").status, 401);
}

TEST(Access, OnASharedServerASocialAccountNeedsTheOwnersCodeToo) {
    PagesRig rig("0.0.0.0");
    const std::string form = "type=GOOGLE&email=bao%40orchard.vn&code=";
    EXPECT_NE(rig.FillIn(form), "") << "a new account";
    // The same form that made the account no longer suffices once the account exists; the code
    // told to the owner is needed as well.
    EXPECT_EQ(rig.FillIn(form), "");
    EXPECT_NE(rig.FillIn(form + rig.ownersCode), "");
}

TEST(Access, PagesOfOtherSitesAreRefused) {
    WorldRig rig;
    // In the last case Host and Origin agree and the page is refused all the same, so comparing
    // the two with each other is not enough.
    const std::pair<engine::HttpHeaders, int> cases[]{
        {{{"Host", "localhost:8137"}, {"Origin", "http://localhost:8137"}}, 200},
        {{{"Host", "127.0.0.1:8137"}, {"Origin", "http://evil.example"}}, 400},
        {{{"Host", "127.0.0.1:8137"}, {"Origin", "null"}}, 400},
        {{{"Host", "evil.example:8137"}, {"Origin", "http://evil.example:8137"}}, 400},
    };
    for (const auto& [headers, status] : cases) {
        EXPECT_EQ(rig.Send({.url = "/", .headers = headers}).status, status) << *headers.Find("Origin");
    }
}

TEST(Access, ASharedServerAcceptsTheShippedKeysOnlyWhenItsOwnerAsks) {
    // The statuses stand for the cheat, the test purchase, the store receipt and the match, in
    // that order. For the match 401 means that the key was refused, while 404 means that it was
    // accepted and there is no match 1.
    const std::pair<ServerOptions, const char*> cases[]{
        {{}, "200 200 200 401"},
        {{.matchServerKey = "nimbara-local-arena"}, "200 200 200 404"},
        {{.address = "192.168.1.5"}, "400 400 400 401"},
        {{.address = "0.0.0.0", .allowDeveloperCode = true}, "200 200 400 401"},
        {{.address = "0.0.0.0", .allowTestStore = true}, "400 400 200 401"},
    };
    for (const auto& [options, statuses] : cases) {
        WorldRig rig(options);
        // With a valid login, a refusal below comes from the keys and not from a missing token.
        rig.LogIn();
        std::string receipt = engine::StoreReceipt{"order", "diamond_5"}.Sign("nimbara-local-store");
        HttpRequest match{.url = "/v1/pvp/match/1", .headers = {{"ZUMBO-GAME-API-KEY", "nimbara-local-arena"}}};
        int cheat = rig.Post("v1/my/cheat-item", {{"user_id", rig.playerId}, {"key", "0000"}}).status;
        int buy = rig.Post("v1/shop/buy-test", {{"bundle_id", "coin_1"}, {"api_key", "0000"}, {"source", ""}}).status;
        int store = rig.Post("v1/shop/verify-iap-receipt", {{"receipt", receipt}, {"source", ""}}).status;
        EXPECT_EQ(fmt::format("{} {} {} {}", cheat, buy, store, rig.Send(match).status), statuses);
    }
}

TEST(Access, ATokenOpensOnlyWhatItIsForAndIsLookedAtFirst) {
    WorldRig rig;
    Json tokens = rig.LogIn();
    // An access token does not refresh, and further down a refresh token does not open the
    // player's pages.
    EXPECT_EQ(rig.Post("v1/login/refresh-token", {{"refresh_token", tokens["access_token"]}}).status, 401);
    EXPECT_EQ(rig.Post("v1/login/refresh-token", {{"refresh_token", tokens["refresh_token"]}}).status, 200);
    rig.token = tokens["refresh_token"].Text();
    EXPECT_EQ(rig.Get("v1/my/info").status, 401);
    HttpRequest broken = rig.Request("POST", "v1/shop/buy");
    // The body is not valid JSON and the token is still the wrong kind. The answer is 401 and not
    // 400, so the token is judged before the body is.
    broken.body = "{";
    EXPECT_EQ(rig.Send(broken).status, 401);
}

TEST(Access, TheTokenOfAnAccountThatWasLostWithTheDatabaseOpensNoOther) {
    TestFolder folder;
    // The first rig is a temporary that is gone at the end of this statement, so it has let go of
    // the database before the file is removed.
    std::string lost = WorldRig({.folder = folder.path, .isQuick = true}).LogIn("ann")["access_token"].Text();
    std::filesystem::remove(folder.path / "server.db");
    WorldRig rig({.folder = folder.path, .isQuick = true});
    // Bao is now the first account of a new database, as Ann was of the lost one. A token that
    // told accounts apart by their place alone would open Bao's.
    rig.LogIn("bao");
    rig.token = lost;
    EXPECT_EQ(rig.Get("v1/my/info").status, 401);
}

TEST(Access, OddValuesAreRefused) {
    WorldRig rig;
    rig.LogIn();
    // An amount of 1.0 is whole and passes, while 1.5 does not, whether as a number or as text.
    // Names may not hold line breaks, U+2028 or broken UTF-8 such as a lone C3 byte. Their limit
    // of 32 counts letters and not bytes: 32 times ễ takes 96 bytes and passes, 33 times does not.
    const std::tuple<const char*, std::string, int> cases[]{
        {"v1/box/open", R"({"box_id": "701001", "amount": 1.5})", 400},
        {"v1/box/open", R"({"box_id": "701001", "amount": "1.5"})", 400},
        {"v1/box/open", R"({"box_id": "701001", "amount": 1.0})", 200},
        {"v1/user/search", R"({"user_ids": [101.2]})", 400},
        {"v1/my/cheat-item", R"({"user_id": 101, "key": "0000", "item_value": 0.5})", 400},
        {"v1/my/update-info", R"({"nickname": "Mai\nAdmin"})", 400},
        {"v1/my/update-info", R"({"nickname": "Mai\u2028"})", 400},
        {"v1/my/update-info", "{\"nickname\": \"Mai\xC3\"}", 400},
        {"v1/my/update-info", R"({"nickname": "Tuấn"})", 200},
        {"v1/my/update-info", fmt::format(R"({{"nickname": "{:ễ<32}"}})", ""), 200},
        {"v1/my/update-info", fmt::format(R"({{"nickname": "{:ễ<33}"}})", ""), 400},
        {"v1/login/login-by-guest", fmt::format(R"({{"guest_id": "{:x<200}"}})", ""), 400},
        {"v1/ads/seen-ads", fmt::format(R"({{"ads_id": "{:x<9000}"}})", ""), 400},
    };
    for (const auto& [path, body, status] : cases) {
        HttpRequest request = rig.Request("POST", path);
        // The text replaces the body as it is, so that values which the helper would not write can
        // be sent.
        request.body = body;
        EXPECT_EQ(rig.Send(request).status, status) << body.substr(0, 80);
    }
}

TEST(Access, TheNumberOfARequestAnswersNoOther) {
    WorldRig rig;
    rig.LogIn();
    // All requests share the key 7. Repeating the same one is answered as before, but another
    // content or another path under that key is refused.
    auto statusOf = [&](const char* path, const char* content) {
        HttpRequest request = rig.Request("POST", path, {{"content", content}});
        request.headers.Add("Idempotency-Key", "7");
        return rig.Send(request).status;
    };
    const char* path = "v1/leaderboard/update-introduction";
    for (int sending : {1, 2}) EXPECT_EQ(statusOf(path, "Hello"), 200) << sending;
    EXPECT_EQ(statusOf(path, "Goodbye"), 400);
    EXPECT_EQ(statusOf("v1/daily-reward/claim-reward", "Hello"), 400);
    // The refused "Goodbye" must not have been stored either.
    EXPECT_EQ(rig.Player().profile.extra_data->leaderboard_intro, "Hello");
}

TEST(Access, OnlyItsMasterLeadsAGuild) {
    WorldRig rig;
    std::map<std::string, int> ids;
    for (const char* name : {"master", "member", "idler", "first", "second"}) {
        rig.LogIn(name);
        ids[name] = rig.playerId;
    }
    rig.world.Transact([&] {
        Guild& guild = rig.world.Edit<Guild>("g1");
        guild.info.trophy = 500;
        guild.members = {{.user_id = ids["master"], .role = std::string(guildMaster)},
                         {.user_id = ids["member"]},
                         {.user_id = ids["idler"]}};
        guild.requests = {{.id = ids["first"]}, {.id = ids["second"]}};
        // The member gets as many gems as the master, so that a refused level-up is due to the
        // role and not to the price.
        Give(rig.world, rig.world.Edit<Account>(ids["member"]), Thing{gemItem, 100});
        Give(rig.world, rig.world.Edit<Account>(ids["master"]), Thing{gemItem, 100});
    });
    const std::tuple<const char*, std::string, std::string> requests[]{
        {"POST", "update-info", R"({"description": "Ours", "guild_symbol": "guild_icon_fish"})"},
        {"POST", "level-up", "{}"},
        {"POST", "kick-member", fmt::format(R"({{"member_id": {}, "reason": ""}})", ids["idler"])},
        {"GET", "list-request-join-guild", "{}"},
        {"POST", fmt::format("accept-join/{}", ids["first"]), "{}"},
        {"POST", fmt::format("reject-join/{}", ids["second"]), "{}"},
    };
    for (const auto& [verb, path, body] : requests) {
        // The master comes last, because his success changes the guild: once the idler is kicked
        // or a request accepted, the same call would fail for another reason. After the fifth
        // request "first" is a member himself and is refused as such.
        for (auto [who, status] : {std::pair{"first", 400}, {"member", 400}, {"master", 200}}) {
            rig.LogIn(who);
            HttpRequest request = rig.Request(verb, "v1/guild/g1/" + path);
            request.body = body;
            EXPECT_EQ(rig.Send(request).status, status) << who << " " << path;
        }
    }
}

TEST(Access, ADeletedAccountLeavesNothingBehind) {
    WorldRig rig;
    rig.LogIn();
    // Membership in a guild gives the deletion something to clear up outside the account itself.
    rig.world.Transact([&] { rig.world.Edit<Guild>("g1").members.push_back({.user_id = rig.playerId}); });
    EXPECT_EQ(rig.Get("v1/my/delete-account").status, 200);
    EXPECT_EQ(rig.Get("v1/my/info").status, 401);
    EXPECT_EQ(GuildOf(rig.world, rig.playerId), nullptr);
    EXPECT_EQ(rig.world.Find<Mailbox>(rig.playerId), nullptr);
}

TEST(Access, TheGameKeepsALoginForEachServer) {
    TestFolder device;
    std::set<std::string> guestIds;
    // Plays one start of the game on the same device: it picks the server, returns the token saved
    // for it and then saves a new one in its place.
    auto start = [&](const std::string& server) {
        AppRig rig(device.path);
        if (!server.empty()) game::serverScope->UseForeign(server);
        guestIds.insert(game::ExtensionGameUtils::DeviceID());
        std::string found = game::LoginSavedDataHerlper::GetSavedData().accessToken;
        game::LoginSavedDataHerlper::SavedData({.accessToken = "token of " + server});
        return found;
    };
    for (const char* server : {"", "http://ann:8137/", "http://bao:8137/"}) EXPECT_EQ(start(server), "");
    // The server's name is compared without regard to case, so this start finds the token saved
    // for ann and adds no fourth guest id.
    EXPECT_EQ(start("http://ANN:8137/"), "token of http://ann:8137/");
    EXPECT_EQ(start(""), "token of ");
    EXPECT_EQ(guestIds.size(), 3u);
}

TEST(Access, NothingIsOfferedForMoneyThatWouldBeRefused) {
    for (const bool takesPlayMoney : {false, true}) {
        WorldRig rig({.address = "0.0.0.0", .allowTestStore = takesPlayMoney});
        rig.LogIn();
        const std::string shop = rig.Get("v1/shop/all").body;
        // The bundle is listed just when the test store is open, since its purchase would be
        // refused otherwise. The bundle coin_1 is there in both cases.
        EXPECT_EQ(shop.find("\"diamond_01\"") != shop.npos, takesPlayMoney);
        EXPECT_NE(shop.find("\"coin_1\""), shop.npos);
        const Json pass = rig.DataOf(rig.Get("v1/airdrop-event/battle-pass"));
        EXPECT_EQ(pass.Select("config.iap_package").Text() != "", takesPlayMoney);
    }
}

} // namespace
