#pragma once
#include "engine/data/Reflect.h"
#include "game/content/FieldCheck.h"

#include <string>
#include <string_view>
#include <vector>

namespace game {

class RowReport;
struct ScriptLabel;
struct TableInfo;

/// One check of one kind of row, with all its names looked up. Throws for a field or table that doesn't exist.
class FieldChecker {
public:
    FieldChecker(const engine::Type& row, const FieldCheck& check);
    void Run(const void* row, RowReport& report) const;

private:
    /// A field, with the records that lead to it.
    struct Path {
        std::string_view name;
        std::vector<const engine::Field*> fields;
    };

    void Walk(const Path& path, std::size_t depth, const void* record, const void* row, RowReport& report) const;
    void CheckField(std::string_view name, const engine::Type& type, const void* value, const void* row,
                    RowReport& report) const;
    void CheckText(std::string_view name, const std::string& text, const void* row, RowReport& report) const;
    void CheckItem(std::string_view name, const engine::Type& type, const void* item, RowReport& report) const;
    void CheckPair(std::string_view name, std::size_t count, const void* row, RowReport& report) const;
    void CheckScript(std::string_view script, const void* row, RowReport& report) const;
    void CheckLabel(std::string_view script, const ScriptLabel& wanted, const void* row, RowReport& report) const;

    const FieldCheck& check;
    std::vector<Path> paths;
    const TableInfo* target = nullptr;
    const engine::Field* condition = nullptr;
    const engine::Field* partner = nullptr;
    const engine::Field* labelled = nullptr;
};

} // namespace game
