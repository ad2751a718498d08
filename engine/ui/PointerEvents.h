#pragma once
#include "engine/core/Destroyable.h"
#include "engine/core/SceneObject.h"

#include <glm/vec2.hpp>

namespace engine {

/// One finger or the mouse, as widgets see it. Places are on the canvas, y downwards; `UiRect::FromCanvas` turns them
/// into an object's own.
struct Pointer {
    int id = 0; // the mouse is 0, fingers count from 1
    glm::vec2 position{};
    glm::vec2 delta{}; // since its last event
    glm::vec2 pressedAt{};
    double time = 0;
    double pressedTime = 0;
    bool isDown = false;
    bool isDragging = false;
    Ref<SceneObject> over;    // the topmost object below it
    Ref<SceneObject> touched; // the topmost object where it was pressed
    Ref<SceneObject> pressed; // what took the press; none once a drag took the pointer from it
    Ref<SceneObject> dragged; // what takes the drag
};

// Implemented by components that want to hear pointers. A press, click, drag or scroll goes to the nearest object with
// a component for it, from the topmost one below the pointer upwards; entering and leaving is told to all on that way.

struct IPointerEnter {
    virtual ~IPointerEnter() = default;
    virtual void OnPointerEnter(const Pointer& pointer) = 0;
};
struct IPointerExit {
    virtual ~IPointerExit() = default;
    virtual void OnPointerExit(const Pointer& pointer) = 0;
};
struct IPointerDown {
    virtual ~IPointerDown() = default;
    virtual void OnPointerDown(const Pointer& pointer) = 0;
};
/// Told to whoever took the press, wherever the pointer is now.
struct IPointerUp {
    virtual ~IPointerUp() = default;
    virtual void OnPointerUp(const Pointer& pointer) = 0;
};
/// Pressed and released on the same object, unless a drag has begun for another one meanwhile.
struct IPointerClick {
    virtual ~IPointerClick() = default;
    virtual void OnPointerClick(const Pointer& pointer) = 0;
};
/// Begins once the pointer has moved `UiInput::dragThreshold`.
struct IDrag {
    virtual ~IDrag() = default;
    /// It, or something in it, was pressed: a list that glides stops.
    virtual void OnTouched(const Pointer& pointer) {}
    virtual void OnDragBegin(const Pointer& pointer) {}
    virtual void OnDrag(const Pointer& pointer) = 0;
    virtual void OnDragEnd(const Pointer& pointer) {}
    /// Whether it wants a drag in this direction; a list lets those across its own to the one around it.
    virtual bool TakesDrag(const Pointer& pointer) const { return true; }
};
/// Something dragged was let go above it; `pointer.dragged` is what. A thing that follows the finger must let pointers
/// through meanwhile, or it is itself what lies below.
struct IDrop {
    virtual ~IDrop() = default;
    virtual void OnDrop(const Pointer& pointer) = 0;
};
struct IScroll {
    virtual ~IScroll() = default;
    /// Wheel steps, right and up positive.
    virtual void OnScroll(const Pointer& pointer, glm::vec2 steps) = 0;
};

} // namespace engine
