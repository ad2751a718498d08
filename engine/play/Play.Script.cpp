/*
 * Plays scripts line by line: `RunFile` starts the outermost one, `Include` reads it and hands
 * each step to `Step`, and a step can lead back to `Include` for another file. `scripts` is the
 * stack of open files, which gives relative paths their folder and reveals circles.
 */
#include "engine/play/Play.h"
#include "engine/core/Faults.h"
#include "engine/play/PlaySteps.h"

#include <fstream>

namespace engine {

void Play::Step(std::string_view line) {
    playSteps->Run(*this, line);
}

void Play::Include(const std::filesystem::path& name) {
    // From `tests/main.play`, `../b/x.play` becomes `b/x.play`; without this normal form a circle
    // could go unnoticed.
    const std::filesystem::path file =
        (scripts.empty() ? name : scripts.back().parent_path() / name).lexically_normal();
    if (std::ranges::count(scripts, file) > 0) throw PlayFailure(fmt::format("{} includes itself", file.string()));
    std::ifstream script(file);
    if (!script) throw PlayFailure(fmt::format("{} can't be read", file.string()));

    scripts.push_back(file);
    FaultWatch faults;
    std::string line;
    for (int number = 1; std::getline(script, line); ++number) {
        std::string_view step = StepArguments(line).Rest();
        if (step.empty() || step.starts_with('#')) continue;
        if (onStep) onStep(step);
        try {
            Step(step);
            if (std::string found = faults.Take(); !found.empty()) throw PlayFailure(found);
        } catch (const std::exception& error) {
            // Leaves the stack before the failure goes outwards, where each including script puts
            // its own place in front, as in `main.play:3: shop.play:7: ...`.
            scripts.pop_back();
            throw PlayFailure(fmt::format("{}:{}: {}", file.string(), number, error.what()));
        }
    }
    scripts.pop_back();
}

bool Play::RunFile(const std::filesystem::path& file) {
    Play play;
    play.onStep = [](std::string_view step) { fmt::print("{}\n", step); };
    try {
        play.Include(file);
        return true;
    } catch (const PlayFailure& failure) {
        fmt::print("{}\n", failure.what());
        return false;
    }
}

} // namespace engine
