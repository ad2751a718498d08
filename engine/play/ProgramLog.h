#pragma once
#include "engine/core/Faults.h"
#include "engine/core/Log.h"

#include <filesystem>
#include <fstream>
#include <mutex>

namespace engine {

/// While it lives, the log goes to a file without its colour tags, and the terminal shows only faults. A full file, and
/// the one of the former start, is kept as NAME.old.
class ProgramLog {
public:
    struct Options {
        std::filesystem::path file;                // empty: none
        bool isVerbose = false;                    // the terminal shows every line
        std::size_t largestFile = 2 * 1024 * 1024; // bytes
    };
    explicit ProgramLog(Options options);
    ~ProgramLog();

private:
    void Write(Log::Level level, std::string_view text);
    void BeginFile();

    Options options;
    std::mutex writing;
    std::ofstream file;
    std::size_t written = 0;
    FaultWatch faults;
    Log::Sink former;
};

} // namespace engine
