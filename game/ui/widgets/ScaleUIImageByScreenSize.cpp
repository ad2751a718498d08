#include "game/ui/widgets/ScaleUIImageByScreenSize.h"

namespace game {

void ScaleUIImageByScreenSize::OnEnabled() {
    const float spriteWidth = image->PreferredWidth();
    const float spriteHeight = image->PreferredHeight(spriteWidth);
    if (spriteWidth <= 0 || spriteHeight <= 0) return;

    const float ratio = spriteWidth / spriteHeight;
    const glm::vec2 room = parent->Size();
    const bool isByWidth = scaleType == ScaleType::ByWidth || (scaleType == ScaleType::Auto && room.x > room.y);
    image->GetRect().SetSize(isByWidth ? glm::vec2(room.x, room.x / ratio) : glm::vec2(room.y * ratio, room.y));
}

} // namespace game
