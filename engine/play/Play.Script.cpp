#include "engine/play/Play.h"

#include <charconv>
#include <fstream>

namespace engine {
namespace {

/// Takes the next word, or everything between two quotes with them, off the front of a line.
std::string_view TakeWord(std::string_view& line) {
    line.remove_prefix(std::min(line.find_first_not_of(' '), line.size()));
    std::size_t end = line.find(' ');
    if (line.starts_with('"')) {
        std::size_t quote = line.find('"', 1);
        end = quote == line.npos ? quote : quote + 1;
    }
    std::string_view word = line.substr(0, end);
    line.remove_prefix(word.size());
    return word;
}

double NumberIn(std::string_view& line) {
    std::string_view word = TakeWord(line);
    double number = 0;
    auto [end, error] = std::from_chars(word.data(), word.data() + word.size(), number);
    if (error != std::errc() || end != word.data() + word.size()) {
        throw PlayFailure(fmt::format("'{}' is no number", word));
    }
    return number;
}
double NumberIn(std::string_view& line, double otherwise) {
    return line.find_first_not_of(' ') == line.npos ? otherwise : NumberIn(line);
}

std::string_view Rest(std::string_view line) {
    line.remove_prefix(std::min(line.find_first_not_of(' '), line.size()));
    return line.substr(0, line.find_last_not_of(' ') + 1);
}

struct Step {
    std::string_view name;
    void (*run)(Play& play, std::string_view line);
};

constexpr Step steps[]{
    {"run", [](Play& play, std::string_view line) { play.Run(NumberIn(line)); }},
    {"tap", [](Play& play, std::string_view line) { play.Tap(Rest(line)); }},
    {"hold",
     [](Play& play, std::string_view line) {
         std::string_view what = TakeWord(line);
         play.Hold(what, NumberIn(line, 1));
     }},
    {"type",
     [](Play& play, std::string_view line) {
         std::string_view field = TakeWord(line);
         play.Type(field, Rest(line));
     }},
    {"key", [](Play& play, std::string_view line) { play.Key(Rest(line)); }},
    {"drag", // drag lstOffers 0 -400
     [](Play& play, std::string_view line) {
         std::string_view what = TakeWord(line);
         float right = static_cast<float>(NumberIn(line));
         play.Drag(what, {right, static_cast<float>(NumberIn(line))});
     }},
    {"drop", // drop icoSword slotWeapon
     [](Play& play, std::string_view line) {
         std::string_view what = TakeWord(line);
         play.DragOnto(what, Rest(line));
     }},
    {"shows", [](Play& play, std::string_view line) { play.Shows(Rest(line)); }},
    {"hides", [](Play& play, std::string_view line) { play.Hides(Rest(line)); }},
    {"wait", // wait BattleWindow 20
     [](Play& play, std::string_view line) {
         std::string_view what = TakeWord(line);
         play.WaitFor(what, NumberIn(line, 10));
     }},
    {"gone",
     [](Play& play, std::string_view line) {
         std::string_view what = TakeWord(line);
         play.WaitUntilGone(what, NumberIn(line, 10));
     }},
    {"picture", [](Play& play, std::string_view line) { play.SavePicture(Rest(line)); }},
};

} // namespace

void Play::Do(std::string_view line) {
    std::string_view name = TakeWord(line);
    for (const Step& step : steps) {
        if (step.name == name) return step.run(*this, line);
    }
    std::string known;
    for (const Step& step : steps) known += (known.empty() ? "" : ", ") + std::string(step.name);
    throw PlayFailure(fmt::format("there is no step '{}'; there are {}", name, known));
}

bool Play::RunFile(const std::filesystem::path& file) {
    std::ifstream script(file);
    if (!script) {
        fmt::print("{} can't be read\n", file.string());
        return false;
    }
    Play play;
    std::string line;
    for (int number = 1; std::getline(script, line); ++number) {
        std::string_view step = Rest(line);
        if (step.empty() || step.starts_with('#')) continue;
        try {
            play.Do(step);
            fmt::print("{}\n", step);
        } catch (const std::exception& error) {
            fmt::print("{}\n{}:{}: {}\n", step, file.string(), number, error.what());
            return false;
        }
    }
    return true;
}

} // namespace engine
