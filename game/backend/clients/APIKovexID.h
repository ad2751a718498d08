#pragma once
#include "engine/data/Reflect.h"
#include "game/backend/core/API.h"

namespace game {

struct DataAccessTokenResponse;

/// The page that a social sign-in begins with.
enum class LoginType { LOGIN, APPLE, GOOGLE, FACEBOOK, REGISTER, FORGOT };
REFLECT_ENUM(LoginType, LOGIN, APPLE, GOOGLE, FACEBOOK, REGISTER, FORGOT)

/// The client of the maker's account service.
class APIKovexID : public API {
public:
    std::string BaseUrl() const override;

    engine::Task<std::shared_ptr<DataAccessTokenResponse>> LoginWithEmailPassword(std::string email,
                                                                                  std::string password) const;
    /// The address of the sign-in page.
    engine::Task<std::string> RequestOAuthUrl(LoginType type) const;
    /// Buys tokens for what the sign-in page sent back.
    engine::Task<std::shared_ptr<DataAccessTokenResponse>> RequestAccessTokenOAuth(std::string code,
                                                                                   std::string state) const;
};

} // namespace game
