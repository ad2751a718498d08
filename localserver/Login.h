#pragma once
#include "localserver/Call.h"
#include "localserver/Tokens.h"

namespace localserver {

/// The account of whoever holds this access token. Refuses with 401 when the token is void, so also after a newer
/// login, and with 403 when the account is banned.
Account& Authorize(World& world, const engine::HttpRequest& request);
Account& Authorize(World& world, std::string_view token);

/// What a token says; refuses with 401 unless it is good for this now.
Claims CheckToken(World& world, std::string_view token, std::string_view grant);
/// The maker's account behind one of its access tokens; refuses with 401 when the token is void.
MakerAccount& AuthorizeMaker(World& world, const engine::HttpRequest& request);
MakerAccount& AuthorizeMaker(World& world, std::string_view token);

} // namespace localserver
