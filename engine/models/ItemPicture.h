#pragma once
#include "engine/assets/DrawnPicture.h"
#include "engine/models/FigureLook.h"

namespace engine {

/// A picture of a thing, on a box of the theme if one is named: equipment and other items in lists. What a hand holds
/// lies across the picture, everything else stands upright.
///
///     "Graphics/Item": {"FrostSword": {"class": "ItemPicture", "box": "tile.blue", "item": {"shape": "Sword"}}}
class ItemPicture : public DrawnPicture {
public:
    ItemLook item;
    std::string box;
    REFLECT_DERIVED(ItemPicture, DrawnPicture, item, box)

    std::shared_ptr<Picture> Paint() const override;
};

} // namespace engine
