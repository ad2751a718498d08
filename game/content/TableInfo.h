#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"
#include "game/content/Table.h"

#include <memory>
#include <span>
#include <string_view>

namespace engine {
class Classes;
class DataAsset;
} // namespace engine

namespace game {

class ContentDataStorage;
class RowReport;

/// What happens to a row whose key the table already has.
enum class SameKey {
    IsError,
    FirstCounts,
    LastCounts, // in the place of the first
};

/// Where the rows of a `GroupTable` belong.
enum class Grouping {
    ByRow,   // to the group that each names
    ByAsset, // all rows of an asset together, to the group that its first row names
};

/// What loading needs to know of the C++ types behind a table. `TableInfo.cpp` makes it of the table's declaration.
struct RowKind {
    AnyTable& (*table)(ContentDataStorage& storage) = nullptr;
    const engine::Type& (*row)() = nullptr;
    void (*addClass)(engine::Classes& classes, std::string_view folder) = nullptr;
    /// Adds the rows that an asset holds: itself, or the entries of a collection. False when it is something else.
    bool (*rowsOf)(engine::DataAsset& asset, RowPointers& rows) = nullptr;
    std::shared_ptr<void> (*make)() = nullptr;
    void (*onReadFromCsv)(void* row) = nullptr; // of rows whose text form differs
    /// Of rows that follow from those of other tables, which stand above theirs in the list.
    void (*complete)(const void* row, const ContentDataStorage& storage) = nullptr;
    std::span<const FieldCheck> checks;
    void (*check)(const void* row, RowReport& report) = nullptr; // of rows that say more than `checks` can
};

struct CsvFile {
    int step = 0; // in the order of loading; 0 when the table has no text form
    std::string_view path;
};

/// One line of the list of all tables.
struct TableInfo {
    std::string_view name;
    RowKind kind;
    std::string_view key;
    std::string_view innerKey;
    Grouping grouping = Grouping::ByRow;
    SameKey sameKey = SameKey::IsError;
    std::string_view onlyIf; // takes the rows in which this flag is set
    std::string_view unless; // leaves them out
    std::string_view folder; // of the data assets
    CsvFile csv;
};

/// All tables in the order in which their assets are loaded.
std::span<const TableInfo> AllTables();
/// None when there is no such table.
const TableInfo* FindTable(std::string_view name);

/// Completes the rows by those of the tables that are loaded before, and adds them to theirs.
void AddRows(const TableInfo& info, const RowPointers& rows, ContentDataStorage& storage);

/// Makes the rows known to the engine, so that assets can hold them and refer to them.
void AddContentClasses(engine::Classes& classes);

} // namespace game
