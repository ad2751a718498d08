#include "game/ui/widgets/BannerSafeArea.h"

#include "engine/ui/Display.h"
#include "engine/ui/UiRect.h"

namespace game {

int BannerSafeArea::BannerHeight(int screenHeight, float dotsPerInch) {
    constexpr float usualDotsPerInch = 160;
    int scale = static_cast<int>(std::nearbyint(dotsPerInch / usualDotsPerInch)); // halves to the even one
    if (screenHeight <= 400 * scale) return 32 * scale;
    return (screenHeight > 720 * scale ? 90 : 50) * scale;
}

void BannerSafeArea::OnLateFrame() {
    const engine::Display& display = *engine::display;
    float banner = BannerHeight(display.Size().height, display.dotsPerInch) / display.GetViewport().scale;
    GetObject().rect->Fill({.left = display.safeMargins.left,
                            .right = display.safeMargins.right,
                            .top = adsPosition == AdsPosition::TOP ? banner : 0,
                            .bottom = adsPosition == AdsPosition::BOTTOM ? banner : 0});
}

} // namespace game
