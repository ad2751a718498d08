// What backend records say of the player's own heroes and profile.
#include "engine/data/Numbers.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/EventModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"

#include <algorithm>

namespace game {

const CharacterData* DataMyInfo::GetCharacterByAvatarID(std::string_view avatarCode) {
    if (auto id = engine::ParseNumber<int>(avatarCode)) return ContentManager::Instance()->GetCharacterData(*id);
    auto& heroes = APIManager::Data().VmListHero->DictCachedHero();
    return heroes.empty() ? nullptr : heroes.begin()->second->CharacterData();
}

bool BaseEventModel::CanPlay() const {
    if (ConditionIDs.empty()) return true;
    auto selected = APIManager::Data().VmListHero->SelectedHero();
    if (!selected || !selected->HeroData) return false;
    auto conditions = GetEventConditionData();
    return std::ranges::find(conditions, selected->HeroData->ingame_id, &EventConditionData::heroId) !=
           conditions.end();
}

std::shared_ptr<DataEventLeaderboard> ModelApiEventLeaderboard::GetMyLeaderboard() const {
    auto profile = APIManager::Data().VmMyInfo->MyInfo();
    if (!profile) return nullptr;
    auto own = std::ranges::find(leaderboard, profile->id, &DataEventLeaderboard::user_id);
    return own == leaderboard.end() ? nullptr : *own;
}

} // namespace game
