#pragma once
#include "engine/data/Reflect.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/PointerEvents.h"

namespace engine {

/// Base of everything that a player operates. The box on the same object shows its state: pressed it sinks, disabled it
/// turns grey.
class Widget : public Visual, public IPointerDown, public IPointerUp {
public:
    bool interactable = true;
    REFLECT(Widget, interactable)

    /// Whether it can be operated now: it, and every group around it.
    bool IsInteractable() const;
    bool IsPressed() const { return isPressed && IsInteractable(); }
    /// Lit up: the chosen tab, the field being edited.
    virtual bool IsLit() const { return false; }

    bool HearsPointers() const override { return true; }
    void OnPointerDown(const Pointer& pointer) override;
    void OnPointerUp(const Pointer& pointer) override;
    void OnDisabled() override { isPressed = false; }

private:
    bool isPressed = false;
};

} // namespace engine
