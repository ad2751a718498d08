/*
 * Chooses the name for a join request and the reward of a guild quest, each from the first filled
 * field in a fixed order.
 */
#include "game/backend/models/GuildModels.h"

#include "game/core/GameItemIDHelper.h"

namespace game {

std::string GuildUserJoinRequestData::GetJoinRequestName() const {
    if (!name.empty()) return name;
    return extra_data.nickname.empty() ? fmt::format("User {}", id) : extra_data.nickname;
}

std::pair<std::int32_t, std::int32_t> GuildQuestDetailData::GetReward() const {
    // The item wins if both ids are filled.
    if (!item_id.empty()) return {GameItemIDHelper::ConvertFromString(item_id), item_value};
    if (!equipment_id.empty()) return {GameItemIDHelper::ConvertFromString(equipment_id), equipment_rarity};
    return {-1, -1};
}

} // namespace game
