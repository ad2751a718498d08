#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/Component.h"
#include "engine/core/Task.h"

namespace game {

class GraphicObject;
struct CharacterDieParameters;

/// How a unit's own model shows that it was hit or killed.
class AVisualEffectFeedBack : public engine::Component {
public:
    engine::Ref<GraphicObject> graphicObject;

    virtual engine::Task<> PlayHitEffectAsync(GraphicObject& target) = 0;
    virtual engine::Task<> PlayDeathEffectAsync(const CharacterDieParameters& death) = 0;
};

} // namespace game
