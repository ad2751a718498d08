#pragma once
#include "engine/core/App.h"
#include "engine/play/Play.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

/// What follows a step's name in its line, read from the left. What is missing or malformed is a `PlayFailure`.
class StepArguments {
public:
    explicit StepArguments(std::string_view line) : line(line) {}

    /// The next word, or everything between two quotes with them.
    std::string_view Word();
    double Number();
    double NumberOr(double otherwise) { return IsEmpty() ? otherwise : Number(); }
    int Integer();
    /// All that is left, without the spaces around it.
    std::string_view Rest();
    bool IsEmpty() const { return line.find_first_not_of(' ') == line.npos; }

private:
    std::string_view line;
};

/// The steps that scripts and `Play::Step` know. It starts with the engine's; the game adds its own.
///
///     playSteps->Add("hero", [](Play& play, StepArguments& arguments) { SelectHero(arguments.Integer()); });
class PlaySteps {
public:
    using Action = std::function<void(Play&, StepArguments&)>;

    PlaySteps();

    /// A second action for one name runs after the first, with the same arguments.
    void Add(const std::string& name, Action action) { steps[name].push_back(std::move(action)); }
    void Run(Play& play, std::string_view line) const;

    /// Names what keeps the player waiting, such as a loading screen; empty when nothing does. The monkey asks.
    std::function<std::string()> whatBlocks;
    /// Where `look` saves what a player would see; empty saves nothing.
    std::filesystem::path pictures;

private:
    std::map<std::string, std::vector<Action>, std::less<>> steps;
};

inline const PerApp<PlaySteps> playSteps;

} // namespace engine
