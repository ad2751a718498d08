#pragma once
#include "engine/ui/Graphic.h"

namespace game {

/// The world of the game by night, behind the screens of its start: a full moon, and fruit that is awake.
class NightOrchard final : public engine::Graphic {
public:
    REFLECT_DERIVED(NightOrchard, Graphic)

    void Draw(engine::Canvas& canvas, const engine::Rect& area) override;
    bool HearsPointers() const override { return false; }
    bool Covers() const override { return true; }
};

} // namespace game
