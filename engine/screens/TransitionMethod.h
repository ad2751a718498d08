#pragma once
#include "engine/core/Component.h"
#include "engine/ui/UiRect.h"

#include <typeinfo>
#include <vector>

namespace engine {

/// One timed change while it runs. Classes keep their spare ones for reuse and take them back in `Despawn`.
class TransitionState {
public:
    virtual ~TransitionState() = default;

    /// Whether there is a target that differs from what this state would set, so that copying it makes sense.
    virtual bool CanFill() const = 0;
    /// Takes over the target's present value.
    virtual void FillWithTarget() = 0;
    virtual void BeginWithTarget() {}
    /// From 0 to 1; exactly 1 comes once, at the end.
    virtual void UpdateWithTarget(float progress) = 0;
    virtual void Despawn() = 0;

    /// Runs the state for this long, as long as the target exists, and despawns it. Nothing else ends it.
    static void Register(TransitionState& state, Component& target, float seconds);
};

/// A timed change of one target, set up in a layout and played from a `TransitionList`.
class TransitionMethod : public Component {
public:
    REFLECT(TransitionMethod)

    virtual void Register() = 0;
    /// The class of component that it changes.
    virtual const std::type_info& GetTargetType() const = 0;
};

/// Plays its methods together: on a button at each click, on anything else when it is enabled.
class TransitionList final : public Component {
public:
    std::vector<Ref<TransitionMethod>> methods;
    REFLECT(TransitionList, methods)

    void Play();

    void OnCreated() override;
    void OnEnabled() override;
};

} // namespace engine
