/*
 * Plays the running app with random inputs until the count is reached or something goes wrong.
 * Play draws an act by weight, the act feeds events to uiInput, and RunFrames moves the app on and
 * checks each frame for faults and for a block that lasts too long. The acts note themselves in a
 * short memory, which Fail puts into the PlayFailure it throws. All choices come from one
 * generator, seeded once from Random.
 */
#include "engine/play/Monkey.h"

#include "engine/core/Faults.h"
#include "engine/core/Random.h"
#include "engine/core/Scenes.h"
#include "engine/core/Time.h"
#include "engine/device/Device.h"
#include "engine/play/Finder.h"
#include "engine/play/PlaySteps.h"
#include "engine/screens/AnimatedContainer.h"
#include "engine/ui/Display.h"
#include "engine/ui/UiInput.h"
#include "engine/ui/UiRect.h"

#include <deque>
#include <fmt/ranges.h>
#include <random>
#include <ranges>

namespace engine {
namespace {

constexpr double monkeyFrame = 0.05; // seconds
// Just under a minute, because a loading screen that nobody closes gives up by itself after one.
constexpr double longestBlock = 59.5;
constexpr std::size_t rememberedInputs = 20;
// Finger starts counting at 2, so sticks held by a Finger don't get mixed up with these taps.
constexpr int monkeyFinger = 1;

constexpr std::string_view monkeyKeys[]{"back", "back", "enter", "tab", "backspace", "left", "up", "w",         "a",
                                        "s",    "d",    "space", "1",   "2",         "3",    "4",  "mouseright"};
constexpr std::string_view monkeyTexts[]{
    "a", "0", "7", "-1", "0.5", "99999999999999999999", " ", "ann@example.org", "Đêm hội 🏮", "<color=red>{0}%s\"\\",
};

/// The innermost window, popup, view or panel around an object, after its scene.
std::string ScreenAround(const SceneObject* object) {
    const std::string& scene = App::Current().GetScenes().Active().Name();
    for (const SceneObject* around = object; around; around = around->Parent()) {
        if (around->GetComponent<AnimatedContainer>() || !around->Parent())
            return fmt::format("{} {}", scene, around->Name());
    }
    return scene + " nothing";
}

class Monkey {
public:
    void Play(int inputs);

private:
    struct Target {
        glm::vec2 place;
        std::string name;
    };

    void Tap();
    void Drag();
    void PressKey();
    void HoldKey();
    void Type();
    void Scroll();
    void Wait();
    void LeaveApp();
    void ReturnFromBrowser();
    void Disturb();

    Target PickTarget();
    std::optional<Target> PickPressable();
    glm::vec2 AnyPlace();
    // From 0 to end - 1, so `end` must not be 0. Below(10) == 0 is true about one time in ten.
    int Below(std::size_t end) { return static_cast<int>(chance() % end); }
    void Touch(PointerEvent::Phase phase, glm::vec2 place);
    void LetGoOfKey();
    void RunFrames(int count);
    void Remember(std::string input);
    [[noreturn]] void Fail(const std::string& reason) const;

