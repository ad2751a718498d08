/*
 * Finds a name for a ranked player: name, then nickname, then the id, as in "User 42".
 */
#include "game/backend/models/LeaderboardModels.h"

#include <fmt/format.h>

namespace game {

std::string BaseLeaderboardUserData::GetUserName() const {
    if (!name.empty()) return name;
    return extra_data.nickname.empty() ? fmt::format("User {}", id) : extra_data.nickname;
}

} // namespace game
