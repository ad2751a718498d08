/*
 * Checks the fields of one row against one FieldCheck by reflection and notes what it finds in a
 * RowReport. The constructor resolves names to fields and a table once; a wrong name is an error
 * of the check itself and throws, while mistakes in content go to the report. Run tests the
 * condition, Walk follows each path through lists and records, and CheckField decides by type
 * whether CheckText or CheckItem goes on. The checker keeps a reference to its FieldCheck and
 * views into its texts, so the check must outlive it.
 */
#include "game/content/FieldChecker.h"

#include "engine/data/Values.h"
#include "game/content/ContentCheck.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/Scripts.h"
#include "game/content/TableInfo.h"

#include <algorithm>
#include <stdexcept>

using namespace engine;

namespace game {
namespace {

constexpr std::int64_t noId = -1;

std::vector<std::string_view> Split(std::string_view text, char between) {
    std::vector<std::string_view> parts;
    while (!text.empty()) {
        std::size_t end = std::min(text.find(between), text.size());
        parts.push_back(text.substr(0, end));
        // Past the last separator this removes what is left and ends the loop. "a b" gives "a" and
        // "b", and a separator at the very end adds no empty part.
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return parts;
}

/// None for an empty name.
const Field* FindField(const Type& record, std::string_view name) {
    // An option that the check leaves out has an empty name, so its field stays null and the code
    // that uses it is skipped.
    if (name.empty()) return nullptr;
    const Field* field = record.Fields().Find(name);
    if (!field) throw std::logic_error(fmt::format("a check names {}.{}, which doesn't exist", record.name, name));
    return field;
}

// Lets a path lead through a list as if it were one record.
const Type& ItemType(const Type& type) {
    return type.kind == TypeKind::List ? type.element() : type;
}

/// Calls `visit(item)` for each item of a list, or for the value itself.
template <class Visit>
void ForEachItem(const Type& type, const void* value, Visit visit) {
    if (type.kind != TypeKind::List) return visit(value);
    for (std::size_t i = 0; i < type.list->count(value); i++) visit(type.list->at(const_cast<void*>(value), i));
}

// For range and zero tests only: a double can't hold every 64-bit integer exactly, so ids are read
// with GetInteger instead.
double NumberIn(const Type& type, const void* value) {
    if (type.kind != TypeKind::Real) return static_cast<double>(GetInteger(type, value));
    return type.size == sizeof(float) ? *static_cast<const float*>(value) : *static_cast<const double*>(value);
}

bool IsNumber(const Type& type) {
    return type.kind == TypeKind::Integer || type.kind == TypeKind::Enum || type.kind == TypeKind::Real;
}

bool IsZeroOrEmpty(const Type& type, const void* value) {
    if (type.kind == TypeKind::Bool) return !*static_cast<const bool*>(value);
    return IsNumber(type) ? NumberIn(type, value) == 0 : IsEmptyValue(type, value);
}

} // namespace

FieldChecker::FieldChecker(const Type& row, const FieldCheck& check)
    : check(check), condition(FindField(row, check.when)), partner(FindField(row, check.pairsWith)),
      labelled(FindField(row, check.labelsIn)) {
    for (std::string_view name : Split(check.fields, ' ')) {
        Path& path = paths.emplace_back(Path{name, {}});
        const Type* record = &row;
        // "Items.ItemId" finds Items in the row, moves on to the type of its entries, and finds
        // ItemId there.
        for (std::string_view step : Split(name, '.')) {
            path.fields.push_back(FindField(*record, step));
            record = &ItemType(*path.fields.back()->type);
        }
    }
    if (check.linksTo.empty()) return;
    target = FindTable(check.linksTo);
    if (!target) throw std::logic_error(fmt::format("a check links to {}, which is no table", check.linksTo));
}

void FieldChecker::Run(const void* row, RowReport& report) const {
    // A condition field that is 0, false or empty switches off the whole check for this row,
    // `needed` included.
    if (condition && IsZeroOrEmpty(*condition->type, condition->In(row))) return;
    for (const Path& path : paths) Walk(path, 0, row, row, report);
}

// Goes one field deeper with each call. `record` moves along the path while `row` stays the whole
// row, because partner and label lists are looked up there. If Items has three entries, CheckField
// runs three times under the same name; if it has none, nothing on the path is checked.
void FieldChecker::Walk(const Path& path, std::size_t depth, const void* record, const void* row,
                        RowReport& report) const {
    const Field& field = *path.fields[depth];
    if (depth + 1 == path.fields.size()) return CheckField(path.name, *field.type, field.In(record), row, report);
    ForEachItem(*field.type, field.In(record), [&](const void* item) { Walk(path, depth + 1, item, row, report); });
}

void FieldChecker::CheckField(std::string_view name, const Type& type, const void* value, const void* row,
                              RowReport& report) const {
    // Comes first and returns, so a forgotten value is reported once and not again for its range
    // or its link.
    if (check.needed && IsZeroOrEmpty(type, value)) {
        return report.Mistake(fmt::format("{} is {}; was it forgotten?", name, IsNumber(type) ? "0" : "empty"));
    }
    // A holder is checked as the value inside it. Without one there is nothing more to check.
    if (type.kind == TypeKind::Holder) {
        const void* held = type.holder->get(const_cast<void*>(value));
        if (held) CheckField(name, type.element(), held, row, report);
        return;
    }
    if (partner) CheckPair(name, type.list->count(value), row, report);
    if (type.kind == TypeKind::Text) return CheckText(name, *static_cast<const std::string*>(value), row, report);
    if (!IsNumber(ItemType(type))) return;
    ForEachItem(type, value, [&](const void* item) { CheckItem(name, ItemType(type), item, report); });
}

void FieldChecker::CheckText(std::string_view name, const std::string& text, const void* row, RowReport& report) const {
    // Empty is allowed here; where it isn't, `needed` has already reported it.
    if (text.empty()) return;
    if (check.script) CheckScript(text, row, report);
    // With the folder "Sfx/" the text "Hit" asks for "Sfx/Hit".
    if (check.assetIn) report.NeedsAsset(name, std::string(*check.assetIn) + text);
}

// Both bounds are themselves allowed, and without bounds the infinities let every number pass. A
// number out of range is still checked as a link, so one item can give two mistakes.
void FieldChecker::CheckItem(std::string_view name, const Type& type, const void* item, RowReport& report) const {
    double number = NumberIn(type, item);
    if (number < check.min) report.Mistake(fmt::format("{} is {}, below {}", name, number, check.min));
    if (number > check.max) report.Mistake(fmt::format("{} is {}, above {}", name, number, check.max));
    if (!target) return;

    std::int64_t id = GetInteger(type, item);
    // -1 names no row in any check, 0 only where the check says so.
    if (id == noId || (id == 0 && check.zeroIsNone)) return;
    // Noted before the lookup, so ids that the table lacks are recorded as used too.
    report.Uses(fmt::format("{} {}", target->name, id));
    if (target->kind.table(report.Storage()).Has(id)) return;
    // The hint appears only if the check would accept -1: with a minimum of 0, following it would
    // just give another mistake.
    std::string_view hint = id == 0 && check.min <= noId ? " (-1 would name none)" : "";
    report.Mistake(fmt::format("{} names {}, which {} doesn't have{}", name, id, target->name, hint));
}

void FieldChecker::CheckPair(std::string_view name, std::size_t count, const void* row, RowReport& report) const {
    // The partner is read from the row itself, even when the list it is compared with lies deeper
    // on a path.
    std::size_t partners = partner->type->list->count(partner->In(row));
    if (count == partners) return;
    report.Mistake(fmt::format("{} has {} entries and {} has {}", name, count, partner->name, partners));
}

void FieldChecker::CheckScript(std::string_view script, const void* row, RowReport& report) const {
    // The kind is part of the lookup because each kind has its own names. Labels can be compared
    // only after a class was found, as its entry lists them.
    const ScriptInfo* found = scriptCatalog->Find(*check.script, script);
    if (!found) return report.Mistake(fmt::format("the script {} has no class", script));
    report.Uses(fmt::format("script {}", script));
    if (!labelled) return;
    for (const ScriptLabel& label : found->labels) CheckLabel(script, label, row, report);
}

void FieldChecker::CheckLabel(std::string_view script, const ScriptLabel& wanted, const void* row,
                              RowReport& report) const {
    const Type& entryType = ItemType(*labelled->type);
    const std::string* value = nullptr;
    ForEachItem(*labelled->type, labelled->In(row), [&](const void* entry) {
        // Works on a copy, so that removing spaces leaves the row as it was: "shock _range"
        // matches "shock_range".
        std::string present = *static_cast<const std::string*>(FindField(entryType, "label")->In(entry));
        std::erase(present, ' '); // as scripts look for it
        // The loop doesn't stop at a match, so of several entries with the same label the last one
        // counts.
        if (present == wanted.name) value = static_cast<const std::string*>(FindField(entryType, "value")->In(entry));
    });
    if (!value) {
        return report.Mistake(
            fmt::format("{} reads the label '{}', which {} doesn't have", script, wanted.name, labelled->name));
    }
    if (!wanted.linksTo.empty()) report.NeedsRow(wanted.name, std::atoll(value->c_str()), wanted.linksTo);
}

} // namespace game
