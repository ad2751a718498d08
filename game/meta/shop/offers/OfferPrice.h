#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/meta/shop/cells/ShopPictures.h"

namespace game {

struct ShopBundleDataModel;

/// "USD 9.99" for a bundle of the store; else the bare number, beside the icon of what it is paid with.
void ShowOfferPrice(const ShopBundleDataModel& bundle, engine::Text& price, engine::Image& currency);

} // namespace game
