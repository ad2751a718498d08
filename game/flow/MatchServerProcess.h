#pragma once
#include "engine/device/Descriptor.h"
#include "game/flow/MatchServer.h"

namespace game {

/// `nimbara --match-server` as a child process. Nothing but the destructor waits for it. The room is told to stop when
/// the thread that started it ends, even if that is killed.
class MatchServerProcess {
public:
    /// The `nimbara` that lies beside the running program.
    static std::filesystem::path UsualProgram();

    struct Options {
        std::filesystem::path program = UsualProgram();
        std::filesystem::path logFile = "/dev/null";
    };
    /// Throws when no process can be made. A program that can't be run ends with 127.
    MatchServerProcess(const MatchServerSettings& settings, const Options& options);
    /// Kills a room that is still running.
    ~MatchServerProcess();
    MatchServerProcess(const MatchServerProcess&) = delete;
    MatchServerProcess& operator=(const MatchServerProcess&) = delete;

    /// Once it has said that it listens.
    std::optional<engine::ServerAddress> Address();
    /// Once it has ended; 128 and the signal's number for one that was killed.
    std::optional<int> ExitCode();
    /// Asks it to end its match, report and exit.
    void ForceStop();
    int ProcessId() const { return processId; }

private:
    std::string host;
    std::optional<engine::Descriptor> output;
    std::string printed;
    int processId = 0;
    std::optional<int> exitCode;
};

} // namespace game
