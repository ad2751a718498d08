/*
 * Defines the steps of the play scripts and the reader of their arguments. The constructor of
 * `PlaySteps` fills a table from step names to actions; `Run` takes the first word of a line,
 * looks it up and calls its actions, which read the other words from the left and mostly call
 * `Play`. Arguments are views into the line, so it must outlive the step. Missing or malformed
 * words and unknown names end in a `PlayFailure`.
 */
#include "engine/play/PlaySteps.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/core/VirtualClock.h"
#include "engine/data/Numbers.h"
#include "engine/play/Monkey.h"
#include "engine/ui/Display.h"

namespace engine {
namespace {

using Arguments = StepArguments;

constexpr double screenSettles = 1; // seconds until a screen has come in or gone

template <class T>
T ParseStepNumber(std::string_view word, std::string_view kind) {
    if (const auto number = ParseNumber<T>(word)) return *number;
    throw PlayFailure(fmt::format("'{}' is no {}", word, kind));
}

// Reads from left to right: `drag btnMap -30 10` gives x -30 and y 10, which is to the left and
// down.
glm::vec2 TakePair(Arguments& arguments) {
    const double x = arguments.Number();
    return {x, arguments.Number()};
}

// A step that needs nothing but a thing's name takes the rest of the line, so `tap Buy now` works
// without quotes. Where more follows, the name is one word and needs them: `hold "Buy now" 2`.
void AddHandSteps(PlaySteps& steps) {
    steps.Add("tap", [](Play& play, Arguments& arguments) { play.Tap(arguments.Rest()); });
    steps.Add("hold", [](Play& play, Arguments& arguments) {
        std::string_view what = arguments.Word();
        play.Hold(what, arguments.NumberOr(1));
    });
    steps.Add("drag", [](Play& play, Arguments& arguments) {
        std::string_view what = arguments.Word();
        play.Drag(what, TakePair(arguments));
    });
    steps.Add("drop", [](Play& play, Arguments& arguments) {
        std::string_view what = arguments.Word();
        play.DragOnto(what, arguments.Rest());
    });
    steps.Add("stick", [](Play& play, Arguments& arguments) {
        std::string_view what = arguments.Word();
        play.Stick(what, TakePair(arguments));
    });
    steps.Add("release", [](Play& play, Arguments& arguments) { play.Release(arguments.Rest()); });
    steps.Add("type", [](Play& play, Arguments& arguments) {
        std::string_view field = arguments.Word();
        play.Type(field, arguments.Rest());
    });
    steps.Add("key", [](Play& play, Arguments& arguments) { play.Key(arguments.Word()); });
    steps.Add("back", [](Play& play, Arguments&) {
        play.Key("back");
        play.Run(screenSettles);
    });
    steps.Add("keydown", [](Play& play, Arguments& arguments) { play.KeyDown(arguments.Word()); });
    steps.Add("keyup", [](Play& play, Arguments& arguments) { play.KeyUp(arguments.Word()); });
    steps.Add("monkey", [](Play&, Arguments& arguments) { PlayAtRandom(arguments.Integer()); });
    steps.Add("tally", [](Play&, Arguments&) {
        for (const auto& [screen, inputs] : *randomInputsMet) fmt::print("{:>6} inputs in {}\n", inputs, screen);
    });
    steps.Add("cursor", [](Play& play, Arguments& arguments) { play.MoveCursor(TakePair(arguments)); });
}

void AddEyeSteps(PlaySteps& steps) {
    steps.Add("shows", [](Play& play, Arguments& arguments) { play.Shows(arguments.Rest()); });
    steps.Add("hides", [](Play& play, Arguments& arguments) { play.Hides(arguments.Rest()); });
    steps.Add("wait", [](Play& play, Arguments& arguments) {
        std::string_view what = arguments.Word();
        play.WaitFor(what, arguments.NumberOr(10));
    });
    steps.Add("gone", [](Play& play, Arguments& arguments) {
        std::string_view what = arguments.Word();
        play.WaitUntilGone(what, arguments.NumberOr(10));
    });
    steps.Add("picture", [](Play& play, Arguments& arguments) { play.SavePicture(arguments.Rest()); });
    steps.Add("look", [](Play& play, Arguments& arguments) {
        // Time passes even when no picture is saved, so a script runs the same with and without a
        // folder.
        play.Run(screenSettles);
        const std::filesystem::path& folder = playSteps->pictures;
        const std::string name(arguments.Rest());
        if (folder.empty()) return;
        std::filesystem::create_directories(folder);
        play.SavePicture(folder / (name + ".png"));
    });
}

/// Holds the frames of virtual time to the device's clock.
class RealTimePace : public Watched {
public:
    void Begin() {
        auto* clock = dynamic_cast<VirtualClock*>(&App::Current().GetClock());
        // Without virtual time there are no frames to hold back.
        if (!clock) return;
        clock->Set(SystemClock().UtcNow());
        due = std::chrono::steady_clock::now();
        App::Current().GetLoop().onDraw.Add(this, &RealTimePace::Sleep);
    }

private:
    void Sleep() {
        // Adds to the last due time, not to the present: after a frame that was 30 ms late, the
        // next ones don't sleep until the delay is made up. A frame of 1/60 second adds 16666
        // microseconds.
        due += std::chrono::microseconds(static_cast<std::int64_t>(Time::UnscaledDelta() * 1e6));
        std::this_thread::sleep_until(due);
    }

