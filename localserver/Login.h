#pragma once
#include "localserver/Call.h"
#include "localserver/Tokens.h"

namespace localserver {

// How long tokens are good, in seconds.
constexpr std::int64_t accessLife = day;
constexpr std::int64_t refreshLife = 30 * day;

/// The account of whoever holds this access token. Refuses with 401 when the token is void, so also after a newer
/// login, and with 403 when the account is banned.
Account& Authorize(World& world, const engine::HttpRequest& request);
Account& Authorize(World& world, std::string_view token);

/// What a token says; refuses with 401 unless it is good for this now.
Claims CheckToken(World& world, std::string_view token, std::string_view grant);
/// The maker's account behind one of its tokens; refuses with 401 when the token is void, so also after a sign-out.
MakerAccount& AuthorizeMaker(World& world, const engine::HttpRequest& request);
MakerAccount& AuthorizeMaker(World& world, std::string_view token, std::string_view grant = "maker");

} // namespace localserver
