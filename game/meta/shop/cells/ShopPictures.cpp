/*
 * Holds the drawing steps that the shop's cells share: pictures, currency icons, daily limits and
 * effects. Whatever can't be found is hidden or left out, so a cell can pass on the server's names
 * unchecked.
 */
#include "game/meta/shop/cells/ShopPictures.h"

#include "engine/assets/Instantiate.h"
#include "engine/data/TextFormat.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/ShopModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/GameItem.h"
#include "game/presentation/loading/GraphicLoader.h"
#include "game/ui/lookups/SpriteOr.h"

namespace game {

void ShowBundlePicture(engine::Image& image, const std::string& path) {
    image.sprite = path.empty() ? path : SpriteOr(path, "");
    image.GetObject().SetActive(!image.sprite.empty());
}

void ShowCurrencyIcon(engine::Image& image, int itemId) {
    const GameItem* item = ContentManager::Instance()->GetGameItem(itemId);
    ShowBundlePicture(image, item ? item->IconPath : "");
}

int ShowBundleLimit(const ShopBundleDataModel& bundle, engine::Text& text, engine::SceneObject& cover,
                    const std::string& format) {
    // With a Limit of 5 and two bought today, left is 3 and the text "3/5". With a Limit of 0 the
    // text and cover are hidden, and the returned value, 0 or less, doesn't mean sold out.
    const bool isLimited = bundle.Limit >= 1;
    // Today's count alone would offer a hero again on the day after the purchase.
    const int left = bundle.IsSoldOut ? 0 : bundle.Limit - bundle.TodayPurchasedCount();
    cover.SetActive(isLimited && left <= 0);
    text.GetObject().SetActive(isLimited);
    text.text = engine::FormatText(format, left, bundle.Limit);
    return left;
}

// path is a copy because the load can outlast the caller's string.
engine::Task<> AddBundleEffect(engine::SceneObject& holder, std::string path) {
    if (path.empty()) co_return;
    const auto effect = co_await Logged(GraphicLoader::Instance().LoadVfxAsync(path));
    // The first test covers a load that failed and was logged, the second one that gave no effect.
    if (effect && *effect) engine::Instantiate(**effect, &holder);
}

} // namespace game
