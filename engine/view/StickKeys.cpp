/*
 * Works an on-screen joystick from keys and the mouse by sending it the pointer calls that a
 * finger would cause. Once a frame, after input, FollowKeys turns the held keys or the cursor into
 * a wanted deflection and passes control to Hold, Release or Cancel. isHolding and isDragging
 * carry a press from one frame to the next, so that the stick gets a press, then drags, then a
 * lift. Key names are looked up anew at each use.
 */
#include "engine/view/StickKeys.h"

#include "engine/core/Faults.h"
#include "engine/core/Loop.h"
#include "engine/core/Maths.h"
#include "engine/core/Time.h"
#include "engine/input/SdlInput.h"
#include "engine/ui/Display.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiInput.h"
#include "engine/view/Camera.h"

#include <algorithm>
#include <set>

namespace engine {
namespace {

constexpr int keyboardPointer = -1;
const PerApp<std::set<std::string>> unknownKeys; // each is reported once

// An empty list counts as not held. A name that is no key is skipped, so the other names of the
// list still work; insert tells whether it is new, which keeps a bad name from being reported
// every frame.
bool IsAnyHeld(const KeyBinding::Names& names) {
    return std::ranges::any_of(names, [](const std::string& name) {
        std::optional<Key> key = KeyByName(name);
        if (!key && unknownKeys->insert(name).second) Faults::Report("A key binding names '{}', which is no key", name);
        return key && uiInput->Keys().IsHeld(*key);
    });
}

// Asks what a finger would hit at the stick's middle. The stick's own object or one below it
// counts; anything else found there, such as a window on top, blocks the keys too.
bool IsReachable(const Joystick& stick) {
    const SceneObject* hit = uiInput->HitAt(stick.FingerPlace({0, 0}));
    return stick.IsInteractable() && hit && (hit == &stick.GetObject() || hit->IsBelow(stick.GetObject()));
}

// pressedAt stays in the middle whatever the deflection, so the stick measures each drag from
// there.
Pointer FingerOn(const Joystick& stick, glm::vec2 deflection) {
    return {.id = keyboardPointer,
            .position = stick.FingerPlace(deflection),
            .pressedAt = stick.FingerPlace({0, 0}),
            .time = Time::UnscaledNow(),
            .isDown = true};
}

/// Metres on the ground from a point to what lies under a place on the canvas: to the screen's right, and up it.
glm::vec2 GroundOffset(const Camera& camera, const glm::vec3& from, glm::vec2 place) {
    // Meets the ground at the height of `from`, so the offset has no vertical part. The second
    // result is the way along the camera's right turned by a quarter: with right at (1, 0, 0), a
    // way of (3, 0, 4) gives (3, 4).
    const glm::vec3 way = camera.GetProjection().OnGround(place, from.y) - from;
    const glm::vec3 right = camera.GetTransform().Right();
    return {way.x * right.x + way.z * right.z, way.z * right.x - way.x * right.z};
}

} // namespace

std::string KeyBinding::Caption() const {
    if (!caption.empty()) return caption;
    std::string letters;
    // Only the first key of each direction is named, in the order that reads "W A S D". Directions
    // without a known key are left out.
    for (const Names* way : {&up, &left, &down, &right}) {
        const std::optional<Key> key = way->empty() ? std::nullopt : KeyByName(way->front());
        if (key) letters += (letters.empty() ? "" : " ") + LetterAt(*key);
    }
    return letters;
}

void StickKeys::OnStarted() {
    // Right after the input is handled, so that a key acts in the same frame as a finger would.
    App::Current().GetLoop().onInput.Add(this, &StickKeys::FollowKeys);
}

std::vector<Key> StickKeys::KeysInUse() const {
    std::vector<Key> keys;
    const Joystick* stick = GetComponent<Joystick>();
    // Keys count as in use only while the stick could be worked, so a covered or inactive one
    // claims none.
    if (!binding || !stick || !stick->IsActive() || !IsReachable(*stick)) return keys;
    for (const auto* names : {&binding->up, &binding->down, &binding->left, &binding->right, &binding->press,
                              &binding->aim, &binding->cancel}) {
        for (const std::string& name : *names) {
            if (const std::optional<Key> key = KeyByName(name)) keys.push_back(*key);
        }
    }
    return keys;
}

void StickKeys::ShowCaption() {
    // Runs every frame, so the caption follows a change of keyboard layout. FollowKeys has checked
    // the binding before.
    if (!keyCap || !uiInput->Cursor()) return;
    keyCap->SetActive(true);
    if (Text* text = keyCap->GetInChildren<Text>()) text->text = binding->Caption();
}

void StickKeys::FollowKeys() {
    Joystick* stick = GetComponent<Joystick>();
    if (!IsActive() || !binding || !stick || !stick->IsActive()) return;
    ShowCaption();

    const std::optional<glm::vec2> wanted = WantedDeflection();
    // Once set, this lasts until no key wants a deflection. Otherwise letting go of the cancel key
    // with a direction still held would press the stick again.
    isCancelled = wanted && (isCancelled || IsAnyHeld(binding->cancel));
    // The count was noted at the press. If it was 3 then and is 4 now, the keys were interrupted
    // in between, and the stick is called off rather than released as if the player had let go.
    const bool wasInterrupted = isHolding && interruptions != uiInput->Keys().Interruptions();
    if (!wanted && !isHolding) return;
    if (isCancelled || wasInterrupted || !IsReachable(*stick)) return Cancel(*stick);
    // With no key held there is no wanted deflection any more, so the finger lifts where the stick
    // last pointed.
    wanted ? Hold(*stick, *wanted) : Release(*stick, stick->Direction());
}

std::optional<glm::vec2> StickKeys::WantedDeflection() const {
    // Aiming takes precedence over the direction keys.
    if (IsAnyHeld(binding->aim)) return TowardsCursor();
    const bool up = IsAnyHeld(binding->up), down = IsAnyHeld(binding->down);
    const bool left = IsAnyHeld(binding->left), right = IsAnyHeld(binding->right);
    if (!up && !down && !left && !right && !IsAnyHeld(binding->press)) return std::nullopt;
    const glm::vec2 way(int(right) - int(left), int(up) - int(down));
    // Opposite keys cancel out, and a diagonal is no longer than a straight way: up and right give
    // (1, 1) / 1.41, about (0.71, 0.71). The lower bound of 1 avoids a division by zero when only
    // `press` is held.
    return way / std::max(glm::length(way), 1.0f);
}

glm::vec2 StickKeys::TowardsCursor() const {
    const std::optional<glm::vec2> cursor = uiInput->Cursor();
    if (!cursor) return {0, 0};
    const Camera* camera = Camera::Main();
    const bool isInWorld = camera && *aimOrigin;
    // Without a camera or a hero, the way is taken from the middle of the screen; its y is flipped
    // because the canvas counts downwards and the stick upwards.
    const glm::vec2 way = isInWorld ? GroundOffset(*camera, (*aimOrigin)->GetTransform().Position(), *cursor)
                                    : (*cursor - display->ScreenArea().Center()) * glm::vec2(1, -1);
    const float distance = glm::length(way);
    // A cursor right on the origin has no direction, and dividing by its distance would fail, so
    // the stick points up slightly.
    if (distance < 1e-4f) return {0, leastAim};
    if (!isInWorld || aimRange <= 0) return way / distance;
    // The root undoes the power by which the aimed distance grows. With aimRange 8 and aimExponent
    // 2, a cursor 2 metres away gives the root of 0.25, a deflection of 0.5; from 8 metres on it
    // stays 1.
    return way / distance * std::clamp(std::pow(distance / aimRange, 1 / aimExponent), leastAim, 1.0f);
}

void StickKeys::Hold(Joystick& stick, glm::vec2 deflection) {
    if (!std::exchange(isHolding, true)) {
        interruptions = uiInput->Keys().Interruptions();
        stick.OnPointerDown(FingerOn(stick, {0, 0}));
    }
    // Holding in the middle is a press without a drag. Once a drag has begun, a zero deflection is
    // still passed on, or the stick would not return to its middle.
    if (!isDragging && deflection == glm::vec2(0)) return;
    const Pointer finger = FingerOn(stick, deflection);
    if (!std::exchange(isDragging, true)) stick.OnDragBegin(finger);
    stick.OnDrag(finger);
}

void StickKeys::Release(Joystick& stick, glm::vec2 deflection) {
    // The lift comes before the end of the drag, and OnDragEnd is sent only if a drag had begun.
    isHolding = false;
    const Pointer finger = FingerOn(stick, deflection);
    stick.OnPointerUp(finger);
    if (std::exchange(isDragging, false)) stick.OnDragEnd(finger);
}

void StickKeys::Cancel(Joystick& stick) {
    if (!isHolding) return;
    // The drag moves the stick to its cancelling deflection before the lift, so that it is already
    // there when the finger goes.
    stick.OnDrag(FingerOn(stick, stick.CancellingDeflection()));
    Release(stick, stick.CancellingDeflection());
}

} // namespace engine
