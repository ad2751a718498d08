#pragma once
#include "engine/ui/Graphic.h"

namespace game {

/// A row of stars in the middle of its rectangle, as large as fits. The first `count` of them are lit.
class Stars final : public engine::Graphic {
public:
    int count = 0;
    int max = 5;
    REFLECT_DERIVED(Stars, Graphic, count, max)

    void Draw(engine::Canvas& canvas, const engine::Rect& area) override;
    bool HearsPointers() const override { return false; }
    engine::Color StyleColor() const override;
};

} // namespace game
