#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/assets/Reference.h"
#include "engine/core/App.h"
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/KeyFocus.h"

#include <glm/vec2.hpp>
#include <optional>
#include <string>
#include <vector>

namespace engine {

class Joystick;

/// The keys and mouse buttons of one stick, by the names of `KeyByName`. The game's are in `content/Keys.json`.
struct KeyBinding : DataAsset {
    using Names = std::vector<std::string>;
    Names up, down, left, right; // deflect the stick
    Names press;                 // hold it in its middle
    Names aim;                   // deflect it from the hero towards the cursor
    Names cancel;                // bring it back to its middle and let go, as a thumb does to call a skill off
    std::string caption;         // names them to the player; none: the letters of the four directions
    REFLECT(KeyBinding, up, down, left, right, press, aim, cancel, caption)

    /// As the player's keyboard shows them now: "W A S D", or "Z Q S D" on a French one.
    std::string Caption() const;
};

/// The object in the world that the cursor aims from: the player's hero. Without one it is the middle of the screen.
inline const PerApp<Ref<SceneObject>> aimOrigin;

/// Lets keys and the mouse work the `Joystick` on the same object. The stick gets the calls that a finger would cause,
/// and only while a finger could reach it.
///
///     {"name": "stickMove", "Joystick": {}, "StickKeys": {"binding": "Keys/Move"}}
class StickKeys : public Component, public IKeyUser {
public:
    Ref<KeyBinding> binding;
    float aimRange = 0;      // metres from the hero at which the cursor deflects the stick fully; 0: at any distance
    float leastAim = 0.35f;  // the smallest deflection while aiming; keeps the stick out of its dead zone
    float aimExponent = 1;   // the aimed distance grows with this power of the deflection
    Ref<SceneObject> keyCap; // optional; shows the caption in its text once a mouse has moved
    REFLECT(StickKeys, binding, aimRange, leastAim, aimExponent, keyCap)

    void OnStarted() override;
    std::vector<Key> KeysInUse() const override;

private:
    void ShowCaption();
    void FollowKeys();
    /// None when no key of the binding is held.
    std::optional<glm::vec2> WantedDeflection() const;
    glm::vec2 TowardsCursor() const;
    void Hold(Joystick& stick, glm::vec2 deflection);
    void Release(Joystick& stick, glm::vec2 deflection);
    void Cancel(Joystick& stick);

    bool isHolding = false;
    bool isDragging = false;
    bool isCancelled = false; // until all keys of the binding are up
    int interruptions = 0;    // of the held keys, when the stick was pressed
};

} // namespace engine
