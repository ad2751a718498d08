#pragma once
#include "engine/core/App.h"
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// Keeps one of the objects that carry it switched on: the first one, for as long as its scene lasts.
class GameEventSystemManager final : public engine::Component {
public:
    REFLECT(GameEventSystemManager)

    static inline const engine::PerApp<engine::Ref<GameEventSystemManager>> Instance;

    void OnCreated() override;
};

} // namespace game
