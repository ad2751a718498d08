#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// Keeps its object clear of notches at the sides, and of an advertisement above or below it.
class BannerSafeArea final : public engine::Component {
public:
    enum class AdsPosition : std::int32_t { NONE, TOP, BOTTOM };
    AdsPosition adsPosition = AdsPosition::NONE;
    REFLECT(BannerSafeArea, adsPosition)

    /// In pixels, for a screen of this height: advertisements come in three sizes.
    static int BannerHeight(int screenHeight, float dotsPerInch);

    void OnLateFrame() override;
};

REFLECT_NAMED_ENUM(BannerSafeArea::AdsPosition, NONE, TOP, BOTTOM)

} // namespace game
