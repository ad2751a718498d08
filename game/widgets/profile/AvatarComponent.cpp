/*
 * Shows an icon from one of two sources: a sprite found by name or a picture loaded by path.
 * Sprites go through `ShowSprite`, which also undoes what an earlier path left behind, namely the
 * picture and the loading cover.
 */
#include "game/widgets/profile/AvatarComponent.h"

#include "engine/assets/Assets.h"
#include "engine/draw/Picture.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/ui/lookups/ControllerSprite.h"

using namespace engine;

namespace game {

void AvatarComponent::ApplyImageIcon(const std::string& iconPath) {
    // The prefix alone decides the source; a name with neither prefix is taken for a path.
    if (iconPath.starts_with("guild_icon_")) return ShowSprite(ControllerSprite::GetGuildIcon(iconPath));
    if (iconPath.starts_with("Icon_Hero_icn_")) return ShowSprite(ControllerSprite::Get(iconPath));
    auto picture = Assets::TryLoad<Picture>(iconPath);
    ShowLoading(!picture);
    if (picture) imageIcon->picture = picture;
}

void AvatarComponent::ShowFrameLevel(int level) {
    constexpr int highestLevel = 5;
    const bool hasFrame = level >= 1 && level <= highestLevel;
    // Outside the range the old frame sprite stays set and is merely hidden.
    if (hasFrame) imageFrame->sprite = ControllerSprite::GetGuildIconFrame(level);
    imageFrame->GetObject().SetActive(hasFrame);
}

void AvatarComponent::LoadAvatarBasedCharId(int characterId) {
    // Call this once the content manager exists.
    const CharacterData* character = ContentManager::Instance()->GetCharacterData(characterId);
    if (character) LoadAvatarBasedCharData(*character);
}

void AvatarComponent::LoadAvatarBasedCharData(const CharacterData& character) {
    ShowSprite(ControllerSprite::Get(character.GetAvatarName(false)));
}

void AvatarComponent::ShowSprite(std::string sprite) {
    ShowLoading(false);
    // A picture from an earlier path would otherwise stay set beside the new sprite.
    imageIcon->picture = nullptr;
    imageIcon->sprite = std::move(sprite);
}

void AvatarComponent::ShowLoading(bool isLoading) {
    if (loadingObject) loadingObject->SetActive(isLoading);
}

} // namespace game
