/*
 * Fills the storage from CSV texts. Initialize picks the tables that have a step and loads them in
 * that order; LoadTable reads a text, has ReadCsvRows turn its lines into rows and hands them to
 * AddRows. Columns are matched to fields by the names in the header, and SetCell chooses how to
 * read a cell by the field's type. The setters answer false when a cell doesn't fit, which
 * FillField turns into a ContentError that ends the load.
 */
#include "game/content/CsvDataProvider.h"

#include "engine/assets/Assets.h"
#include "engine/data/Csv.h"
#include "engine/data/Letters.h"
#include "engine/data/Numbers.h"
#include "engine/data/Values.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/TableInfo.h"

using namespace engine;

namespace game {
namespace {

// Cuts blanks and tabs at both ends only: "  a b " starts at 2 and ends at 4, which leaves the 3
// characters "a b". Text of nothing but blanks becomes empty.
std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t";
    std::size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? "" : text.substr(first, text.find_last_not_of(blanks) - first + 1);
}

// Case and outer blanks don't matter, so " TRUE" is true. Any other word than true or false sets
// false and is reported as not fitting.
bool SetBool(bool& value, std::string_view cell) {
    std::string word = ToLower(Trim(cell));
    value = word == "true";
    return value || word == "false";
}

bool SetInteger(const Type& type, void* value, std::string_view cell) {
    std::optional<std::int64_t> number = ParseNumber<std::int64_t>(cell);
    // Checked before writing, so a number too big for the field, such as 300 for 8 bits, is
    // refused instead of cut off.
    if (!number || !FitsInteger(type, *number)) return false;
    engine::SetInteger(type, value, *number);
    return true;
}

bool SetEnum(const Type& type, void* value, std::string_view cell) {
    // Numbers are tried before names: "2" makes an AttackType Melee, while "-1" is refused.
    if (std::optional<std::int64_t> number = ParseNumber<std::int64_t>(cell)) {
        return *number >= 0 && SetInteger(type, value, cell);
    }
    for (const FieldEntry* named = type.entries; named->name; named++) {
        if (Trim(cell) == named->name) engine::SetInteger(type, value, named->place);
    }
    return true;
}

// Declared ahead because SetList and SetCell call each other.
bool SetCell(const Type& type, void* value, std::string_view cell);

bool SetList(const Type& type, void* list, std::string_view cell) {
    // Only numbers can be list elements, since a text could itself contain the separators.
    if (type.element().kind != TypeKind::Integer && type.element().kind != TypeKind::Real) return false;
    type.list->clear(list);
    while (true) {
        // Both separators count, even mixed: "4;5,6" gives three elements. The last one is the
        // piece after which no separator is found.
        std::size_t end = cell.find_first_of(";,");
        if (!SetCell(type.element(), type.list->append(list), cell.substr(0, end))) return false;
        if (end == cell.npos) return true;
        cell.remove_prefix(end + 1);
    }
}

/// Says whether the cell fits. Records and references have no text form.
bool SetCell(const Type& type, void* value, std::string_view cell) {
    switch (type.kind) {
    case TypeKind::Text: *static_cast<std::string*>(value) = cell; return true;
    case TypeKind::Bool: return SetBool(*static_cast<bool*>(value), cell);
    case TypeKind::Integer: return SetInteger(type, value, cell);
    case TypeKind::Real: return SetFromText(type, value, cell);
    case TypeKind::Enum: return SetEnum(type, value, cell);
    case TypeKind::List: return SetList(type, value, cell);
    case TypeKind::Holder: return SetCell(type.element(), type.holder->make(value), cell);
    default: return false;
    }
}

/// The number of the field's column; none when the table has no such column.
std::optional<std::size_t> ColumnOf(const Field& field, const CsvRow& header) {
    for (std::size_t column = 0; column < header.cells.size(); column++) {
        // Removes a backslash followed by an r, written out as two characters, not a real carriage
        // return.
        if (ReplaceAll(header.cells[column], "\\r", "") == field.name) return column;
    }
    return std::nullopt;
}

void FillField(const Field& field, std::optional<std::size_t> column, const CsvRow& line, void* row) {
    // A missing column is fine and clears the field, but a line that ends before an existing
    // column is an error: column 5 needs at least 6 cells.
    if (column && *column >= line.cells.size()) {
        throw ContentError(fmt::format("line {} is too short for column {}", line.line, field.name));
    }
    std::string cell = column ? ReplaceAll(line.cells[*column], "\\r\\n", "") : "";
    if (cell.empty()) return ClearValue(*field.type, field.In(row));
    if (!SetCell(*field.type, field.In(row), cell)) {
        throw ContentError(fmt::format("line {}: \"{}\" does not fit column {}", line.line, cell, field.name));
    }
}

// NOLINTNEXTLINE(*-coroutine-parameters): the storage outlives its providers
Task<> LoadTable(TableInfo info, ContentDataStorage& storage) {
    auto text = co_await Assets::LoadAsync<std::string>(std::string(info.csv.path));
    if (!text) throw ContentError(fmt::format("{} is missing", info.csv.path));
    RowPointers rows;
    for (std::shared_ptr<void>& row : ReadCsvRows(*text, info.kind.row(), info.kind.make)) {
        if (info.kind.onReadFromCsv) info.kind.onReadFromCsv(row.get());
        rows.push_back(row.get());
        // The tables get bare pointers, so the storage has to own the rows. The pointer is taken
        // above, before the move empties this one.
        storage.Keep(std::move(row));
    }
    AddRows(info, rows, storage);
}

} // namespace

// All lines are read before LoadTable adds a row, so one bad cell leaves that table untouched. A
// header without lines gives no rows.
std::vector<std::shared_ptr<void>> ReadCsvRows(std::string_view text, const Type& row,
                                               std::shared_ptr<void> (*make)()) {
    std::vector<CsvRow> lines = ParseCsv(text, {.quotes = false});
    if (lines.empty()) throw ContentError("Raw data is empty");
    // Has one entry for each field in the order of Fields, so the same index serves both below.
    std::vector<std::optional<std::size_t>> columns;
    for (const Field& field : row.Fields()) columns.push_back(ColumnOf(field, lines.front()));

    std::vector<std::shared_ptr<void>> rows;
    for (auto line = lines.begin() + 1; line != lines.end(); ++line) {
        rows.push_back(make());
        for (std::size_t i = 0; i < columns.size(); i++)
            FillField(row.Fields()[i], columns[i], *line, rows.back().get());
    }
    return rows;
}

Task<> CsvDataProvider::Initialize() {
    std::vector<const TableInfo*> steps;
    for (const TableInfo& info : AllTables()) {
        // Step 0 means that the table isn't loaded from CSV.
        if (info.csv.step) steps.push_back(&info);
    }
    // Tables that share a step have no fixed order among themselves.
    std::ranges::sort(steps, {}, [](const TableInfo* info) { return info->csv.step; });
    for (const TableInfo* info : steps) co_await LoadTable(*info, storage);
    isInitialized = true;
}

} // namespace game