    std::chrono::steady_clock::time_point due;
};

const PerApp<RealTimePace> realTimePace;

void AddSettingSteps(PlaySteps& steps) {
    steps.Add("realtime", [](Play&, Arguments&) { realTimePace->Begin(); });
    steps.Add("run", [](Play& play, Arguments& arguments) { play.Run(arguments.Number()); });
    steps.Add("pass", [](Play& play, Arguments& arguments) { play.Pass(arguments.Number()); });
    steps.Add("seed", [](Play&, Arguments& arguments) { Random::Seed(arguments.Integer()); });
    steps.Add("include", [](Play& play, Arguments& arguments) { play.Include(arguments.Rest()); });
    steps.Add("size", [](Play& play, Arguments& arguments) {
        // Braces evaluate from left to right, so the first number is surely the width.
        const PixelSize size{arguments.Integer(), arguments.Integer()};
        if (size.width < 1 || size.height < 1) throw PlayFailure("a size is at least 1 by 1");
        display->SetSize(size);
        play.Frame();
    });
}

} // namespace

std::string_view StepArguments::Word() {
    if (IsEmpty()) throw PlayFailure("an argument is missing");
    // The check above guarantees a character other than a space, so the position found is never
    // `npos`.
    line.remove_prefix(line.find_first_not_of(' '));
    std::size_t end = line.find(' ');
    if (line.starts_with('"')) {
        // From `"Buy now" 2` this takes `"Buy now"` and leaves the space and the 2. Without a
        // closing quote the word runs to the end of the line.
        std::size_t quote = line.find('"', 1);
        end = quote == line.npos ? quote : quote + 1;
    }
    std::string_view word = line.substr(0, end);
    line.remove_prefix(word.size());
    return word;
}

double StepArguments::Number() {
    return ParseStepNumber<double>(Word(), "number");
}

int StepArguments::Integer() {
    return ParseStepNumber<int>(Word(), "whole number");
}

std::string_view StepArguments::Rest() {
    std::string_view rest = std::exchange(line, {});
    // In an empty or blank rest the search gives `npos`, which the minimum turns into the length;
    // below, `npos + 1` wraps to 0, so the result is empty rather than out of range.
    rest.remove_prefix(std::min(rest.find_first_not_of(' '), rest.size()));
    return rest.substr(0, rest.find_last_not_of(' ') + 1);
}

PlaySteps::PlaySteps() {
    AddHandSteps(*this);
    AddEyeSteps(*this);
    AddSettingSteps(*this);
}

void PlaySteps::Run(Play& play, std::string_view line) const {
    StepArguments arguments(line);
    std::string_view name = arguments.Word();
    auto step = steps.find(name);
    if (step == steps.end()) {
        std::string known;
        for (const auto& [other, actions] : steps) known += (known.empty() ? "" : ", ") + other;
        throw PlayFailure(fmt::format("there is no step '{}'; there are {}", name, known));
    }
    for (const Action& action : step->second) {
        // Reading uses arguments up, so each action gets its own copy; a second one would
        // otherwise find nothing left.
        StepArguments own = arguments;
        action(play, own);
    }
}

} // namespace engine
