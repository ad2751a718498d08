#pragma once
#include <filesystem>
#include <memory>
#include <span>
#include <stdexcept>
#include <string>
#include <vector>

struct sqlite3;

namespace localserver {

/// One record as it lies on disk.
struct SavedRow {
    std::string table;
    std::string key;
    std::string body; // JSON; empty in a write that deletes the row
};

/// The disk is full or doesn't work. What was to be written isn't there.
class DiskFailure : public std::runtime_error {
public:
    DiskFailure(const std::string& message, bool isFull) : std::runtime_error(message), isFull(isFull) {}
    const bool isFull;
};

/// The file is no sound database.
class DamagedFile : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// What a program writes about itself into the file; 0 until then.
struct Stamp {
    int version = 0; // of the saved game
    int mark = 0;    // of the program's choice
    bool operator==(const Stamp&) const = default;
};

/// One SQLite file of rows, open while this lives. Everything may throw `DiskFailure` or `DamagedFile`.
class Database {
public:
    enum class Mode {
        Durable,  // a write survives a power cut
        Unsynced, // a write survives the end of the program
        ReadOnly,
    };
    Database(const std::filesystem::path& file, Mode mode);

    Stamp ReadStamp();
    bool IsEmpty();
    /// Checks the whole file first.
    std::vector<SavedRow> ReadAll();

    // Each is one transaction.
    void Write(std::span<const SavedRow> rows);
    void ReplaceAll(std::span<const SavedRow> rows, Stamp stamp);
    void WriteStamp(Stamp stamp);

    /// The bytes of a file that holds the same.
    std::string Image();
    /// Lets closing move the write-ahead log into the file. Without it, a damaged file stays as it was found.
    void CheckpointOnClose();

private:
    void Run(const std::string& sql);
    int ReadNumber(const char* sql);
    void Transact(const std::string& first, std::span<const SavedRow> rows);

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection;
};

} // namespace localserver
