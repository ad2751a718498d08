#pragma once
#include "engine/core/App.h"
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/input/InputEvent.h"
#include "engine/ui/PointerEvents.h"

#include <deque>
#include <map>
#include <string>

namespace engine {

class InputField;

/// Turns what the player does into clicks, drags and text on the widgets of all screens. Window, tests and scripted
/// play feed the same queue; it is worked off at the start of the next frame. One per app.
class UiInput {
public:
    void Feed(InputEvent event) { queue.push_back(std::move(event)); }
    /// Handles everything that was fed.
    void Process();

    /// The topmost object that hears pointers at a place on the canvas; none where nothing is.
    SceneObject* HitAt(glm::vec2 place) const;

    /// The back key, when neither an open field nor an open list took it.
    Event<> onBack;
    /// Every other key, when no field is being edited.
    Event<const KeyEvent&> onKey;

    /// The field that is being edited. Focus leaves it before a press reaches anything else.
    InputField* Focused() const { return focused.Get(); }
    void SetFocus(InputField* field);

    /// While one of these exists, pointers and keys are dropped.
    class [[nodiscard]] Lock {
    public:
        Lock();
        ~Lock();
        Lock(const Lock&) = delete;
        Lock& operator=(const Lock&) = delete;
    };
    bool IsLocked() const { return locks > 0; }

    /// Ends all presses and drags without a click, as when the app loses the screen.
    void CancelPointers();

    static constexpr float dragThreshold = 16; // units that a press may wander and still be a click

private:
    void Handle(const PointerEvent& event);
    void Handle(const WheelEvent& event);
    void Handle(const KeyEvent& event);
    void Handle(const TextEvent& event);
    void Handle(const AppEvent& event);

    void Press(Pointer& pointer);
    void Drag(Pointer& pointer);
    void BeginDrag(Pointer& pointer);
    void Release(Pointer& pointer, bool isCancelled);
    void SetOver(Pointer& pointer, SceneObject* over);
    bool CloseTopmost();

    std::deque<InputEvent> queue;
    std::map<int, Pointer> pointers;
    Ref<InputField> focused;
    int locks = 0;
};

inline const PerApp<UiInput> uiInput;

} // namespace engine
