#pragma once
#include "engine/data/Reflect.h"
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

struct CsvStyle {
    char separator = ',';
    /// Cells may stand in double quotes and then hold separators, line breaks and doubled quotes. Without this, quotes
    /// are letters like any other.
    bool quotes = true;
};

/// A table that does not fit its rows; names line and column.
class CsvError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

struct CsvRow {
    int line; // in the text, from 1
    std::vector<std::string> cells;
};

/// All rows with their cells as they stand there, the header included. Blank lines are left out; any line ending and a
/// byte order mark are understood.
std::vector<CsvRow> ParseCsv(std::string_view text, const CsvStyle& style = {});

/// Makes a record of each line below the header, whose cells name the fields; their order is free. An empty cell, or a
/// field without a column, sets the field's empty value (0, false, ""), whatever a fresh record holds. Unknown columns
/// are ignored. Throws CsvError for a missing header, a short line, or a cell that does not fit its field.
void ReadCsv(std::string_view text, const Type& listType, void* rows, const CsvStyle& style = {});
template <class Row>
std::vector<Row> ReadCsv(std::string_view text, const CsvStyle& style = {}) {
    std::vector<Row> rows;
    ReadCsv(text, TypeOf<std::vector<Row>>(), &rows, style);
    return rows;
}

} // namespace engine
