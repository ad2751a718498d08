/*
 * Reduces a quest's reward lists to one pair; items win over equipment, and a missing second value
 * becomes 0.
 */
#include "game/backend/models/QuestModels.h"

namespace game {

std::pair<std::int32_t, std::int32_t> DailyQuestDataModel::GetReward() const {
    if (!item_id.empty()) return {item_id[0], item_value.empty() ? 0 : item_value[0]};
    if (!equipment_id.empty()) return {equipment_id[0], equipment_rarity.empty() ? 0 : equipment_rarity[0]};
    return {-1, -1};
}

} // namespace game
