/*
 * Turns a number, a text or the player's own account into a hero's face. All three end in
 * `SetAvatarBasedHeroId`, which looks up the character's row and its sprite. Where a step finds
 * nothing, the former face stays.
 */
#include "game/widgets/profile/ItemAvatar.h"

#include "engine/core/Log.h"
#include "engine/data/Numbers.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/lookups/ControllerSprite.h"

namespace game {

void ItemAvatar::SetData(std::optional<int> avatarId) {
    if (avatarId) SetAvatarBasedHeroId(*avatarId);
}

void ItemAvatar::SetData(const std::string& avatarId) {
    std::optional<int> id = engine::ParseNumber<int>(avatarId);
    if (!id) return engine::Log::Error("Can not parse avatar id: {}", avatarId);
    SetAvatarBasedHeroId(*id);
}

void ItemAvatar::SetAvatarBasedHeroId(int heroId) {
    const auto& content = ContentManager::Instance();
    // Without a content manager the hero counts as unknown.
    const CharacterData* hero = content ? content->GetCharacterData(heroId) : nullptr;
    if (hero) imageAvatar->sprite = ControllerSprite::Get(hero->GetAvatarName(false));
}

void ItemAvatar::LoadMyUserAvatar() {
    auto me = APIManager::Data().VmMyInfo->MyInfo();
    // An account without a code is no error, so it is passed over before the text form, which logs
    // what it can't parse.
    if (me && me->extra_data && !me->extra_data->avatar_code.empty()) SetData(me->extra_data->avatar_code);
}

} // namespace game
