/*
 * Checks that a debug line is dropped while a warning reaches the sink, and puts the former sink
 * back, since the sink is shared by the whole process.
 */
#include "engine/core/Log.h"

using engine::Log;

TEST(Log, BuildsNoTextForALevelThatIsOff) {
    std::vector<std::string> lines;
    Log::Sink before = Log::SetSink([&](Log::Level, std::string_view line) { lines.emplace_back(line); });
    Log::Debug("quiet {}", 1);
    Log::Warning("heard {}", 2);
    Log::SetSink(before);
    EXPECT_EQ(lines, std::vector<std::string>{"heard 2"});
}
