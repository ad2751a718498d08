#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Image.h"

namespace game {

/// A bar that fills up: its picture is of the type `Filled`, or slides in from the left below a mask.
class ItemProgress : public engine::Component {
public:
    engine::Ref<engine::Image> imageFill;
    REFLECT(ItemProgress, imageFill)

    /// From 0 to 1. A sliding bar that overheats first runs full.
    void SetProgress(float progress, float seconds = 0, bool isOverHeat = false);
    float Process() const { return _progress; }

private:
    engine::Tween Slide(float progress, float seconds);

    float _progress = 0;
    engine::Tween moving;
};

} // namespace game
