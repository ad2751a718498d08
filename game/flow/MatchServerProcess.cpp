/*
 * Starts a match server as a child process and follows it from outside. The constructor prepares
 * the environment, the log and a pipe, then forks; the child turns into the program while the
 * parent keeps the pipe's reading end. `Address` gathers what the child prints and `ExitCode`
 * polls for its end, both without blocking. After the child has been collected its id may belong
 * to another process, so the destructor and `ForceStop` ask `ExitCode` before they send a signal.
 */
#include "game/flow/MatchServerProcess.h"

#include <csignal>
#include <fcntl.h>
#include <sstream>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <system_error>

namespace game {
namespace {

/// This process's own, with the settings in place of any that it has.
std::vector<std::string> EnvironmentWith(const MatchServerSettings::Variables& settings) {
    std::vector<std::string> lines;
    for (const auto& [name, value] : settings) lines.push_back(name + '=' + value);
    for (char** entry = environ; *entry; ++entry) {
        std::string line = *entry;
        if (!settings.contains(line.substr(0, line.find('=')))) lines.push_back(std::move(line));
    }
    return lines;
}

/// Runs between `fork` and `exec`, where nothing may allocate or lock.
[[noreturn]] void BecomeRoom(const char* program, char* const* environment, int output, int log, pid_t parent) {
    constexpr int cannotRun = 127;
    prctl(PR_SET_PDEATHSIG, SIGTERM);
    // The parent may have ended before the request above took effect, and then no signal would
    // come. Comparing afterwards closes that gap.
    if (getppid() != parent) _exit(cannotRun);
    sigset_t none;
    sigemptyset(&none);
    sigprocmask(SIG_SETMASK, &none, nullptr); // a server may have blocked the signals that stop a room
    // The copies made by `dup2` don't inherit close-on-exec, so these two stay open in the new
    // program.
    dup2(output, STDOUT_FILENO);
    dup2(log, STDERR_FILENO);
    closefrom(STDERR_FILENO + 1);
    execle(program, program, "--match-server", nullptr, environment);
    _exit(cannotRun);
}

} // namespace

std::filesystem::path MatchServerProcess::UsualProgram() {
    return std::filesystem::read_symlink("/proc/self/exe").parent_path() / "nimbara";
}

MatchServerProcess::MatchServerProcess(const MatchServerSettings& settings, const Options& options)
    : host(settings.listen.address) {
    auto check = [](int result) {
        if (result < 0) throw std::system_error(errno, std::generic_category(), "no match server can be started");
        return result;
    };
    std::vector<std::string> lines = EnvironmentWith(settings.ToVariables());
    std::vector<char*> environment;
    // These pointers lead into the strings of `lines`, which must stay unchanged until the fork.
    for (std::string& line : lines) environment.push_back(line.data());
    environment.push_back(nullptr);

    engine::Descriptor log(check(open(options.logFile.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600)));
    int ends[2];
    check(pipe2(ends, O_CLOEXEC | O_NONBLOCK));
    output.emplace(ends[0]);
    // The parent's copy closes when the constructor returns. Otherwise `Address` would never see
    // the end of the output after the child's death.
    engine::Descriptor roomsEnd(ends[1]);
    pid_t parent = getpid();
    processId = check(fork());
    if (processId == 0) BecomeRoom(options.program.c_str(), environment.data(), roomsEnd, log, parent);
}

MatchServerProcess::~MatchServerProcess() {
    if (ExitCode()) return;
    kill(processId, SIGKILL);
    waitpid(processId, nullptr, 0);
}

std::optional<engine::ServerAddress> MatchServerProcess::Address() {
    char piece[256];
    // An incomplete line stays in `printed` for the next call. A count of 0 or less means that the
    // output has ended or that nothing is there yet.
    for (ssize_t count = 0; printed.find('\n') == printed.npos; printed.append(piece, count)) {
        count = read(*output, piece, sizeof piece);
        if (count <= 0) return std::nullopt;
    }
    std::string word;
    engine::ServerAddress address{.host = host};
    bool isRead = static_cast<bool>(std::istringstream(printed) >> word >> address.port >> address.fingerprint);
    return isRead && word == "ready" ? std::optional(address) : std::nullopt;
}

std::optional<int> MatchServerProcess::ExitCode() {
    int status = 0;
    if (!exitCode && waitpid(processId, &status, WNOHANG) == processId) {
        // A room killed by SIGKILL, signal 9, gives 137.
        exitCode = WIFEXITED(status) ? WEXITSTATUS(status) : 128 + WTERMSIG(status);
    }
    return exitCode;
}

void MatchServerProcess::ForceStop() {
    if (!ExitCode()) kill(processId, SIGTERM);
}

} // namespace game
