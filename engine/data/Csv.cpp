/*
 * Splits separated text into rows of cells and fills records from them through their type tables.
 * A scanner eats the text from the front and counts line ends on the way, so that errors can name
 * a line. Reading records builds on the plain parse: the first row that isn't blank is the header
 * and is matched to the fields once, then each later row is appended to the caller's list and
 * filled field by field. A cell that doesn't fit throws after its record was appended, so the list
 * keeps what was added until then.
 */
#include "engine/data/Csv.h"
#include "engine/data/Values.h"
#include <algorithm>
#include <fmt/format.h>
#include <optional>

namespace engine {

namespace {

/// Takes cells off the front of a text.
class CsvScanner {
public:
    CsvScanner(std::string_view text, const CsvStyle& style) : rest(text), style(style) {
        if (rest.starts_with("\xEF\xBB\xBF")) rest.remove_prefix(3);
    }

    bool AtEnd() const { return rest.empty(); }

    // A row has at least one cell, and "a," has two, the second empty. The line number is taken
    // first, since quoted cells may span several lines.
    CsvRow TakeRow() {
        CsvRow row{.line = line};
        do {
            row.cells.push_back(TakeCell());
        } while (Take(style.separator));
        // Unquoted cells stop only at a separator, a line end or the end of the text, so only
        // something like "a"b gets here.
        if (!TakeLineEnd() && !AtEnd()) throw CsvError(fmt::format("line {}: text behind a closing quote", line));
        return row;
    }

private:
    bool Take(char letter) {
        if (!rest.starts_with(letter)) return false;
        rest.remove_prefix(1);
        return true;
    }

    // "\r\n" counts as one line end, and so does either letter alone.
    bool TakeLineEnd() {
        bool taken = Take('\r');
        taken = Take('\n') || taken;
        line += taken;
        return taken;
    }

    std::string TakeCell() {
        // A quote opens a cell only as its first letter; in a"b it is plain text.
        if (style.quotes && Take('"')) return TakeQuotedCell();
        std::size_t length = 0;
        while (length < rest.size() && rest[length] != style.separator && rest[length] != '\n' &&
               rest[length] != '\r') {
            length++;
        }
        std::string cell(rest.substr(0, length));
        rest.remove_prefix(length);
        return cell;
    }

    std::string TakeQuotedCell() {
        int start = line;
        std::string cell;
        while (true) {
            std::size_t length = rest.find('"');
            if (length == rest.npos) throw CsvError(fmt::format("line {}: a cell has no closing quote", start));
            cell += rest.substr(0, length);
            line += static_cast<int>(std::count(rest.begin(), rest.begin() + length, '\n'));
            rest.remove_prefix(length + 1);
            // In "a""b" the first inner quote is followed by another, so one quote is added and
            // the loop goes on; the last one stands alone and ends the cell as a"b.
            if (!Take('"')) return cell;
            cell += '"';
        }
    }

    std::string_view rest;
    const CsvStyle& style;
    int line = 1;
};

// A line of separators such as ",," has several cells and is not blank.
bool IsBlank(const CsvRow& row) {
    return row.cells.size() == 1 && row.cells[0].find_first_not_of(" \t") == std::string::npos;
}

/// Where a field's cells stand; none when the table has no such column.
struct Column {
    const Field& field;
    std::optional<std::size_t> index;
};

std::vector<Column> MatchColumns(const Type& record, const std::vector<std::string>& header) {
    std::vector<Column> columns;
    for (const Field& field : record.Fields()) {
        auto title = std::find(header.begin(), header.end(), field.name);
        std::optional<std::size_t> index;
        if (title != header.end()) index = title - header.begin();
        columns.push_back({field, index});
    }
    return columns;
}

void FillField(const Column& column, const CsvRow& row, void* record) {
    const Field& field = column.field;
    // A short row is an error only if a field's column is missing; cells of unknown columns may be
    // left off the end.
    if (column.index && *column.index >= row.cells.size()) {
        throw CsvError(fmt::format("line {}: too short for column {}", row.line, field.name));
    }
    if (!column.index || row.cells[*column.index].empty()) return ClearValue(*field.type, field.In(record));
    if (!SetFromText(*field.type, field.In(record), row.cells[*column.index])) {
        throw CsvError(fmt::format("line {}: \"{}\" does not fit column {} ({})", row.line, row.cells[*column.index],
                                   field.name, field.type->name));
    }
}

} // namespace

std::vector<CsvRow> ParseCsv(std::string_view text, const CsvStyle& style) {
    CsvScanner scanner(text, style);
    std::vector<CsvRow> rows;
    while (!scanner.AtEnd()) {
        CsvRow row = scanner.TakeRow();
        if (!IsBlank(row)) rows.push_back(std::move(row));
    }
    return rows;
}

void ReadCsv(std::string_view text, const Type& listType, void* rows, const CsvStyle& style) {
    std::vector<CsvRow> lines = ParseCsv(text, style);
    if (lines.empty()) throw CsvError("the table is empty");
    std::vector<Column> columns = MatchColumns(listType.element(), lines[0].cells);
    for (auto row = lines.begin() + 1; row != lines.end(); ++row) {
        void* record = listType.list->append(rows);
        for (const Column& column : columns) FillField(column, *row, record);
    }
}

} // namespace engine
