#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// Layouts may carry it, but it moves nothing: places change with `SlideTransition` or a tween.
class AnchorPosTransition final : public engine::Component {
public:
    REFLECT(AnchorPosTransition)
};

} // namespace game
