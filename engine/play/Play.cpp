/*
 * Turns what a player would do into input events and frames. A press looks its target up with
 * `Finder`, picks a place where a finger reaches it, feeds pointer events to `uiInput` and runs
 * frames so that the app reacts. Checks and waits ask `Finder` afresh for what is visible now, and
 * a step that can't be done throws a `PlayFailure`. `stickFingers` carries held sticks from one
 * call to the next, so other inputs can go on meanwhile.
 */
#include "engine/play/Play.h"

#include "engine/core/App.h"
#include "engine/core/Time.h"
#include "engine/play/Finder.h"
#include "engine/ui/Display.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Joystick.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiParts.h"
#include "engine/ui/UiRect.h"

#include <algorithm>

namespace engine {
namespace {

void FeedKey(std::string_view name, bool isDown) {
    std::optional<Key> key = KeyByName(name);
    if (!key) throw PlayFailure(fmt::format("there is no key '{}'", name));
    // The left mouse button is a pointer rather than a key: it goes down or up where the cursor
    // is, or in the middle of the screen as long as there is no cursor.
    if (key != Key::MouseLeft) return uiInput->Feed(KeyEvent{.key = *key, .isDown = isDown});
    uiInput->Feed(PointerEvent{.phase = isDown ? PointerEvent::Phase::Down : PointerEvent::Phase::Up,
                               .position = uiInput->Cursor().value_or(display->ScreenArea().Center()),
                               .time = Time::UnscaledNow()});
}

/// A place where a finger reaches the thing itself, as near to its middle as possible.
std::optional<glm::vec2> FreePlace(const SceneObject& object, const Rect& area) {
    // A hit on another object counts when one of the two is below the other, so a part of the
    // thing doesn't pass for a cover.
    return FindFreePlace(
        area, [&](const SceneObject& hit) { return &hit == &object || hit.IsBelow(object) || object.IsBelow(hit); });
}

PlayFailure Ambiguous(std::string_view what, const std::vector<SceneObject*>& found, const Finder& finder) {
    std::string paths;
    for (const SceneObject* object : found) paths += (paths.empty() ? "" : ", ") + finder.PathOf(*object);
    return PlayFailure(fmt::format("{} is on screen {} times: {}", what, found.size(), paths));
}

void Point(PointerEvent::Phase phase, glm::vec2 place, int pointer = 1) {
    uiInput->Feed(PointerEvent{.pointer = pointer, .phase = phase, .position = place, .time = Time::UnscaledNow()});
}

} // namespace

void Play::Frame() {
    App::Current().GetLoop().RunFrame(frameLength);
}
void Play::Run(double seconds) {
    App::Current().GetLoop().Run(seconds, frameLength);
}

void Play::Pass(double hours) {
    if (!App::Current().HasVirtualTime() || hours < 0) throw PlayFailure("only virtual time passes, and only forwards");
    App::Current().GetClock().Advance(hours * 3600);
    Frame();
}

std::vector<SceneObject*> Play::FindAll(std::string_view what) {
    return Finder().FindAll(what);
}
bool Play::IsShown(std::string_view what) {
    return !FindAll(what).empty();
}

SceneObject& Play::Find(std::string_view what) {
    Finder finder;
    std::vector<SceneObject*> found = finder.FindAll(what);
    if (found.empty()) throw PlayFailure(fmt::format("{} is not on screen; there is {}", what, finder.Overview()));
    if (found.size() > 1) throw Ambiguous(what, found, finder);
    return *found.front();
}

/// Where a finger reaches the only such thing that isn't covered.
glm::vec2 Play::PlaceToPress(std::string_view what) {
    Finder finder;
    std::vector<SceneObject*> found = finder.FindAll(what);
    // With fewer than two matches, `Find` returns the one or throws with a list of what is on
    // screen. Two or more are not yet a failure: of three `btnBuy` with two covered, the third is
    // pressed.
    if (found.size() < 2) found = {&Find(what)};
    std::vector<SceneObject*> reached;
    glm::vec2 place{};
    for (SceneObject* object : found) {
        auto free = FreePlace(*object, finder.VisibleArea(*object));
        if (!free) continue;
        place = *free;
        reached.push_back(object);
    }
    if (reached.size() > 1) throw Ambiguous(what, reached, finder);
    if (reached.size() == 1) return place;
    // Nothing was reached, so whatever is hit at the middle of the first match is named as the
    // cover.
    SceneObject* above = uiInput->HitAt(finder.VisibleArea(*found.front()).Center());
    throw PlayFailure(above ? fmt::format("{} is covered by {}", what, finder.PathOf(*above))
                            : fmt::format("{} can't be pressed: nothing there hears the player", what));
}

void Play::TapAt(glm::vec2 place) {
    Point(PointerEvent::Phase::Down, place);
    Frame();
    Point(PointerEvent::Phase::Up, place);
    Frame();
}

void Play::Tap(std::string_view what) {
    TapAt(PlaceToPress(what));
}

std::optional<glm::vec2> Play::ReachFirst(std::string_view what) {
    Finder finder;
    for (const SceneObject* object : finder.FindAll(what)) {
        if (const auto place = FreePlace(*object, finder.VisibleArea(*object))) return place;
    }
    return std::nullopt;
}

bool Play::TapAny(std::string_view what) {
    const auto place = ReachFirst(what);
    if (place) TapAt(*place);
    return place.has_value();
}

void Play::Hold(std::string_view what, double seconds) {
    glm::vec2 place = PlaceToPress(what);
    Point(PointerEvent::Phase::Down, place);
    Run(seconds);
    Point(PointerEvent::Phase::Up, place);
    Frame();
}

void Play::Drag(std::string_view what, glm::vec2 by, double seconds) {
    glm::vec2 from = PlaceToPress(what);
    DragFrom(from, from + by, seconds);
}

void Play::DragOnto(std::string_view what, std::string_view target, double seconds) {
    glm::vec2 from = PlaceToPress(what);
    // The target must be the only match, but it just has to be visible, not reachable.
    DragFrom(from, Finder().VisibleArea(Find(target)).Center(), seconds);
}

void Play::DragFrom(glm::vec2 from, glm::vec2 to, double seconds) {
    Point(PointerEvent::Phase::Down, from);
    Frame();
    // At 60 frames a second, 0.21 seconds are 12.6 frames, cut to 12 moves. Even 0 seconds give
    // two, one halfway and one at the end, so the app sees a movement before the release.
    int steps = std::max(static_cast<int>(seconds / frameLength), 2);
    for (int step = 1; step <= steps; ++step) {
        Point(PointerEvent::Phase::Move, glm::mix(from, to, static_cast<float>(step) / steps));
        Frame();
    }
    Point(PointerEvent::Phase::Up, to);
    Frame();
}

void Play::Type(std::string_view field, std::string_view text) {
    Tap(field);
    if (!uiInput->Focused()) throw PlayFailure(fmt::format("{} can't be edited", field));
    // Selects all and deletes it, then types, all within one frame. `engine::Key` is written out
    // because inside this class `Key` is the method.
    uiInput->Feed(KeyEvent{.key = engine::Key('A'), .control = true});
    uiInput->Feed(KeyEvent{.key = engine::Key::Backspace});
    uiInput->Feed(TextEvent{std::string(text)});
    Frame();
}

void Play::Key(std::string_view name) {
    FeedKey(name, true);
    // No frame runs between the two, so press and release arrive together; `KeyDown` followed by
    // `KeyUp` takes two frames.
    KeyUp(name);
}
void Play::KeyDown(std::string_view name) {
    FeedKey(name, true);
    Frame();
}
void Play::KeyUp(std::string_view name) {
    FeedKey(name, false);
    Frame();
}

void Play::MoveCursor(glm::vec2 place) {
    uiInput->Feed(CursorEvent{place});
    // While something is held, the move goes out as a pointer's move too. It is pointer 0 here,
    // whereas taps and drags use 1.
    if (uiInput->HeldAt()) Point(PointerEvent::Phase::Move, place, 0);
    Frame();
}

void Play::Stick(std::string_view what, glm::vec2 deflection) {
    auto held = stickFingers.find(what);
    // A finger already on the stick is used again, without asking whether the stick can still be
    // reached. If the joystick is gone since, its entry is replaced by a new finger on the stick
    // that has this name now.
    if (held == stickFingers.end() || !held->second.stick) {
        const glm::vec2 place = PlaceToPress(what);
        Joystick* stick = Find(what).GetInChildren<Joystick>();
        if (!stick) throw PlayFailure(fmt::format("{} is no stick", what));
        held = stickFingers.insert_or_assign(std::string(what), StickFinger{.stick = stick}).first;
        held->second.finger.PutDown(place);
    }
    held->second.finger.Deflect(*held->second.stick, deflection);
    Frame();
}

void Play::Release(std::string_view what) {
    auto held = stickFingers.find(what);
    // The name must be the one given to `Stick`; another name for the same joystick isn't found.
    if (held == stickFingers.end()) throw PlayFailure(fmt::format("{} is not held", what));
    held->second.finger.Lift();
    stickFingers.erase(held);
    Frame();
}

void Play::Shows(std::string_view what) {
    Finder finder;
    if (finder.FindAll(what).empty()) {
        throw PlayFailure(fmt::format("{} is not on screen; there is {}", what, finder.Overview()));
    }
}
void Play::Hides(std::string_view what) {
    if (IsShown(what)) throw PlayFailure(fmt::format("{} is on screen", what));
}

bool Play::RunUntil(const std::function<bool()>& condition, double limit) {
    double end = Time::UnscaledNow() + limit;
    // The condition comes first: if it holds already, no frame runs, and after the last frame it
    // is tested once more before the wait is given up.
    while (!condition()) {
        if (Time::UnscaledNow() >= end) return false;
        Frame();
    }
    return true;
}
void Play::WaitUntil(const std::function<bool()>& condition, double limit) {
    if (!RunUntil(condition, limit)) throw PlayFailure(fmt::format("nothing changed within {} seconds", limit));
}
void Play::WaitFor(std::string_view what, double limit) {
    // No frame has passed since the last test, so `Shows` fails here, and its message tells what
    // is on screen instead.
    if (!RunUntil([&] { return IsShown(what); }, limit)) Shows(what);
}
void Play::WaitUntilGone(std::string_view what, double limit) {
    if (!RunUntil([&] { return !IsShown(what); }, limit)) Hides(what);
}

std::string Play::TextOf(std::string_view what) {
    return Finder().TextOf(Find(what));
}

void Play::SavePicture(const std::filesystem::path& file) {
    display->SavePicture(file);
}

} // namespace engine
