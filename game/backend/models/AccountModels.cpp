/*
 * Tells whether tokens have ended, and derives the player's displayed name and settings from the
 * profile, with defaults where the profile has none.
 */
#include "game/backend/models/AccountModels.h"

#include "engine/data/Json.h"
#include "game/core/time/ExtensionTime.h"

#include <fmt/format.h>

namespace game {

static bool HasPassed(std::int64_t unixSeconds) {
    // The second of the end itself already counts as passed.
    return ExtensionTime::GetUtcNowTimestamp() >= unixSeconds;
}

bool DataAccessTokenResponse::AccessTokenExpired() const {
    return HasPassed(expires_in);
}

bool DataAccessTokenResponse::RefreshTokenExpired() const {
    return HasPassed(refresh_expires_in);
}

std::string DataMyInfo::GetName() const {
    bool hasNickname = extra_data && !extra_data->nickname.empty();
    return hasNickname ? extra_data->nickname : fmt::format("User {}", id);
}

GameSettingModel DataMyInfo::GetGameSettingData() const {
    // Empty text is not parsed but gives the default settings.
    return game_data.empty() ? GameSettingModel() : engine::FromJson<GameSettingModel>(game_data);
}

} // namespace game
