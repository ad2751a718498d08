/*
 * Checks that Logger serves two outputs: the console text caught in rig.log, and the breadcrumbs
 * and reports of the local cloud service. Each test makes an AppRig first.
 */
#include "game/core/Logger.h"
#include "engine/core/Cancel.h"
#include "engine/core/Log.h"
#include "engine/services/local/LocalServices.h"
#include "tests/AppRig.h"

using namespace game;

namespace {

TEST(Logger, CrashReportsKnowWhatTheConsoleKeepsQuiet) {
    AppRig rig;
    // The braces must come out unchanged, so the message can't be used as a format string.
    Logger::LogWarning("{low} memory");
    // Silences the console only; the error below still has to become a breadcrumb.
    engine::Log::SetThreshold(engine::Log::Level::None);
    Logger::LogError("no memory");
    engine::Log::SetThreshold(engine::Log::Level::Info);
    EXPECT_EQ(rig.log, "<color=#e67e22>Warning: {low} memory</color>\n");
    EXPECT_EQ(engine::localServices->cloud.breadcrumbs,
              (std::deque<std::string>{"Warning: {low} memory", "Error: no memory"}));
}

TEST(Logger, CancelledWorkIsNoFailure) {
    AppRig rig;
    Logger::LogException(engine::Cancelled());
    EXPECT_TRUE(rig.log.empty() && engine::localServices->cloud.reports.empty());
    Logger::LogException(std::runtime_error("broken"));
    EXPECT_EQ(rig.log, "broken\n");
    EXPECT_EQ(engine::localServices->cloud.reports.size(), 1u);
}

} // namespace
