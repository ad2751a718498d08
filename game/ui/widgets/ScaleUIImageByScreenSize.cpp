/*
 * Sizes the image from its parent once each time it is enabled, keeping the sprite's proportions.
 */
#include "game/ui/widgets/ScaleUIImageByScreenSize.h"

namespace game {

void ScaleUIImageByScreenSize::OnEnabled() {
    float spriteWidth = image->PreferredWidth();
    float spriteHeight = image->PreferredHeight(spriteWidth);
    if (spriteWidth <= 0 || spriteHeight <= 0) return;

    float ratio = spriteWidth / spriteHeight;
    glm::vec2 room = parent->Size();
    bool isByWidth = scaleType == ScaleType::ByWidth || (scaleType == ScaleType::Auto && room.x > room.y);
    // A 200 by 100 sprite has ratio 2: a 1000 by 800 parent gives 1000 by 500 by width, 1600 by
    // 800 by height.
    image->GetRect().SetSize(isByWidth ? glm::vec2(room.x, room.x / ratio) : glm::vec2(room.y * ratio, room.y));
}

} // namespace game
