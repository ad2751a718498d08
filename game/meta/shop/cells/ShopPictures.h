#pragma once
#include "engine/core/Task.h"

#include <cstdint>
#include <string>
#include <vector>

namespace engine {
class Image;
class SceneObject;
class Text;
} // namespace engine

// What the shop's cells share. The server names their pictures and effects, so any of them may be unknown here.

namespace game {

struct ShopBundleDataModel;

/// An unknown picture hides the image.
void ShowBundlePicture(engine::Image& image, const std::string& path);
/// An item without a row hides the image.
void ShowCurrencyIcon(engine::Image& image, int itemId);
/// Adds one more instance of the effect once it has loaded. An empty path names none.
engine::Task<> AddBundleEffect(engine::SceneObject& holder, std::string path);

/// Tells how many of a limited bundle are left today, and covers what is sold out. Returns what is left.
int ShowBundleLimit(const ShopBundleDataModel& bundle, engine::Text& text, engine::SceneObject& cover,
                    const std::string& format = "{0}/{1}");

inline std::int32_t FirstAmount(const std::vector<std::int32_t>& amounts) {
    return amounts.empty() ? 0 : amounts.front();
}

} // namespace game
