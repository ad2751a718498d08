#pragma once
#include <fmt/format.h>
#include <functional>
#include <string>
#include <vector>

namespace engine {

/// Defects of the program or its content: an exception that left a hook or a task, a missing or broken asset. Unlike
/// other errors in the log, a fault is shown in the terminal and fails a scripted play-through. From any thread.
class Faults {
public:
    /// Logs an error and tells the watches.
    template <class... A>
    static void Report(fmt::format_string<A...> text, A&&... args) {
        LogAndTell(fmt::format(text, std::forward<A>(args)...));
    }
    /// Only tells the watches, for a fault that is logged in another way.
    static void Tell(const std::string& fault);

private:
    static void LogAndTell(const std::string& fault);
};

/// Hears of the faults of all apps while it lives.
class FaultWatch {
public:
    /// Keeps the faults for `Take`.
    FaultWatch();
    explicit FaultWatch(std::function<void(const std::string&)> listener);
    ~FaultWatch();
    FaultWatch(const FaultWatch&) = delete;
    FaultWatch& operator=(const FaultWatch&) = delete;

    /// The faults since the last call, one a line, each only once.
    std::string Take();

private:
    friend class Faults;
    std::function<void(const std::string&)> listener;
    std::vector<std::string> kept;
};

} // namespace engine
