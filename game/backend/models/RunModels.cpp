/*
 * Chooses what to call a searched player: nickname first, then name, then text built from the id,
 * such as "User 42".
 */
#include "game/backend/models/RunModels.h"

#include <fmt/format.h>

namespace game {

std::string SearchedUserData::GetDisplayName() const {
    if (!extra_data.nickname.empty()) return extra_data.nickname;
    return name.empty() ? fmt::format("User {}", id) : name;
}

} // namespace game
