#pragma once
#include "engine/screens/ScreenController.h"
#include "engine/ui/UiRect.h"
#include "game/ui/TypeAppearItemDetail.h"

#include <memory>
#include <string>

namespace game {

struct ItemDetailData;

struct ItemDetailPopupProperties : engine::WindowProperties {
    std::string itemID;
    int itemRarity = 0;
    engine::Ref<engine::UiRect> parent; // the tapped item
    TypeAppearItemDetail typeAppear = TypeAppearItemDetail::Right;
    std::shared_ptr<ItemDetailData> data; // fetched before the popup opens
};

} // namespace game
