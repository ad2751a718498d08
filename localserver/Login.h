#pragma once
#include "localserver/Call.h"
#include "localserver/Tokens.h"

namespace localserver {

// How long tokens are good, in seconds.
constexpr std::int64_t accessLife = day;
constexpr std::int64_t refreshLife = 30 * day;

/// The account of whoever holds this access token. Refuses with 401 when the token is void, so also after a newer
/// login, and with 403 when the account is banned.
const Account& Authorize(const World& world, const engine::HttpRequest& request);
const Account& Authorize(const World& world, std::string_view token);

/// What a token says; refuses with 401 unless it is good for this now.
Claims CheckToken(const World& world, std::string_view token, std::string_view grant);

/// Refuses all but the developers' code, and on a shared server that too, unless its owner allows it.
void CheckDeveloperCode(const World& world, std::string_view code);

} // namespace localserver
