#pragma once
#include <filesystem>
#include <functional>
#include <string>
#include <vector>

namespace engine {

/// What a start of the program asked for.
struct ProgramOptions {
    std::filesystem::path profile;  // where the player's data lies; empty keeps nothing
    std::filesystem::path script;   // steps to play instead of a player
    std::filesystem::path pictures; // where a script's `look` steps save what they see; empty keeps nothing
    std::string server;             // none: the game's own
    std::string link;               // that the program was opened with
    bool isVerbose = false;         // the terminal shows the whole log
    bool wantsHelp = false;
};

/// A game as the command line starts it: in a window, or played by a script without one.
struct Program {
    std::string name;  // also of the folder in the user's home that keeps the player's data
    std::string title; // of the window
    std::string icon;  // of the window: a picture among the assets
    std::function<void(const ProgramOptions&)> start; // creates the first screen

    /// Something else that the program does when it is started with this option alone.
    struct Tool {
        std::string option;
        std::string help;
        std::function<int()> run; // returns the exit code
    };
    std::vector<Tool> tools;
};

/// Runs until the player or the script is done; returns the exit code.
int RunProgram(const Program& program, int argc, char** argv);

} // namespace engine
