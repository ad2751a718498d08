/*
 * Fills a price button in two forms, of which the one with a currency builds on the plain one.
 */
#include "game/widgets/kit/PriceButton.h"

#include "engine/core/SceneObject.h"
#include "engine/data/TextFormat.h"
#include "engine/ui/Theme.h"
#include "game/ui/lookups/ControllerSprite.h"

namespace game {

void PriceButton::SetPrice(int itemId, std::int64_t price, std::int64_t owned) {
    // Has to come first: it hides the icon and clears the colour, so a red left from an earlier
    // price goes away.
    SetPrice(engine::FormatNumber(price, "N0"));
    imageCurrency->sprite = ControllerSprite::GetResourceIcon(itemId);
    imageCurrency->GetObject().SetActive(true);
    if (owned < price) textPrice->color = engine::theme->ColorOf("red");
}

void PriceButton::SetPrice(std::string price) {
    textPrice->text = std::move(price);
    textPrice->color.reset();
    imageCurrency->GetObject().SetActive(false);
}

} // namespace game
