#pragma once
#include <fmt/format.h>
#include <functional>
#include <string_view>

namespace engine {

/// The one log of the program. Texts are only built when somebody listens to their level.
class Log {
public:
    enum class Level { Debug, Info, Warning, Error, None }; // None as threshold switches the log off

    /// Receives every line that passes the threshold; returns the former sink so that a test can put it back.
    using Sink = std::function<void(Level, std::string_view)>;
    static Sink SetSink(Sink sink);
    static void SetThreshold(Level level);
    static bool IsOn(Level level);

    template <class... A>
    static void Debug(fmt::format_string<A...> text, A&&... args) {
        Write(Level::Debug, text, std::forward<A>(args)...);
    }
    template <class... A>
    static void Info(fmt::format_string<A...> text, A&&... args) {
        Write(Level::Info, text, std::forward<A>(args)...);
    }
    template <class... A>
    static void Warning(fmt::format_string<A...> text, A&&... args) {
        Write(Level::Warning, text, std::forward<A>(args)...);
    }
    template <class... A>
    static void Error(fmt::format_string<A...> text, A&&... args) {
        Write(Level::Error, text, std::forward<A>(args)...);
    }

private:
    template <class... A>
    static void Write(Level level, fmt::format_string<A...> text, A&&... args) {
        if (IsOn(level)) Emit(level, fmt::format(text, std::forward<A>(args)...));
    }
    static void Emit(Level level, std::string_view line);
};

} // namespace engine
