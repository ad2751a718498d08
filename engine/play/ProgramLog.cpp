/*
 * Sends the log to a file and the terminal for as long as a ProgramLog lives. The constructor
 * opens the file first and then puts its own sink in place of the former one, so the first line
 * that arrives finds the file open. From then on Write handles each line under a lock and has
 * BeginFile start over when the size limit would be passed. The destructor puts the former sink
 * back.
 */
#include "engine/play/ProgramLog.h"

#include <cstdio>

namespace engine {
namespace {

namespace fs = std::filesystem;

// Copies all but the tags: "<color=red>Hi</color>" becomes "Hi". A tag that is never closed by '>'
// stays as plain text.
std::string WithoutColorTags(std::string_view text) {
    std::string plain;
    for (std::size_t at = 0; at < text.size(); ++at) {
        const std::string_view rest = text.substr(at);
        const bool isTag = rest.starts_with("<color=") || rest.starts_with("</color>");
        const std::size_t end = isTag ? rest.find('>') : rest.npos;
        if (end == rest.npos) {
            plain += text[at];
        } else {
            // Lands on the '>' itself, and the loop's own step goes past it: for "<color=red>"
            // from 0 to 10, then to 11.
            at += end;
        }
    }
    return plain;
}

} // namespace

ProgramLog::ProgramLog(Options given)
    : options(std::move(given)), faults([this](const std::string& fault) {
          if (!options.isVerbose) fmt::print(stderr, "error: {}\n", fault);
      }) {
    BeginFile();
    // The sink holds a bare pointer to this object, so the destructor has to take it out before
    // the members go.
    former = Log::SetSink([this](Log::Level level, std::string_view text) { Write(level, text); });
}

ProgramLog::~ProgramLog() {
    Log::SetSink(std::move(former));
}

void ProgramLog::Write(Log::Level level, std::string_view text) {
    if (options.file.empty() && !options.isVerbose) return;
    // Indexed by the level's number, so the order must follow Log::Level.
    constexpr const char* names[]{"debug", "info", "warning", "error"};
    const std::string line = fmt::format("{}: {}\n", names[static_cast<int>(level)], WithoutColorTags(text));
    std::lock_guard lock(writing);
    if (options.isVerbose) std::fputs(line.c_str(), stderr);
    // A line longer than a whole file is cut, so that it fits into a fresh one.
    const std::string_view fitting = std::string_view(line).substr(0, options.largestFile);
    // With a limit of 2097152 bytes and 2097100 written, a line of 60 goes into a new file.
    if (written + fitting.size() > options.largestFile) BeginFile();
    file << fitting << std::flush; // the last lines before a crash matter most
    written += fitting.size();
}

// Write calls it with the lock held, so a log line sent from here would wait for itself.
void ProgramLog::BeginFile() {
    if (options.file.empty()) return;
    std::error_code ignored; // the game runs without a log, too
    // Closed before the renaming, as Windows may refuse to rename an open file.
    file.close();
    fs::rename(options.file, fs::path(options.file).concat(".old"), ignored);
    file.open(options.file);
    fs::permissions(options.file, fs::perms::owner_read | fs::perms::owner_write, ignored);
    written = 0;
}

} // namespace engine