    std::mt19937 chance{static_cast<unsigned>(Random::Range(0, 1 << 30))}; // the game's draws don't shift the inputs
    FaultWatch faults;
    std::deque<std::string> lastInputs;
    std::string screenMet = ScreenAround(nullptr); // by the last tap, which tells where keys and pauses go, too
    int played = 0;
    std::optional<double> blockedSince;
    bool isStranded = false; // nothing could be pressed at the last look
    // Pages opened before the monkey began don't count as something to return from.
    std::size_t pagesSeen = device->OpenedUrls().size();
    std::optional<Key> heldKey;
};

// Every input is followed by a frame and, if it opened a page, by the return from there. At the
// end the key is released, and a block that still stands gets its time to clear up.
void Monkey::Play(int inputs) {
    struct Habit {
        double weight;
        void (Monkey::*act)();
    };
    // The weights are relative and needn't add up to 100. Here they come to 99.8, so six in ten
    // inputs are taps, and the app is left about once in 330.
    static constexpr Habit habits[]{{60, &Monkey::Tap},    {10, &Monkey::Drag},      {8, &Monkey::PressKey},
                                    {5, &Monkey::HoldKey}, {4, &Monkey::Type},       {2, &Monkey::Scroll},
                                    {10, &Monkey::Wait},   {0.3, &Monkey::LeaveApp}, {0.5, &Monkey::Disturb}};
    auto weights = habits | std::views::transform(&Habit::weight);
    std::discrete_distribution<int> pick(weights.begin(), weights.end());
    if (inputs > 0) Disturb(); // what a screen asks for first is met by it, too
    // A member, because Fail reports the number of the input.
    for (played = 1; played <= inputs; ++played) {
        (this->*habits[pick(chance)].act)();
        // Counted after the act, since a tap or drag sets `screenMet` to the screen it lands on.
        ++(*randomInputsMet)[screenMet];
        RunFrames(1);
        ReturnFromBrowser();
    }
    LetGoOfKey();
    // The last input may have left the app blocked. PickPressable is called only to renew
    // `isStranded`; then RunFrames either finds the block gone, which ends the loop, or fails when
    // it has lasted too long.
    do {
        PickPressable();
        RunFrames(1);
        ReturnFromBrowser();
    } while (blockedSince);
}

void Monkey::Tap() {
    const Target target = PickTarget();
    // Noted before anything is fed, so that a failure in one of the tap's own frames lists it.
    Remember("tap " + target.name);
    // Now and then twice, before the first tap can have been answered.
    for (int taps = Below(10) == 0 ? 2 : 1; taps > 0; --taps) {
        Touch(PointerEvent::Phase::Down, target.place);
        // No frame or one, so that some presses and releases arrive within the same frame.
        RunFrames(Below(2));
        Touch(PointerEvent::Phase::Up, target.place);
    }
}

void Monkey::Drag() {
    constexpr int moves = 4;
    const Target from = PickTarget();
    const glm::vec2 to = AnyPlace();
    Remember(fmt::format("drag {} to {:.0f},{:.0f}", from.name, to.x, to.y));
    Touch(PointerEvent::Phase::Down, from.place);
    for (int move = 1; move <= moves; ++move) {
        // A quarter of the way each time. The fourth move reaches `to`, so the finger is lifted
        // where it already is.
        Touch(PointerEvent::Phase::Move, glm::mix(from.place, to, static_cast<float>(move) / moves));
        RunFrames(1);
    }
    Touch(PointerEvent::Phase::Up, to);
}

// Down and up without a frame between them, unlike HoldKey alone, whose key stays down through the
// inputs that follow.
void Monkey::PressKey() {
    HoldKey();
    LetGoOfKey();
}

void Monkey::HoldKey() {
    // At most one key is down at a time: the former one is released before the next is drawn.
    LetGoOfKey();
    const std::string_view name = monkeyKeys[Below(std::size(monkeyKeys))];
    Remember(fmt::format("key {}", name));
    heldKey = KeyByName(name);
    uiInput->Feed(CursorEvent{AnyPlace()});
    uiInput->Feed(KeyEvent{.key = *heldKey});
}

void Monkey::LetGoOfKey() {
    if (heldKey) uiInput->Feed(KeyEvent{.key = *heldKey, .isDown = false});
    heldKey.reset();
}

void Monkey::Type() {
    const std::string_view text = monkeyTexts[Below(std::size(monkeyTexts))];
    Remember(fmt::format("type {}", text));
    if (!uiInput->Focused()) uiInput->Feed(KeyEvent{.key = Key::Tab});
    uiInput->Feed(KeyEvent{.key = Key::Tab, .isDown = false});
    uiInput->Feed(TextEvent{std::string(text)});
}

void Monkey::Scroll() {
    const Target target = PickTarget();
    Remember("scroll " + target.name);
    // From 5 steps one way to 5 the other; 0 can come up, too.
    uiInput->Feed(WheelEvent{.position = target.place, .steps = {0, Below(11) - 5}});
}

void Monkey::Wait() {
    // 1 to 20 frames, which is 0.05 to 1 second.
    const int frames = 1 + Below(20);
    Remember(fmt::format("wait {:.2f}", frames * monkeyFrame));
    RunFrames(frames);
}

void Monkey::LeaveApp() {
    using enum AppEvent::Kind;
    Remember("leave the app and come back");
    // In the order in which an app goes to the background and returns, with a frame after each so
    // that the game can react to every stage.
    for (AppEvent::Kind kind : {FocusLost, Paused, Resumed, FocusGained}) {
        uiInput->Feed(AppEvent{kind});
        RunFrames(1);
    }
}

/// A page that the game has opened covers it until the player comes back.
void Monkey::ReturnFromBrowser() {
    if (device->OpenedUrls().size() == pagesSeen) return;
    // Updated before LeaveApp runs its frames, so a page opened during them is noticed at the next
    // call.
    pagesSeen = device->OpenedUrls().size();
    LeaveApp();
}

void Monkey::Disturb() {
    // The hook is optional. It causes the trouble itself and returns the words to remember it by.
    if (*randomTrouble) Remember((*randomTrouble)());
}

Monkey::Target Monkey::PickTarget() {
    // Nine times in ten a widget is aimed at. Otherwise, or when none can be pressed, it is any
    // place on the screen, named by its coordinates.
    if (Below(10) > 0) {
        if (std::optional<Target> pressable = PickPressable()) return *pressable;
    }
    const glm::vec2 place = AnyPlace();
    return {place, fmt::format("{:.0f},{:.0f}", place.x, place.y)};
}

// Draws a widget that would really get a tap at its center, and keeps `isStranded` up to date on
// the way. That flag holds until the next call, however many frames run in between.
std::optional<Monkey::Target> Monkey::PickPressable() {
    std::vector<Seen> pressable = SeeScreens();
    std::erase_if(pressable, [](const Seen& thing) { return !UiParts::Of(*thing.object->rect).widget; });
    // Shuffled with the monkey's own generator; the first one that passes the test is then a
    // random choice.
    std::ranges::shuffle(pressable, chance);
    isStranded = false;
    for (const Seen& thing : pressable) {
        const SceneObject* hit = uiInput->HitAt(thing.area.Center());
        // Something else lies on top at that point. A hit on a part of the widget counts as a hit
        // on the widget.
        if (!hit || (hit != thing.object && !hit->IsBelow(*thing.object))) continue;
        return Target{thing.area.Center(), thing.object->Name()};
    }
    isStranded = true;
    return {};
}

glm::vec2 Monkey::AnyPlace() {
    const Rect area = display->ScreenArea();
    // Whole steps from the top left corner: a width of 1920 gives 0 to 1919. The area must be at
    // least 1 wide and high, or Below would divide by zero.
    return {area.x + Below(area.width), area.y + Below(area.height)};
}

void Monkey::Touch(PointerEvent::Phase phase, glm::vec2 place) {
    // Looked up before the event is fed, because the press may change what is there. Moves and
    // lifts still belong to the screen where the finger came down.
    if (phase == PointerEvent::Phase::Down) screenMet = ScreenAround(uiInput->HitAt(place));
    uiInput->Feed(PointerEvent{monkeyFinger, phase, place, Time::UnscaledNow()});
}

void Monkey::RunFrames(int count) {
    for (int frame = 0; frame < count; ++frame) {
        App::Current().GetLoop().RunFrame(monkeyFrame);
        // Checked after each single frame, so that the remembered inputs end with the one that was
        // being played when the fault came up.
        if (std::string found = faults.Take(); !found.empty()) Fail(found);

        std::string block = playSteps->whatBlocks ? playSteps->whatBlocks() : "";
        // A lock takes precedence over what playSteps names as the block.
        if (uiInput->IsLocked()) block = "An input lock";
        // Without trouble it may be a test that plays one screen and has hidden the ways out.
        if (block.empty() && isStranded && *randomTrouble) block = "A screen with nothing to press";
        if (block.empty()) {
            // One free frame is enough to start the count afresh. A block that merely changes its
            // cause keeps its first time.
            blockedSince.reset();
        } else if (!blockedSince) {
            blockedSince = Time::UnscaledNow();
        } else if (Time::UnscaledNow() - *blockedSince >= longestBlock) {
            Fail(block + " has kept the player waiting for a minute");
        }
    }
}

void Monkey::Remember(std::string input) {
    if (blockedSince) return; // the inputs that led to a block matter, not those that bounce off it
    lastInputs.push_back(std::move(input));
    // Only the latest 20 are kept, the oldest goes first.
    if (lastInputs.size() > rememberedInputs) lastInputs.pop_front();
}

void Monkey::Fail(const std::string& reason) const {
    // The Finder is made here and so shows the screen as it is at the moment of failure.
    throw PlayFailure(fmt::format("{}\nAt input {}, after: {}\nOn screen: {}", reason, played,
                                  fmt::join(lastInputs, "; "), Finder().Overview()));
}

} // namespace

// Each call starts with a new Monkey: fresh memory, no key held, and a new seed drawn from Random.
void PlayAtRandom(int inputs) {
    Monkey().Play(inputs);
}

} // namespace engine
