/*
 * Switches the images of a guild's sign on and off and picks their sprites. Both methods decide
 * whether the border shows, so the later call wins: SetFrame(6) after SetStyle hides it, and
 * another SetStyle with a symbol brings it back.
 */
#include "game/ui/widgets/ItemGuildIcon.h"

#include "engine/core/SceneObject.h"
#include "game/ui/lookups/ControllerSprite.h"

namespace game {
namespace {

constexpr int lastFrame = 5;

} // namespace

void ItemGuildIcon::SetStyle(const std::string& symbol) {
    bool hasGuild = !symbol.empty();
    imageIcon->GetObject().SetActive(hasGuild);
    imageBorder->GetObject().SetActive(hasGuild);
    imageNoGuild->GetObject().SetActive(!hasGuild);
    if (hasGuild) imageIcon->sprite = ControllerSprite::GetGuildIcon(symbol);
}

void ItemGuildIcon::SetFrame(int index) {
    bool hasFrame = index >= 0 && index <= lastFrame;
    imageBorder->GetObject().SetActive(hasFrame);
    if (hasFrame) imageBorder->sprite = ControllerSprite::GetGuildIconFrame(index);
}

} // namespace game
