#pragma once
#include "engine/device/Descriptor.h"
#include "localserver/store/Database.h"

#include <functional>
#include <optional>

namespace localserver {

/// Brings one row from a version to the next. Emptying the body drops the row.
using Migration = void (*)(SavedRow& row);

/// A row that doesn't fit its record.
class UnreadableRecord : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

/// A sound saved game that holds something this program doesn't know: a newer version, table or key.
class ForeignSavedGame : public std::runtime_error {
public:
    explicit ForeignSavedGame(std::string_view what);
};

/// The files of a server in its folder, which no other server can use while this lives:
///
///     server.db              all records
///     server.db.backup       the same at the last start that could read them all
///     server.db.damaged-N    what couldn't be read, as it was found
///
/// A damaged database is kept aside and the backup takes its place; without a sound backup the game begins anew. Where
/// the program is more likely at fault than the disk, nothing is touched and the constructor throws: for a foreign
/// saved game, and for an unreadable record that the backup can't replace.
class SavedGame {
public:
    struct Options {
        std::filesystem::path folder;
        std::span<const Migration> migrations; // the first leads from version 1 to 2
        Database::Mode mode = Database::Mode::Durable;
    };
    /// Takes these rows in place of all it was given before. Throws `UnreadableRecord` or `ForeignSavedGame`.
    using Loader = std::function<void(std::span<const SavedRow>)>;

    SavedGame(Options options, const Loader& load);

    /// All of them or none; on the disk when it returns.
    void Write(std::span<const SavedRow> rows) { database->Write(rows); }

    /// For the player, when the start found damage; otherwise empty.
    const std::string& Notice() const { return notice; }

private:
    int CurrentVersion() const { return static_cast<int>(options.migrations.size()) + 1; }
    void Open(const Loader& load);
    std::vector<SavedRow> ReadMigrated(Database& from) const;
    bool IsBackupSound(const Loader& load) const;
    void Recover(std::string_view damage, bool hasBackup, const Loader& load);
    void LeaveBackup();

    Options options;
    std::filesystem::path file;
    std::filesystem::path backup;
    engine::Descriptor lock;
    std::optional<Database> database;
    std::string notice;
};

} // namespace localserver
