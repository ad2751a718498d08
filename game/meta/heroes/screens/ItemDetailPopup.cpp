/*
 * Fills a popup with an item's texts and icon and places its bubble beside an anchor, inside the
 * screen. OnPropertiesSet does both once per set of properties; OnFrame then closes the popup when
 * a press lands outside the bubble.
 */
#include "game/meta/heroes/screens/ItemDetailPopup.h"

#include "engine/data/Numbers.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiRect.h"
#include "game/backend/models/HeroModels.h"

#include <algorithm>

using namespace engine;

namespace game {

void ItemDetailPopup::OnPropertiesSet() {
    const ItemDetailPopupProperties& item = Properties();
    if (!item.data) return;
    txtName->text = item.data->Name;
    txtType->text = item.data->Type;
    txtDes->text = item.data->Description;
    itemInfo->SetData(ParseNumber<int>(item.itemID).value_or(0), item.itemRarity);
    if (item.parent) PlaceBeside(*item.parent, item.typeAppear);
}

void ItemDetailPopup::PlaceBeside(const UiRect& anchor, TypeAppearItemDetail side) {
    const bool isRight = side == TypeAppearItemDetail::Right;
    const bool isLower = isRight || side == TypeAppearItemDetail::Left;
    const UiRect& screen = *bubble->Parent();
    const glm::vec2 size = bubble->Size();
    glm::vec2 corner = screen.FromCanvas(anchor.ToCanvas({0, 0})) + screen.pivot * screen.Size(); // the lower left one
    // With an anchor 100 wide and a bubble 300 wide, the corner moves by +50 to the right or -350
    // to the left.
    corner.x += isRight ? anchor.Width() / 2 : -anchor.Width() / 2 - size.x;
    if (isLower) corner.y -= anchor.Height();
    // The lower bound is applied last, so a bubble larger than the screen starts at 0.
    bubble->Pin({0, 0}, glm::max(glm::min(corner, screen.Size() - size), glm::vec2(0)), size);
}

void ItemDetailPopup::OnFrame() {
    const auto held = uiInput->HeldAt();
    if (held && IsVisible() && !bubble->CanvasArea().Contains(*held)) UI_Close();
}

} // namespace game
