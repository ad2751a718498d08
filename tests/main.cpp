#include <csignal>
#include <gtest/gtest.h>
#include <unistd.h>

namespace {

// Seconds of real time. The sanitizers make a test up to fifteen times slower.
constexpr unsigned longestTest = __has_feature(address_sanitizer) ? 600 : 120;

std::string failureLine; // prepared ahead, because a signal handler can't allocate

void ReportAndDie(int signal) {
    const std::string_view reason = signal == SIGALRM ? " (hangs)\n" : " (crashed)\n";
    write(STDOUT_FILENO, failureLine.data(), failureLine.size());
    write(STDOUT_FILENO, reason.data(), reason.size());
    std::signal(signal, SIG_DFL);
    std::raise(signal);
}

/// Ends the run when a test hangs, and names the test that hangs or crashes.
class Watchdog : public testing::EmptyTestEventListener {
public:
    Watchdog() {
        for (int signal : {SIGALRM, SIGABRT, SIGSEGV, SIGILL, SIGFPE, SIGTRAP}) {
            struct sigaction present{};
            sigaction(signal, nullptr, &present);
            // The sanitizers keep their handlers; they abort after their report.
            if (present.sa_handler == SIG_DFL) std::signal(signal, ReportAndDie);
        }
    }

    void OnTestStart(const testing::TestInfo& test) override {
        failureLine = fmt::format("\n[  FAILED  ] {}.{}", test.test_suite_name(), test.name());
        alarm(longestTest);
    }
    void OnTestEnd(const testing::TestInfo&) override { alarm(0); }
};

} // namespace

int main(int argc, char** argv) {
    testing::InitGoogleTest(&argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new Watchdog);
    return RUN_ALL_TESTS();
}
