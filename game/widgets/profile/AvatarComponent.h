#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/Image.h"

#include <string>

namespace game {

struct CharacterData;

/// The picture of a guild or a player, in the frame of the guild's level.
class AvatarComponent final : public engine::Component {
public:
    engine::Ref<engine::Image> imageSelection, imageFrame, imageIcon;
    engine::Ref<engine::SceneObject>
        loadingObject; // optional; covers the former picture when the new one can't be loaded
    REFLECT(AvatarComponent, imageSelection, imageFrame, imageIcon, loadingObject)

    /// A built-in guild icon or player's avatar by its name, or any picture by its path.
    void ApplyImageIcon(const std::string& iconPath);
    /// Levels 1 to 5 have a frame.
    void ShowFrameLevel(int level);
    void SetSelected(bool isSelected) { imageSelection->GetObject().SetActive(isSelected); }
    /// An unknown id changes nothing.
    void LoadAvatarBasedCharId(int characterId);
    void LoadAvatarBasedCharData(const CharacterData& character);

private:
    void ShowSprite(std::string sprite);
    void ShowLoading(bool isLoading);
};

} // namespace game
