#pragma once
#include "engine/screens/ScreenController.h"
#include "engine/ui/UiRect.h"

#include <cstdint>
#include <memory>
#include <string>

namespace game {

struct ItemDetailData;

/// On which side of the tapped item its details appear.
enum class TypeAppearItemDetail : std::int32_t { None, Left, Right, Below, Above };

struct ItemDetailPopupProperties : engine::WindowProperties {
    std::string itemID;
    int itemRarity = 0;
    engine::Ref<engine::UiRect> parent; // the tapped item
    TypeAppearItemDetail typeAppear = TypeAppearItemDetail::Right;
    std::shared_ptr<ItemDetailData> data; // fetched before the popup opens
};

} // namespace game
