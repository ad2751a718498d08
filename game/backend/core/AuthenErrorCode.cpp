#include "game/backend/core/AuthenErrorCode.h"

namespace game {

std::string_view AuthenErrorCode::GetAuthenErrorMessage(int errorCode) {
    switch (errorCode) {
    case AUTHORIZATION_CODE_EXPIRED: return "Auth code is invalid or has been expired";
    case EMAIL_NOT_VERIFIED:
        return "This account hasn't been verified. Please check your email to verify and then sign in again";
    case INVALID_PASSWORD: return "Your password is not correct";
    case INVALID_STATE: return "State is invalid or has been expired";
    case SOCIAL_ACCESS_DENIED: return "Login process has been rejected";
    case USER_NOT_FOUND: return "Your email or password is not correct";
    case SOCIAL_NOT_ACCESS_EMAIL:
        return "We could not retrieve your email from the social network. Please try again or try another method";
    default: return "An error occurred while logging in";
    }
}

} // namespace game
