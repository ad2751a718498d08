/*
 * Filters lines by an atomic threshold, read without the lock, and passes them to one replaceable
 * sink, which is standard error until another is set.
 */
#include "engine/core/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>

namespace engine {
namespace {

// Background threads of the engine log too, so the sink is guarded.
std::mutex sinkLock;
std::atomic<Log::Level> threshold{Log::Level::Info};

void WriteToStandardError(Log::Level level, std::string_view line) {
    constexpr const char* names[] = {"debug", "info", "warning", "error"};
    std::fprintf(stderr, "%s: %.*s\n", names[static_cast<int>(level)], static_cast<int>(line.size()), line.data());
}

Log::Sink& CurrentSink() {
    static Log::Sink sink = WriteToStandardError;
    return sink;
}

} // namespace

// An empty sink brings back standard error.
Log::Sink Log::SetSink(Sink sink) {
    std::lock_guard lock(sinkLock);
    return std::exchange(CurrentSink(), sink ? std::move(sink) : WriteToStandardError);
}

void Log::SetThreshold(Level level) {
    threshold = level;
}

bool Log::IsOn(Level level) {
    return level >= threshold;
}

// The sink is copied and called outside the lock, so it may log or replace itself. It can be
// called from several threads at once.
void Log::Emit(Level level, std::string_view line) {
    Sink sink;
    {
        std::lock_guard lock(sinkLock);
        sink = CurrentSink();
    }
    sink(level, line);
}

} // namespace engine
