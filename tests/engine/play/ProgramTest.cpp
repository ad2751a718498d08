#include "engine/play/Program.h"
#include "engine/core/App.h"
#include "engine/device/DeepLinks.h"
#include "engine/device/Files.h"
#include "tests/TestFolder.h"

using namespace engine;

namespace {

TEST(Program, PlaysAScriptOnAProfileThatNoOtherGameUses) {
    TestFolder folder;
    ReplaceFile(folder.path / "wait.play", "run 1");
    int starts = 0;
    Program program{.name = "test", .title = "Test", .start = [&](const ProgramOptions&) { ++starts; }};
    auto play = [&](const std::string& profile) {
        std::string script = folder.path / "wait.play";
        std::vector<std::string> words{"test", "--profile", profile, "--play", script};
        std::vector<char*> arguments;
        for (std::string& word : words) arguments.push_back(word.data());
        return RunProgram(program, static_cast<int>(arguments.size()), arguments.data());
    };
    EXPECT_EQ(play(folder.path / "a"), 0);
    EXPECT_EQ(starts, 1);

    App game{{.profile = folder.path / "a"}};
    EXPECT_TRUE(deepLinks->ClaimProfile(""));
    EXPECT_EQ(play(folder.path / "a"), 1);
    EXPECT_EQ(play(folder.path / "wait.play"), 1) << "a file is no profile folder";
    EXPECT_EQ(starts, 1);
}

} // namespace
