#include "engine/core/SceneObject.h"
#include "engine/play/Program.h"
#include "tests/yard/Yard.h"

using namespace engine;

/// The yard in a window, or played by a script: build/dev/yard --play FILE
int main(int argc, char** argv) {
    auto start = [](const ProgramOptions&) { SceneObject::Create("Yard").AddComponent<yard::Yard>(); };
    return RunProgram({.name = "yard", .title = "The yard", .start = start}, argc, argv);
}
