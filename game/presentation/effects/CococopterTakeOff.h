#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

#include <functional>

namespace game {

class AttackableUnit;

/// Lifts a flying monster out of everybody's reach. It sits on a body part, so the take-off ends with the model.
class CococopterTakeOff final : public engine::Component {
public:
    REFLECT(CococopterTakeOff)

    /// The rise begins after `animDelay` and takes `moveDelay`, both in milliseconds. `onComplete` is not called when
    /// the owner already flies or dies on the way.
    void PlayAnim(AttackableUnit& owner, int animDelay, int moveDelay, std::function<void()> onComplete = {});

private:
    engine::Task<> Rise(engine::Ref<AttackableUnit> owner, int animDelay, int moveDelay,
                        std::function<void()> onComplete);
};

} // namespace game
