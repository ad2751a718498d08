#pragma once
#include "engine/assets/Reference.h"
#include "engine/assets/Variables.h"
#include "engine/core/Event.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/UiRect.h"

namespace game {

/// A stick of the battle's HUD: tells its listeners of presses, drags, holds and releases. The movement stick is one.
///
///     stick->OnDragEvent.Add(this, &InGameWindow::OnMoveDrag);    // void OnMoveDrag(ModifiedJoystick& stick)
class ModifiedJoystick : public engine::Joystick {
public:
    float minimumDragDistance = 0;     // radius of the drag dead zone, as a fraction of the full deflection
    float minimumHoldDuration = 0.15f; // seconds without a drag until a press is a hold
    /// When on, a drag is reported every frame, also while the finger rests or is back in the dead zone.
    engine::Ref<engine::BoolVariable> useSmoothInput;
    engine::Ref<engine::FloatVariable> smoothInputSpeed; // fraction of the gap that a second closes
    REFLECT_DERIVED(ModifiedJoystick, Joystick, minimumDragDistance, minimumHoldDuration, useSmoothInput,
                    smoothInputSpeed)

    using Listeners = engine::Event<ModifiedJoystick&>;
    Listeners OnPointerDownEvent;
    Listeners OnDragEvent;
    Listeners OnPointerHold; // every frame of a hold
    Listeners OnPointerUpEvent;
    Listeners OnJoystickClear;

    /// The latest drag ended inside the drag dead zone.
    bool HandleInDeadZone = false;

    bool IsHolding() const { return isHolding; }
    /// Follows `Direction` with a lag while smoothing is on.
    glm::vec2 SmoothedDirection() const { return currentInput; }
    float MinimumDragZone() const { return minimumDragDistance; }
    void SetMinimumDragZone(float radius) { minimumDragDistance = std::abs(radius); }

    /// Forgets the press without reporting a release.
    virtual void Clear();
    /// Pulses the stick, or its first child, until it is pressed or hidden.
    virtual void Emphase(bool isUseChild);

    void OnPointerDown(const engine::Pointer& pointer) override;
    void OnDrag(const engine::Pointer& pointer) override;
    void OnPointerUp(const engine::Pointer& pointer) override;
    void OnFrame() override;
    void OnDisabled() override;

protected:
    virtual void InterpolateSmoothInput();
    virtual void UpdateHolding();
    void LetGo();

private:
    bool IsSmooth() const { return useSmoothInput && useSmoothInput->Value(); }
    void StopEmphasis();

    glm::vec2 currentInput{0};
    bool isHolding = false;
    bool isDragged = false; // the press has left the drag dead zone at least once
    float currentHoldTime = 0;

    engine::Tween emphasis;
    engine::Ref<engine::SceneObject> emphasized;
    glm::vec3 restingScale{1};
};

} // namespace game
