/*
 * Goes through the loaded rows of the listed tables and collects what is wrong with them as text.
 * CheckTable runs the shared field checkers on a row first, then the table's own check if it has
 * one. Both write through a RowReport, which puts the row's name before each mistake and files the
 * rows it names under its key.
 */
#include "game/content/ContentCheck.h"

#include "engine/assets/Assets.h"
#include "engine/data/Values.h"
#include "engine/draw/Fonts.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/FieldChecker.h"
#include "game/content/TableInfo.h"

using namespace engine;

namespace game {
namespace {

/// "ProjectileDatas 26 (Frost ball)"
std::string NameOf(const TableInfo& info, const void* row) {
    const Type& type = info.kind.row();
    auto text = [&](std::string_view field) {
        return ValueText(*type.Fields().Find(field)->type, type.Fields().Find(field)->In(row));
    };
    std::string name = fmt::format("{} {}", info.name, text(info.key));
    if (!info.innerKey.empty()) name += fmt::format(", {} {}", info.innerKey, text(info.innerKey));
    // The first text field whose name ends in "Name" decides. If it is empty, the name stays
    // without brackets and no later field is tried.
    for (const Field& field : type.Fields()) {
        if (!field.name.ends_with("Name") || field.type->kind != TypeKind::Text) continue;
        return IsEmptyValue(*field.type, field.In(row)) ? name : fmt::format("{} ({})", name, text(field.name));
    }
    return name;
}

void CheckTable(const TableInfo& info, ContentDataStorage& storage, ContentFindings& findings) {
    std::vector<FieldChecker> checkers;
    // The checkers depend on the row type alone, so one set serves the whole table.
    for (const FieldCheck& check : info.kind.checks) checkers.emplace_back(info.kind.row(), check);
    for (const void* row : info.kind.table(storage).AllRows()) {
        const Field& key = *info.kind.row().Fields().Find(info.key);
        RowReport report(storage, NameOf(info, row), findings,
                         fmt::format("{} {}", info.name, ValueText(*key.type, key.In(row))));
        for (const FieldChecker& checker : checkers) checker.Run(row, report);
        if (info.kind.check) info.kind.check(row, report);
    }
}

} // namespace

void RowReport::Mistake(std::string_view text) {
    findings.mistakes.push_back(fmt::format("{}: {}", rowName, text));
}

void RowReport::NeedsRow(std::string_view field, std::int64_t id, std::string_view table) {
    // Noted before the lookup, so even an id without a row, say 19 in SpellDatas, appears among
    // the uses as "SpellDatas 19". The table name must be one that FindTable knows, because its
    // result is used unchecked.
    Uses(fmt::format("{} {}", table, id));
    if (FindTable(table)->kind.table(storage).Has(id)) return;
    Mistake(fmt::format("{} names {}, which {} doesn't have", field, id, table));
}

void RowReport::NeedsAsset(std::string_view field, std::string_view path) {
    bool isIcon = path.find('/') == std::string_view::npos && Fonts::Shared().HasIcon(path);
    if (isIcon || Assets::Has(path)) return;
    Mistake(fmt::format("{} names '{}', which isn't among the assets", field, path));
}

void CheckRows(ContentDataStorage& storage, ContentFindings& findings) {
    for (const TableInfo& info : AllTables()) CheckTable(info, storage, findings);
}

} // namespace game
