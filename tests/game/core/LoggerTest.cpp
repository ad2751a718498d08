#include "game/core/Logger.h"
#include "engine/core/Cancel.h"
#include "engine/core/Log.h"
#include "engine/services/local/LocalServices.h"

using namespace game;

namespace {

struct LoggerTest : testing::Test {
    engine::App app{{.virtualTime = true}};
    std::vector<std::string> console;
    engine::Log::Sink before =
        engine::Log::SetSink([this](engine::Log::Level, std::string_view line) { console.emplace_back(line); });

    ~LoggerTest() override {
        engine::Log::SetSink(before);
        engine::Log::SetThreshold(engine::Log::Level::Info);
    }
};

TEST_F(LoggerTest, CrashReportsKnowWhatTheConsoleKeepsQuiet) {
    Logger::LogWarning("{low} memory");
    engine::Log::SetThreshold(engine::Log::Level::None);
    Logger::LogError("no memory");
    EXPECT_EQ(console, std::vector<std::string>{"<color=#e67e22>Warning: {low} memory</color>"});
    EXPECT_EQ(engine::localServices->cloud.breadcrumbs,
              (std::deque<std::string>{"Warning: {low} memory", "Error: no memory"}));
}

TEST_F(LoggerTest, CancelledWorkIsNoFailure) {
    Logger::LogException(engine::Cancelled());
    EXPECT_TRUE(console.empty() && engine::localServices->cloud.reports.empty());
    Logger::LogException(std::runtime_error("broken"));
    EXPECT_EQ(console, std::vector<std::string>{"broken"});
    EXPECT_EQ(engine::localServices->cloud.reports.size(), 1u);
}

} // namespace
