/*
 * Resolves an event's condition ids to hero names through the content rows, and chooses the name
 * that a ranking row shows.
 */
#include "game/backend/models/EventModels.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

std::vector<EventConditionData> BaseEventModel::GetEventConditionData() const {
    std::vector<EventConditionData> conditions;
    for (const std::string& id : ConditionIDs) {
        // An id without an entry is skipped; among entries with the same id the first counts.
        auto found = std::ranges::find(ConditionsList, id, &EventConditionData::id);
        if (found != ConditionsList.end()) conditions.push_back(*found);
    }
    return conditions;
}

std::string BaseEventModel::GetHeroCondition() const {
    constexpr int shownHeroes = 3;
    std::string names;
    int count = 0;
    for (const EventConditionData& condition : GetEventConditionData()) {
        const CharacterData* hero = ContentManager::Instance()->GetCharacterData(condition.heroId);
        if (!hero) continue;
        // Only heroes found in the content count, so unknown ids take none of the three places.
        if (++count > shownHeroes) break;
        names += (names.empty() ? "" : ", ") + hero->CharacterName;
    }
    return names;
}

std::string DataEventLeaderboard::GetName() const {
    const std::string& nickname = user.extra_data.nickname;
    // A nickname is used only if the row has extra_data too; otherwise user 42 appears as "User
    // 42".
    return extra_data && !nickname.empty() ? nickname : fmt::format("User {}", user_id);
}

} // namespace game
