#include "engine/core/App.h"
#include "engine/core/SceneObject.h"
#include "engine/play/Program.h"
#include "tests/yard/Sheets.h"
#include "tests/yard/Stage.h"
#include "tests/yard/Yard.h"

using namespace engine;

/// yard                      the yard in a window
/// yard --show PATH          a model, effect or level instead
/// yard --sheet DIR [ONLY]   contact sheets, without a window
///
/// The first two are played by a script with --play FILE behind them.
int main(int argc, char** argv) {
    std::string_view option = argc > 2 ? argv[1] : "";
    if (option == "--sheet") {
        App app({.virtualTime = true});
        yard::PrepareAssets();
        yard::WriteSheets(argv[2], argc > 3 ? argv[3] : "");
        return 0;
    }
    std::string shown = option == "--show" ? argv[2] : "";
    auto start = [&](const ProgramOptions&) {
        if (shown.empty()) return void(SceneObject::Create("Yard").AddComponent<yard::Yard>());
        yard::PrepareAssets();
        yard::Show(shown);
    };
    int taken = shown.empty() ? 0 : 2;
    return RunProgram({.name = "yard", .title = "The yard", .start = start}, argc - taken, argv + taken);
}
