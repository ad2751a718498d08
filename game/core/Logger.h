#pragma once
#include <exception>
#include <string_view>

namespace game {

/// The log for what a crash report should tell too: each line goes to the console and, even when the console is off, to
/// the crash reporter.
class Logger {
public:
    static void Log(std::string_view message);
    static void LogWarning(std::string_view message);
    static void LogError(std::string_view message);
    /// Reports a failure that the game survives. Cancelled work is none.
    static void LogException(const std::exception& exception);

    /// Switches the console on or off.
    static void ActiveLogMode(bool active);

    /// Nothing is sent: the lines come with store receipts.
    static void CrashReportDebugLog(std::string_view message) {}
};

} // namespace game
