#pragma once
#include "game/backend/clients/Api.h"

#include <set>
#include <string>

namespace game {

/// What an account has done for the first time, as the game server remembers it ("first_open"): so it is reported to
/// marketing only once, whatever devices the player uses. `FactoryApi::Get<ApiTracking>()`.
class ApiTracking : public Api<std::set<std::string>> {
public:
    /// After each login. Never fails: without the server's log nothing is reported.
    engine::Task<> Init();

    bool IsTracked(const std::string& key) const { return _model->contains(key); }
    /// Whether this is the first time, and the server knows it now. Fails with the request.
    engine::Task<bool> Track(std::string key);

private:
    OfLogin<bool> isInited;
};

/// For `FactoryHelper::Setup`.
void AddAccountProducts();

} // namespace game
