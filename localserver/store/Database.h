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

/// One SQLite file of rows, open while this lives. Everything may throw `DiskFailure` or `DamagedFile`.
class Database {
public:
    enum class Mode {
        Durable,  // a write survives a power cut
        Unsynced, // a write survives the end of the program
        ReadOnly,
    };
    Database(const std::filesystem::path& file, Mode mode);

    /// 0 until something is written.
    int Version();
    /// A mark of the program's choice, 0 until it is set.
    int Mark();
    void SetMark(int mark);
    bool IsEmpty();
    /// Checks the whole file first.
    std::vector<SavedRow> ReadAll();

    // Each is one transaction.
    void Write(std::span<const SavedRow> rows);
    void ReplaceAll(std::span<const SavedRow> rows, int version);

    /// The bytes of a file that holds the same.
    std::string Image();
    /// Lets closing move the write-ahead log into the file. Without it, a damaged file stays as it was found.
    void CheckpointOnClose();

private:
    void Run(const std::string& sql);
    void Transact(const std::string& first, std::span<const SavedRow> rows);

    std::unique_ptr<sqlite3, int (*)(sqlite3*)> connection;
};

} // namespace localserver
