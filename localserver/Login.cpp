#include "localserver/Login.h"

#include "localserver/Routes.h"

using namespace engine;
using namespace game;

namespace localserver {
namespace {

/// Makes the tokens of a new login, or renews those of the current one.
DataLoginToken TokensFor(World& world, const Account& account) {
    if (account.profile.is_banned) throw Refusal("This account is banned", 403);
    std::int64_t now = world.Now();
    Claims claims{.address = account.profile.address, .user_id = account.Id(), .iat = now, .session = account.session};
    auto sign = [&](const char* grant, std::int64_t life) {
        claims.grant_type = grant;
        claims.exp = now + life;
        return SignToken(claims, world.state.tokenKey);
    };
    return {.access_token = sign("access", accessLife), .refresh_token = sign("refresh", refreshLife)};
}

Answer LogIn(World& world, Account& account) {
    account.session++;
    return Data(TokensFor(world, account));
}

void Link(Account& account, const MakerAccount& maker) {
    account.profile.kovex_id = maker.userId;
    account.profile.email = maker.email;
    account.profile.address = maker.address;
}

Answer GetTime(Call& call) {
    return Whole(Json::Object({{"status", true}, {"utc_time", call.world.Now()}}));
}

Answer LoginByGuest(Call& call) {
    auto guest = call.Get<std::string>("guest_id");
    if (guest.empty()) throw Refusal("guest_id is missing");
    Account* account = call.world.FindByGuest(guest);
    if (!account) {
        account = &call.world.AddAccount();
        account->profile.guest_id = guest;
    }
    return LogIn(call.world, *account);
}

Answer LoginByMaker(Call& call) {
    const MakerAccount& maker = AuthorizeMaker(call.world, call.Get<std::string>("token"));
    if (Account* account = call.world.FindByMaker(maker.userId)) return LogIn(call.world, *account);
    throw Refusal("There is no game account yet", 404);
}

Answer CheckMaker(Call& call) {
    const MakerAccount& maker = AuthorizeMaker(call.world, call.Get<std::string>("token"));
    return Data(Json::Object({{"existed", call.world.FindByMaker(maker.userId) != nullptr}}));
}

Answer RegisterMaker(Call& call) {
    const MakerAccount& maker = AuthorizeMaker(call.world, call.Get<std::string>("token"));
    if (call.world.FindByMaker(maker.userId)) throw Refusal("There is a game account already");
    Account& account = call.world.AddAccount();
    Link(account, maker);
    return LogIn(call.world, account);
}

Answer Refresh(Call& call) {
    Claims claims = CheckToken(call.world, call.Get<std::string>("refresh_token"), "refresh");
    const Account* account = call.world.FindAccount(claims.user_id);
    if (!account || account->session != claims.session) throw Refusal("There was a newer login", 401);
    return Data(TokensFor(call.world, *account));
}

Answer LinkGuest(Call& call) {
    const MakerAccount& maker = AuthorizeMaker(call.world, call.Get<std::string>("token"));
    Account& account = call.Player();
    bool isFree = account.profile.kovex_id.empty() && !call.world.FindByMaker(maker.userId);
    if (!isFree || account.profile.guest_id != call.Get<std::string>("guest_id")) return Status(false);
    Link(account, maker);
    return Status();
}

Answer DeleteAccount(Call& call) {
    std::int32_t id = call.Player().Id();
    State& state = call.world.state;
    std::erase_if(state.scores, [id](const Score& score) { return score.user_id == id; });
    std::erase_if(state.tickets, [id](const Ticket& ticket) { return ticket.user_id == id; });
    for (auto& guild : state.guilds) {
        std::erase_if(guild->members, [id](const GuildMember& member) { return member.user_id == id; });
    }
    std::erase_if(state.accounts, [id](const auto& account) { return account->Id() == id; });
    return Status();
}

constexpr Route routes[]{
    {"GET", "", GetTime, Caller::Anyone},
    {"POST", "v1/login/login-by-guest", LoginByGuest, Caller::Anyone},
    {"POST", "v1/login/login-by-kovex-id", LoginByMaker, Caller::Anyone},
    {"POST", "v1/login/refresh-token", Refresh, Caller::Anyone},
    {"POST", "v1/register/check-kovex-id", CheckMaker, Caller::Anyone},
    {"POST", "v1/register/register-by-kovex-id", RegisterMaker, Caller::Anyone},
    {"POST", "v1/my/guest-link-kovex-id-account", LinkGuest},
    {"GET", "v1/my/delete-account", DeleteAccount},
};

} // namespace

std::span<const Route> LoginRoutes() {
    return routes;
}

Claims CheckToken(World& world, std::string_view token, std::string_view grant) {
    std::optional<Claims> claims = ReadToken(token, world.state.tokenKey);
    if (!claims || claims->grant_type != grant) throw Refusal("The token is not valid", 401);
    if (claims->exp <= world.Now()) throw Refusal("The token has expired", 401);
    return *claims;
}

Account& Authorize(World& world, const HttpRequest& request) {
    const std::string* token = request.headers.Find(world.Settings().authorizationHeader);
    if (!token) throw Refusal("Log in first", 401);
    return Authorize(world, *token);
}

Account& Authorize(World& world, std::string_view token) {
    Claims claims = CheckToken(world, token, "access");
    Account* account = world.FindAccount(claims.user_id);
    if (!account || account->session != claims.session) throw Refusal("There was a newer login", 401);
    if (account->profile.is_banned) throw Refusal("This account is banned", 403);
    return *account;
}

MakerAccount& AuthorizeMaker(World& world, const HttpRequest& request) {
    constexpr std::string_view bearer = "Bearer ";
    const std::string* value = request.headers.Find("Authorization");
    if (!value || !value->starts_with(bearer)) throw Refusal("Sign in first", 401);
    return AuthorizeMaker(world, std::string_view(*value).substr(bearer.size()));
}

MakerAccount& AuthorizeMaker(World& world, std::string_view token, std::string_view grant) {
    Claims claims = CheckToken(world, token, grant);
    MakerAccount* account = world.FindMaker(claims.maker_id);
    if (!account || account->session != claims.session) throw Refusal("The token is void", 401);
    return *account;
}

} // namespace localserver
