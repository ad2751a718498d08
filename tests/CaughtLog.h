#pragma once
#include "engine/core/Log.h"

#include <mutex>
#include <string>
#include <vector>

/// Keeps what is logged as long as it lives, in place of printing it.
///
///     CaughtLog caught;
///     FactoryStorage::Save();
///     EXPECT_EQ(caught.log.find("secret"), std::string::npos);
class CaughtLog {
public:
    CaughtLog() = default;
    ~CaughtLog() { engine::Log::SetSink(former); }
    CaughtLog(const CaughtLog&) = delete;
    CaughtLog& operator=(const CaughtLog&) = delete;

    std::string log;                   // everything, one line after the other
    std::vector<std::string> warnings; // and errors

    /// Warnings and errors, without requests and those that newer ones have replaced.
    std::string Mistakes() const {
        std::string found;
        for (const std::string& line : warnings) {
            const bool isOrdinary = line.starts_with('[') || line.find(" -1 - cancelled") != line.npos;
            if (!isOrdinary) found += line + "\n";
        }
        return found;
    }

private:
    std::mutex writing; // background threads log too
    engine::Log::Sink former = engine::Log::SetSink([this](engine::Log::Level level, std::string_view line) {
        std::lock_guard lock(writing);
        log.append(line) += "\n";
        if (level >= engine::Log::Level::Warning) warnings.emplace_back(line);
    });
};
