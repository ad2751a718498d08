/*
 * Runs RunProgram inside the test process with a made-up command line and judges it by exit code,
 * stdout and stderr. A test puts its part of the game into `start`, which RunProgram calls back,
 * and hands a script to PlayScript, which writes it to the test's folder and passes it on to Run.
 * The tests expect 0 for a script that passes and for help, 1 for a run that fails and 2 for
 * arguments that can't be used.
 */
#include "engine/play/Program.h"

#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Scenes.h"
#include "engine/device/DeepLinks.h"
#include "engine/device/Files.h"
#include "engine/net/HttpClient.h"
#include "engine/net/HttpServer.h"
#include "engine/play/PlaySteps.h"
#include "engine/play/ProgramLog.h"
#include "engine/ui/UiInput.h"
#include "tests/TestFolder.h"

using namespace engine;

namespace {

struct ProgramTest : testing::Test {
    /// The exit code. What the program prints is in `output` and `errors`.
    int Run(std::vector<std::string> words) {
        // argv[0] is the program's name. It goes in before the pointers are taken, since an
        // insertion moves the strings and would leave them dangling.
        words.insert(words.begin(), "test");
        std::vector<char*> arguments;
        for (std::string& word : words) arguments.push_back(word.data());
        testing::internal::CaptureStdout();
        testing::internal::CaptureStderr();
        const int code = RunProgram({.name = "test", .title = "Test", .start = [&](auto&) { start(); }},
                                    static_cast<int>(arguments.size()), arguments.data());
        output = testing::internal::GetCapturedStdout();
        errors = testing::internal::GetCapturedStderr();
        return code;
    }
    int PlayScript(const std::string& script, const std::string& profile = "player") {
        ReplaceFile(folder.path / "main.play", script);
        return Run({"--profile", folder.path / profile, "--play", folder.path / "main.play"});
    }

    TestFolder folder;
    std::function<void()> start = [] {};
    std::string output, errors;
};

TEST_F(ProgramTest, PlaysAScriptOnAProfileThatNoOtherGameUses) {
    int starts = 0;
    start = [&] { ++starts; };
    EXPECT_EQ(PlayScript("run 1"), 0);
    EXPECT_EQ(starts, 1);

    // While this App holds the player's profile, a run on the same folder must end with 1 before
    // it calls `start`, so `starts` stays at 1.
    App game{{.profile = folder.path / "player"}};
    EXPECT_TRUE(deepLinks->ClaimProfile(""));
    EXPECT_EQ(PlayScript("run 1"), 1);
    EXPECT_EQ(PlayScript("run 1", "main.play"), 1) << "a file is no profile folder";
    EXPECT_EQ(starts, 1);
}

TEST_F(ProgramTest, HelpIsNoErrorAndAWrongArgumentIsNamed) {
    EXPECT_EQ(Run({"--help"}), 0);
    EXPECT_NE(output.find("--verbose"), output.npos);
    EXPECT_EQ(Run({"--porfile", "x"}), 2);
    EXPECT_NE(errors.find("'--porfile'"), errors.npos);
    EXPECT_EQ(Run({"--play"}), 2);
    EXPECT_NE(errors.find("--play needs a value"), errors.npos);
}

Task<> FailLater() {
    co_await Delay(0.5);
    throw std::runtime_error("out of tea");
}

TEST_F(ProgramTest, AScriptFailsForFaultsButNotForLoggedErrors) {
    struct Case {
        std::function<void()> mischief;
        std::string complaint; // empty: the script passes
    };
    const Case cases[]{
        {[] { Log::Error("no such hero"); }, ""},
        {[] { Assets::TryLoad<std::string>("Others/Nothing"); }, ""},
        {[] { Assets::Load<std::string>("Others/Nothing"); }, "inner.play:1: The asset 'Others/Nothing' is missing"},
        {[] { Start(FailLater()); }, "inner.play:2: A task failed: out of tea"},
    };
    ReplaceFile(folder.path / "inner.play", "mischief\nrun 1");
    for (const Case& tried : cases) {
        start = [&] { playSteps->Add("mischief", [&](Play&, StepArguments&) { tried.mischief(); }); };
        EXPECT_EQ(PlayScript("include inner.play"), tried.complaint.empty() ? 0 : 1);
        // An empty complaint is found at position 0 of any text, so this line tests something for
        // the failing cases only.
        EXPECT_NE(output.find(tried.complaint), output.npos) << output;
        EXPECT_EQ(errors.empty(), tried.complaint.empty()) << errors;
    }
    EXPECT_EQ(PlayScript("include main.play"), 1);
}

TEST_F(ProgramTest, TheMonkeyWaitsAMinuteForALock) {
    for (double seconds : {55, 65}) {
        start = [&] {
            // The length is a parameter and not a capture: a coroutine keeps its parameters in its
            // frame, while this lambda is a temporary that is gone after the statement. The lock
            // lives in that frame until the delay is over.
            Start([](double length) -> Task<> {
                UiInput::Lock lock;
                co_await Delay(length);
            }(seconds));
        };
        EXPECT_EQ(PlayScript("monkey 10"), seconds < 60 ? 0 : 1) << output;
    }
}

struct QuitReporter : Component {
    void OnAppQuit() override { Start(Report()); }
    Task<> Report() {
        App::Current().GetScenes().Load("MainMenu");
        for (int request = 0; request < 10; ++request) {
            co_await httpClient->Send({.url = url});
            ++*answers;
        }
    }
    std::string url;
    int* answers = nullptr;
};

TEST_F(ProgramTest, GoesOnForTwoSecondsWhileAReportIsUnderWay) {
    HttpServer server(
        [](const HttpRequest&) {
            HttpServer::Answer answer;
            // Answers come after 0.8 and 1.6 seconds. The third would need 2.4, beyond the two
            // seconds, so two are counted although the report asks for ten.
            answer.stall = 0.8;
            return answer;
        },
        {.stallInGameTime = true});
    int answers = 0;
    start = [&] {
        auto& reporter = SceneObject::Create("run").AddComponent<QuitReporter>();
        reporter.url = server.Url();
        reporter.answers = &answers;
    };
    EXPECT_EQ(PlayScript("run 1"), 0) << errors;
    EXPECT_EQ(answers, 2);
}

TEST_F(ProgramTest, TheLogFileHasNoTagsAndStaysSmall) {
    const std::filesystem::path file = folder.path / "test.log";
    ProgramLog log({.file = file, .largestFile = 100});
    // Two-digit numbers make each line equally long, at least 18 bytes, so no more than five fit
    // into 100. The lone `<` belongs to no tag and must survive.
    for (int line = 10; line < 100; ++line) Log::Warning("<color=#e67e22>{} < 100</color>", line);
    EXPECT_TRUE(ReadFile(file)->ends_with("warning: 99 < 100\n"));
    EXPECT_LE(file_size(file), 100);
    // file_size throws if the file is missing, so this also proves that an old log was kept.
    EXPECT_LE(file_size(folder.path / "test.log.old"), 100);
}

} // namespace
