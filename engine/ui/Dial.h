#pragma once
#include "engine/ui/Image.h"

namespace engine {

/// A disc or ring in one colour with a radial fill from the top: cooldowns and gauges on round buttons.
class Dial final : public Image {
public:
    float thickness = 0; // of a ring; 0 is a disc
    REFLECT_DERIVED(Dial, Image, thickness)

    Dial() { isRaycastTarget = false; }
    void Draw(Canvas& canvas, const Rect& area) override;
    bool Covers() const override { return false; }
};

} // namespace engine
