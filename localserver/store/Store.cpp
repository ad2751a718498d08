#include "localserver/store/Store.h"

#include "engine/security/Hash.h"

#include <cstring>

using namespace engine;

namespace localserver {
namespace {

std::vector<RecordKind>& RecordKinds() {
    static std::vector<RecordKind> kinds;
    return kinds;
}

/// Names a type with all that its JSON consists of.
void Describe(const Type& type, std::set<const Type*>& known, std::string& text) {
    text += fmt::format("{}:{} ", type.name, static_cast<int>(type.kind));
    if (!known.insert(&type).second) return;
    if (type.key) Describe(type.key(), known, text);
    if (type.element) Describe(type.element(), known, text);
    if (type.kind != TypeKind::Record) return;
    for (const Field& field : type.Fields()) {
        text += field.key;
        Describe(*field.type, known, text);
    }
}

/// A number that changes with the records, as they do from one version of the program to the next.
int ShapeOfRecords() {
    static const int shape = [] {
        std::map<std::string_view, const Type*> types;
        for (const RecordKind& kind : RecordKinds()) types[kind.table] = &kind.type();
        std::set<const Type*> known;
        std::string text;
        for (const auto& [table, type] : types) {
            text += table;
            Describe(*type, known, text);
        }
        int hash = 0;
        std::memcpy(&hash, Sha256(text).data(), sizeof hash);
        return hash;
    }();
    return shape;
}

} // namespace

std::size_t detail::RegisterTable(const RecordKind& kind) {
    if (std::ranges::count(RecordKinds(), kind.table, &RecordKind::table)) {
        throw std::logic_error(fmt::format("Two records name the table {}", kind.table));
    }
    RecordKinds().push_back(kind);
    return RecordKinds().size() - 1;
}

Store::Store(SavedGame::Options options) {
    Load({});
    options.shape = ShapeOfRecords();
    if (!options.folder.empty()) saved.emplace(options, [this](std::span<const SavedRow> rows) { Load(rows); });
}

void Store::Load(std::span<const SavedRow> rows) {
    tables = std::vector<Table>(RecordKinds().begin(), RecordKinds().end());
    for (const SavedRow& row : rows) TableNamed(row.table).Load(row);
}

Table& Store::TableNamed(std::string_view name) {
    auto table = std::ranges::find(tables, name, &Table::Name);
    if (table == tables.end()) throw ForeignSavedGame(fmt::format("there is no table {}", name));
    return *table;
}

void Store::BackUp() {
    if (saved) saved->BackUp([this](const SavedRow& row) { TableNamed(row.table).Check(row); });
}

void Store::Transact(const std::function<void()>& work) {
    CheckTransaction(false);
    isInTransaction = true;
    std::vector<SavedRow> changed;
    try {
        work();
        for (Table& table : tables) table.ListChanges(changed);
        if (saved && !changed.empty()) saved->Write(changed);
    } catch (...) {
        isInTransaction = false;
        afterCommit.clear();
        for (Table& table : tables) table.Undo();
        throw;
    }
    isInTransaction = false;
    rowsWritten += std::ssize(changed);
    for (Table& table : tables) table.Keep();
    for (const auto& next : std::exchange(afterCommit, {})) next();
}

void Store::AfterCommit(std::function<void()> work) {
    CheckTransaction(true);
    afterCommit.push_back(std::move(work));
}

void Store::RemovePlayer(std::int32_t user) {
    CheckTransaction(true);
    for (Table& table : tables) table.RemovePlayer(user);
}

void Store::CheckTransaction(bool isNeeded) const {
    if (isInTransaction == isNeeded) return;
    throw std::logic_error(isNeeded ? "Records change only within a transaction" : "A transaction is running");
}

} // namespace localserver
