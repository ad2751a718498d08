#pragma once
#include "game/backend/core/API.h"
#include "game/core/OfLogin.h"

#include <cstdint>
#include <string>
#include <string_view>

namespace game {

/// Tells an outside service of a few milestones of the player. Nothing depends on it: what fails is logged and lost.
class EarnAllianceService : public API {
public:
    std::string BaseUrl() const override;

    /// Makes the player known by e-mail; milestones are told from then on. Never fails.
    engine::Task<> Init(std::string email);

    /// The service's answer; absent when the request failed.
    engine::Task<engine::Json> CreateOrUpdateUserInfo(std::string email) const;
    /// 200 when the service has taken it; 404 before `Init`, 0 when the request failed.
    engine::Task<std::int32_t> PostEvent(std::string eventName) const;

private:
    engine::Task<> OnAttributionEventTracked(std::string eventName) const;
    template <class T>
    engine::Task<T> Post(engine::Json body, std::string selectToken) const;
    static std::string GenerateSignature(std::string_view body, std::int64_t timestamp); // in Unix seconds

    OfLogin<bool> isInitialized;
    bool isListening = false;
};

inline const engine::PerApp<EarnAllianceService> earnAllianceService;

} // namespace game
