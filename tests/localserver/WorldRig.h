#pragma once
#include "localserver/Routes.h"
#include "tests/AppRig.h"

/// The server's world without a client or a network, for requests that are written by hand.
///
///     WorldRig rig;
///     rig.LogIn();
///     EXPECT_EQ(rig.Post("v1/shop/buy", {{"bundle_id", "coin_1"}}).status, 200);
struct WorldRig : AppRig {
    using Fields = std::initializer_list<std::pair<std::string_view, engine::Json>>;

    explicit WorldRig(localserver::ServerOptions options = {.isQuick = true})
        : world(OnThisClock(std::move(options))) {}

    /// With the token of the last login.
    engine::HttpRequest Request(std::string method, const std::string& path, Fields body = {}) const {
        return {.method = std::move(method),
                .url = "/" + path,
                .headers = {{"Content-Type", "application/json"}, {"authorization", token}},
                .body = engine::Json::Object(body).Dump()};
    }
    localserver::Answer Send(const engine::HttpRequest& request) { return Answering(world, request); }
    localserver::Answer Get(const std::string& path) { return Send(Request("GET", path)); }
    localserver::Answer Post(const std::string& path, Fields body = {}) { return Send(Request("POST", path, body)); }
    static engine::Json DataOf(const localserver::Answer& answer) { return engine::Json::Parse(answer.body)["data"]; }

    /// As a guest; the same one for the same name, also if an account has been linked. Returns both tokens.
    engine::Json LogIn(const std::string& guest = "phone") {
        std::string linked;
        if (const auto* known = world.FindBy<&localserver::Account::GuestId>(guest)) {
            world.Transact([&] { linked = std::exchange(world.Edit(*known).profile.kovex_id, ""); });
        }
        engine::Json tokens = DataOf(Post("v1/login/login-by-guest", {{"guest_id", guest}}));
        token = tokens["access_token"].Text();
        playerId = world.FindBy<&localserver::Account::GuestId>(guest)->Id();
        ChangePlayer([&](localserver::Account& player) { player.profile.kovex_id = linked; });
        return tokens;
    }
    const localserver::Account& Player() const { return *world.FindAccount(playerId); }
    void ChangePlayer(const std::function<void(localserver::Account&)>& change) {
        world.Transact([&] { change(world.Edit(Player())); });
    }

    /// Pays `chestPrice` in gold for one chest.
    localserver::Answer BuyChest() { return Post("v1/shop/buy", {{"bundle_id", "common_chest_1"}}); }
    static constexpr int chestPrice = 300;
    static constexpr int chest = 701001;

    localserver::World world;
    std::string token;
    std::int32_t playerId = 0;

private:
    localserver::ServerOptions OnThisClock(localserver::ServerOptions options) {
        options.clock = &app.GetClock();
        return options;
    }
};
