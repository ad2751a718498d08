#pragma once
#include "engine/core/Destroyable.h"
#include "engine/core/Loop.h"
#include "engine/play/Finger.h"

#include <filesystem>
#include <functional>
#include <glm/vec2.hpp>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Joystick;
class SceneObject;

/// A step that a player could not have done, or did not see. Says what is on screen instead.
struct PlayFailure : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Plays the running app as a player would: it finds, presses and reads only what is visible, uncovered and on screen.
///
/// Things are named by object ("btnPlay"), by path ("lstOffers[2]/btnBuy": parts may skip objects between them, and [2]
/// takes the third match or child), or by what is written on them ("\"Insufficient Item\"", quotes optional). More than
/// one match is a failure; to be pressed, only what a finger reaches counts.
///
///     Play play;
///     play.Tap("btnPlay");
///     play.Shows("BattleWindow");
class Play {
public:
    /// Lets game time pass.
    void Run(double seconds);
    void Frame();
    /// Moves the clock on without frames, as when the device sleeps.
    void Pass(double hours);

    void Tap(std::string_view what);
    /// Presses the first of such things that a finger reaches; false when there is none.
    bool TapAny(std::string_view what);
    void Hold(std::string_view what, double seconds);
    /// From the middle of a thing, in units to the right and down.
    void Drag(std::string_view what, glm::vec2 by, double seconds = 0.2);
    void DragOnto(std::string_view what, std::string_view target, double seconds = 0.2);
    void TapAt(glm::vec2 place);
    /// Replaces what stands in a field.
    void Type(std::string_view field, std::string_view text);
    /// Presses and releases a key or a mouse button; `KeyByName` has the names.
    void Key(std::string_view name);
    void KeyDown(std::string_view name);
    void KeyUp(std::string_view name);
    void MoveCursor(glm::vec2 place);
    /// Deflects a `Joystick` (right and up, 1 is fully) with a finger of its own, which stays until `Release`.
    void Stick(std::string_view what, glm::vec2 deflection);
    void Release(std::string_view what);

    /// Whether a finger reaches such a thing.
    bool CanTap(std::string_view what) { return ReachFirst(what).has_value(); }

    void Shows(std::string_view what);
    void Hides(std::string_view what);
    /// Runs until it shows, at most `limit` seconds of game time.
    void WaitFor(std::string_view what, double limit = 10);
    void WaitUntil(const std::function<bool()>& condition, double limit = 10);
    void WaitUntilGone(std::string_view what, double limit = 10);

    bool IsShown(std::string_view what);
    /// All matches that a player sees, in the order in which they are drawn.
    std::vector<SceneObject*> FindAll(std::string_view what);
    SceneObject& Find(std::string_view what);
    /// What is written on a thing and below it.
    std::string TextOf(std::string_view what);

    void SavePicture(const std::filesystem::path& file);

    /// One line of a script, e.g. `tap btnPlay`; `PlaySteps` has the steps.
    void Step(std::string_view line);
    /// Plays a script. Within another one, its path starts at that one's folder.
    void Include(const std::filesystem::path& name);
    /// Runs a script and prints its steps; false when one failed.
    static bool RunFile(const std::filesystem::path& file);

    double frameLength = 1.0 / 60;

private:
    struct StickFinger {
        Ref<Joystick> stick;
        Finger finger{};
    };

    void DragFrom(glm::vec2 from, glm::vec2 to, double seconds);
    bool RunUntil(const std::function<bool()>& condition, double limit);
    glm::vec2 PlaceToPress(std::string_view what);
    std::optional<glm::vec2> ReachFirst(std::string_view what);

    std::map<std::string, StickFinger, std::less<>> stickFingers; // by the name that the stick was asked for with
    std::vector<std::filesystem::path> scripts;                   // that are being played, the outermost first
    std::function<void(std::string_view)> onStep;                 // told of each line of a script before it is played
};

} // namespace engine
