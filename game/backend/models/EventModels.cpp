#include "game/backend/models/EventModels.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

std::vector<EventConditionData> BaseEventModel::GetEventConditionData() const {
    std::vector<EventConditionData> conditions;
    for (const std::string& id : ConditionIDs) {
        auto found = std::ranges::find(ConditionsList, id, &EventConditionData::id);
        if (found != ConditionsList.end()) conditions.push_back(*found);
    }
    return conditions;
}

std::string DataEventLeaderboard::GetName() const {
    const std::string& nickname = user.extra_data.nickname;
    return extra_data && !nickname.empty() ? nickname : fmt::format("User {}", user_id);
}

} // namespace game
