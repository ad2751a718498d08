#pragma once
#include "engine/data/Reflect.h"
#include "game/content/ContentDataProvider.h"

#include <memory>
#include <string_view>
#include <vector>

namespace game {

/// Reads the tables that have a text form from comma-separated texts: one line for each row, columns by field name in
/// any order. It can stand in for the data assets.
class CsvDataProvider : public ContentDataProvider {
public:
    using ContentDataProvider::ContentDataProvider;
    engine::Task<> Initialize() override;
};

/// Makes a row of each line below the header. An empty cell or an absent column gives 0, false or nothing, whatever a
/// fresh row holds. Lists stand in one cell, separated by semicolons; quotes are letters like any other. Stricter than
/// other text: truth values are words, and a name that an enumeration lacks leaves the field as it is. Throws
/// `ContentError` with line and column.
std::vector<std::shared_ptr<void>> ReadCsvRows(std::string_view text, const engine::Type& row,
                                               std::shared_ptr<void> (*make)());

} // namespace game
