/*
 * Keeps pointers to rows and finds them by key. `SetInfo` must run before rows are added, because
 * it looks up the key fields that the other methods read through. `KeyOf` turns a row's key into a
 * number, and `places` maps that number to a position: in `rows` for a `RowTable`, in `groups` for
 * a `RowGroupTable`. The rows themselves aren't copied, so they must outlive their use here.
 */
#include "game/content/Table.h"

#include "engine/data/Values.h"
#include "game/content/TableInfo.h"

namespace game {
namespace {

const engine::Field& FieldOf(const TableInfo& info, std::string_view name) {
    const engine::Field* field = info.kind.row().Fields().Find(name);
    if (!field) throw std::logic_error(fmt::format("{} has no field {}", info.name, name));
    return *field;
}

} // namespace

void AnyTable::SetInfo(const TableInfo& newInfo) {
    info = &newInfo;
    key = &FieldOf(*info, info->key);
    if (!info->innerKey.empty()) innerKey = &FieldOf(*info, info->innerKey);
}

void AnyTable::Clear() {
    rows.clear();
    places.clear();
    texts.clear();
}

// Integer keys stand for themselves. Texts are numbered as they first appear: "a" gets 0, "b" gets
// 1, and a second "a" gets 0 again.
std::int64_t AnyTable::KeyOf(const void* row) {
    if (key->type->kind != engine::TypeKind::Text) return engine::GetInteger(*key->type, key->In(row));
    const auto& text = *static_cast<const std::string*>(key->In(row));
    auto known = texts.find(text);
    if (known != texts.end()) return known->second;
    auto number = static_cast<std::int64_t>(texts.size());
    return texts[text] = number;
}

void AnyTable::FailTwice(const void* row) const {
    throw ContentError(fmt::format("{}: there are two rows with {} {}", info->name, key->name,
                                   engine::ValueText(*key->type, key->In(row))));
}

void RowTable::Add(const RowPointers& added) {
    for (const void* row : added) AddRow(row);
}

// With `LastCounts` a repeated key takes over the earlier position: for keys 5, 7, 5 the third row
// replaces the first and the table still has two rows. A setting other than the two tested keeps
// the first row.
void RowTable::AddRow(const void* row) {
    std::int64_t number = KeyOf(row);
    auto place = places.find(number);
    if (place == places.end()) {
        places[number] = static_cast<std::uint32_t>(rows.size());
        rows.push_back(row);
        return;
    }
    if (info->sameKey == SameKey::IsError) FailTwice(row);
    if (info->sameKey == SameKey::LastCounts) rows[place->second] = row;
}

// By row, each row joins the group of its own key. Otherwise all of `added` forms one group under
// the key of its first row, and the keys of the rest aren't read.
void RowGroupTable::Add(const RowPointers& added) {
    if (info->grouping == Grouping::ByRow) {
        for (const void* row : added) AddRow(KeyOf(row), row);
        return;
    }
    if (added.empty()) throw ContentError(fmt::format("{}: a collection is empty", info->name));
    std::int64_t group = KeyOf(added.front());
    // Tests for rows, not for a place, so a group emptied by `Clear` can be filled again.
    if (!FindGroup(group).empty()) FailTwice(added.front());
    for (const void* row : added) {
        if (innerKey && FindRow(group, InnerKeyOf(row))) FailTwice(row);
        AddRow(group, row);
    }
}

void RowGroupTable::AddRow(std::int64_t group, const void* row) {
    auto place = places.find(group);
    if (place == places.end()) {
        places[group] = static_cast<std::uint32_t>(groups.size());
        groups.emplace_back();
        // The earlier search gave the end iterator, so the new place must be looked up again.
        place = places.find(group);
    }
    groups[place->second].push_back(row);
    rows.push_back(row);
}

void RowGroupTable::Clear() {
    // Who holds a group sees its new rows after a reload.
    rows.clear();
    // The groups are emptied but stay, as do `places` and `texts`, so a key leads to the same
    // group as before.
    for (RowPointers& group : groups) group.clear();
}

std::int64_t RowGroupTable::InnerKeyOf(const void* row) const {
    return engine::GetInteger(*innerKey->type, innerKey->In(row));
}

// An unknown key gives a shared empty list, so callers can loop without a test.
const RowPointers& RowGroupTable::FindGroup(std::int64_t wanted) const {
    static const RowPointers none;
    auto place = places.find(wanted);
    return place == places.end() ? none : groups[place->second];
}

// Needs a table with an inner key, which `InnerKeyOf` reads without a test.
const void* RowGroupTable::FindRow(std::int64_t group, std::int64_t inner) const {
    for (const void* row : FindGroup(group)) {
        if (InnerKeyOf(row) == inner) return row;
    }
    return nullptr;
}

} // namespace game
