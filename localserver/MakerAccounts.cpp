#include "engine/data/Pattern.h"
#include "engine/security/Encoding.h"
#include "engine/security/Hash.h"
#include "game/backend/core/AuthenErrorCode.h"
#include "game/sdk/KovexID.h"
#include "game/sdk/KovexReferral.h"
#include "localserver/Login.h"
#include "localserver/Routes.h"

// The maker's account, profile and referral services, and the pages on which players sign in.

using namespace engine;
using namespace game;

namespace localserver {
namespace {

constexpr std::int64_t codeLife = 5 * 60;
constexpr std::size_t shortestPassword = 6;
constexpr int hashRounds = 5000;                   // make guessing slow
constexpr std::string_view fixedReferrer = "test"; // for players whom nobody brought
constexpr int pageSize = 20;

Answer RefuseWithCode(int code, std::string_view message) {
    Answer answer = Whole(Json::Object({{"errorCode", code}, {"message", message}}));
    answer.status = 400;
    return answer;
}

std::string HashPassword(std::string_view password, const std::string& salt) {
    std::string hash = HmacSha256(salt, password);
    for (int i = 0; i < hashRounds; i++) hash = HmacSha256(password, hash);
    return ToHex(hash);
}

void SetPassword(MakerAccount& account, std::string_view password) {
    account.salt = ToHex(RandomBytes(16));
    account.password = HashPassword(password, account.salt);
}

MakerAccount& AddMaker(World& world, const std::string& email) {
    auto account = std::make_shared<MakerAccount>();
    account->userId = ToHex(RandomBytes(12));
    account->address = "0x" + ToHex(RandomBytes(20));
    account->email = email;
    account->referral_code = ToUpperHex(RandomBytes(4));
    return *world.state.makerAccounts.emplace_back(std::move(account));
}

// Tokens

std::string Sign(World& world, const MakerAccount& account, const char* grant, std::int64_t life) {
    Claims claims{.address = account.address,
                  .grant_type = grant,
                  .iat = world.Now(),
                  .exp = world.Now() + life,
                  .session = account.session,
                  .maker_id = account.userId};
    return SignToken(claims, world.state.tokenKey);
}

Answer GiveTokens(World& world, const MakerAccount& account) {
    TokenData tokens;
    tokens.type = "Bearer";
    tokens.expires_in = world.Now() + accessLife;
    tokens.access_token = Sign(world, account, "maker", accessLife);
    tokens.refresh_expires_in = world.Now() + refreshLife;
    tokens.refresh_token = Sign(world, account, "maker refresh", refreshLife);
    tokens.id_token = Sign(world, account, "maker id", accessLife);
    return Whole(tokens);
}

Answer Login(Call& call) {
    MakerAccount* account = call.world.FindMakerByEmail(call.Get<std::string>("email"));
    if (!account) return RefuseWithCode(AuthenErrorCode::USER_NOT_FOUND, "There is no such account");
    std::string hash = HashPassword(call.Get<std::string>("password"), account->salt);
    if (account->password.empty() || !SameSecret(hash, account->password)) {
        return RefuseWithCode(AuthenErrorCode::INVALID_PASSWORD, "The password is wrong");
    }
    return GiveTokens(call.world, *account);
}

Answer ExchangeCode(Call& call) {
    call.Get<std::string>("state");
    try {
        return GiveTokens(call.world, AuthorizeMaker(call.world, call.Get<std::string>("code"), "maker code"));
    } catch (const Refusal&) {
        return RefuseWithCode(AuthenErrorCode::AUTHORIZATION_CODE_EXPIRED, "The code is not valid");
    }
}

Answer RefreshTokens(Call& call) {
    return GiveTokens(call.world, AuthorizeMaker(call.world, call.Get<std::string>("refresh_token"), "maker refresh"));
}

Answer RevokeToken(Call& call) {
    AuthorizeMaker(call.world, call.Get<std::string>("token"), "maker refresh").session++;
    return Status();
}

// Pages

std::string Escape(std::string_view text) {
    std::string escaped;
    for (char letter : text) {
        switch (letter) {
        case '&': escaped += "&amp;"; break;
        case '<': escaped += "&lt;"; break;
        case '>': escaped += "&gt;"; break;
        case '"': escaped += "&quot;"; break;
        default: escaped += letter;
        }
    }
    return escaped;
}

constexpr const char* signInPage =
    R"(<!doctype html><meta name="viewport" content="width=device-width"><title>{0}</title>
<style>body{{font:18px sans-serif;background:#12182b;color:#dfe6ff;display:grid;place-items:center;height:90vh}}
form{{display:grid;gap:12px;width:300px}}input,button{{font:inherit;padding:10px;border:0;border-radius:8px}}
button{{background:#ffc93c}}p{{color:#ff8c8c}}</style>
<form method="post" action="/sign-in"><h2>{0}</h2><p>{1}</p>
<input type="hidden" name="type" value="{2}"><input type="hidden" name="redirect_uri" value="{3}">
<input type="hidden" name="state" value="{4}">
<input type="email" name="email" placeholder="E-mail" required>{5}<button>Go on</button></form>)";

constexpr const char* passwordField =
    R"(<input type="password" name="password" placeholder="Password" minlength="6" required>)";

bool IsSocial(std::string_view type) {
    return type == "APPLE" || type == "GOOGLE" || type == "FACEBOOK";
}

/// `page` says where the form leads to in the end.
Answer ShowForm(const std::string& type, const HttpRequest& page, std::string_view mistake = "") {
    std::string title = type == "REGISTER" ? "New account" : type == "FORGOT" ? "New password" : "Sign in";
    if (IsSocial(type)) title += " with " + type;
    return Page(fmt::format(signInPage, title, mistake, Escape(type), Escape(page.Query("redirect_uri")),
                            Escape(page.Query("state")), IsSocial(type) ? "" : passwordField));
}

/// Codes only go to the game: by its own links, or to the port on this machine where it waits.
void CheckRedirect(const std::string& redirect) {
    static const Pattern game("nimbara://.*|http://localhost:\\d+/.*");
    if (!game.Matches(redirect)) {
        throw Refusal("This address doesn't belong to the game");
    }
}

Answer GetSignInUrl(Call& call) {
    std::string redirect = call.request.Query("redirect_uri");
    CheckRedirect(redirect);
    const std::string* host = call.request.headers.Find("Host");
    std::string url =
        fmt::format("http://{}/sign-in?type={}&redirect_uri={}&state={}", host ? *host : "127.0.0.1",
                    PercentEncode(call.request.Query("type")), PercentEncode(redirect), ToHex(RandomBytes(8)));
    return Whole(Json::Object({{"url", url}}));
}

Answer ShowSignIn(Call& call) {
    return ShowForm(call.request.Query("type"), call.request);
}

Answer ShowSignUp(Call& call) {
    return ShowForm("REGISTER", call.request);
}

Answer ShowForgot(Call& call) {
    return ShowForm("FORGOT", call.request);
}

/// The form of a page comes back. Nothing proves that the e-mail address is the player's: there is no mail here.
Answer SignIn(Call& call) {
    HttpRequest form{.url = "?" + call.request.body};
    std::string type = form.Query("type");
    std::string redirect = form.Query("redirect_uri");
    std::string email = form.Query("email");
    std::string password = form.Query("password");
    CheckRedirect(redirect);
    if (email.empty()) return ShowForm(type, form, "Who are you?");
    MakerAccount* account = call.world.FindMakerByEmail(email);
    if (type == "REGISTER" || type == "FORGOT") {
        if (password.size() < shortestPassword) return ShowForm(type, form, "The password is too short");
        if ((type == "REGISTER") == (account != nullptr)) {
            return ShowForm(type, form, account ? "There is such an account" : "There is no such account");
        }
        SetPassword(account ? *account : AddMaker(call.world, email), password);
        account = call.world.FindMakerByEmail(email);
    } else if (IsSocial(type)) {
        if (!account) account = &AddMaker(call.world, email);
    } else if (!account || !SameSecret(HashPassword(password, account->salt), account->password)) {
        return ShowForm(type, form, "The e-mail address or the password is wrong");
    }
    std::string code = Sign(call.world, *account, "maker code", codeLife);
    return Redirect(fmt::format("{}?code={}&state={}", redirect, code, PercentEncode(form.Query("state"))));
}

// Profile and referrals

Answer GetProfile(Call& call) {
    const MakerAccount& account = AuthorizeMaker(call.world, call.request);
    std::string name = account.email.substr(0, account.email.find('@'));
    return Whole(UserProfile{.userId = account.userId,
                             .address = account.address,
                             .email = account.email,
                             .emailVerified = true,
                             .givenName = name});
}

ReferralUser Describe(const MakerAccount& account) {
    return {.referralCode = account.referral_code,
            .kovexId = account.userId,
            .name = account.email.substr(0, account.email.find('@')),
            .address = account.address};
}

/// Takes the code of who brought the player; without one, it only tells the player's own.
Answer UseReferral(Call& call) {
    MakerAccount& account = AuthorizeMaker(call.world, call.request);
    auto code = call.Get<std::string>("referralCode");
    if (!code.empty()) {
        if (!account.referred_by.empty()) throw Refusal("Somebody brought you already");
        for (const auto& other : call.world.state.makerAccounts) {
            if (other->referral_code == code && other.get() != &account) account.referred_by = other->userId;
        }
        if (code == fixedReferrer) account.referred_by = code;
        if (account.referred_by.empty()) throw Refusal("There is no such code");
    }
    return Whole(ReferralCodeDTO{
        .status = true, .referralCode = account.referral_code, .kovexId = account.userId, .address = account.address});
}

Answer GetReferrer(Call& call) {
    const MakerAccount& account = AuthorizeMaker(call.world, call.request);
    const MakerAccount* referrer = call.world.FindMaker(account.referred_by);
    Json origin = nullptr;
    if (referrer) origin = Json::From(Describe(*referrer));
    if (account.referred_by == fixedReferrer) origin = Json::From(ReferralUser{.referralCode = account.referred_by});
    return Whole(Json::Object({{"origin", origin}}));
}

Answer GetReferred(Call& call) {
    const MakerAccount& account = AuthorizeMaker(call.world, call.request);
    std::vector<ReferralUser> users;
    for (const auto& other : call.world.state.makerAccounts) {
        if (other->referred_by == account.userId) users.push_back(Describe(*other));
    }
    int page = std::clamp(call.Number(0), 1, 1'000'000);
    return Whole(Json::Object({{"children", Json::From(PageOf(users, (page - 1) * pageSize, pageSize))}}));
}

constexpr Route routes[]{
    {"POST", "api/auth/login", Login, Caller::Anyone},
    {"GET", "api/auth/request-oauth", GetSignInUrl, Caller::Anyone},
    {"POST", "api/auth/token", ExchangeCode, Caller::Anyone},
    {"POST", "api/auth/refresh-token", RefreshTokens, Caller::Anyone},
    {"POST", "api/auth/revoke-token", RevokeToken, Caller::Anyone},
    {"GET", "sign-in", ShowSignIn, Caller::Anyone},
    {"POST", "sign-in", SignIn, Caller::Anyone},
    {"GET", "identifier/signup", ShowSignUp, Caller::Anyone},
    {"GET", "identifier/forgot-password", ShowForgot, Caller::Anyone},
    {"GET", "mpc/v1/user/profile", GetProfile, Caller::Anyone},
    {"POST", "referral/v1/referral", UseReferral, Caller::Anyone},
    {"GET", "referral/v1/referral/origin", GetReferrer, Caller::Anyone},
    {"GET", "referral/v1/referral/children/{}", GetReferred, Caller::Anyone},
};

} // namespace

std::span<const Route> MakerRoutes() {
    return routes;
}

} // namespace localserver
