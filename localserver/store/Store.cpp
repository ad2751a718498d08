#include "localserver/store/Store.h"

namespace localserver {
namespace {

std::vector<RecordKind>& RecordKinds() {
    static std::vector<RecordKind> kinds;
    return kinds;
}

} // namespace

std::size_t detail::RegisterTable(const RecordKind& kind) {
    if (std::ranges::count(RecordKinds(), kind.table, &RecordKind::table)) {
        throw std::logic_error(fmt::format("Two records name the table {}", kind.table));
    }
    RecordKinds().push_back(kind);
    return RecordKinds().size() - 1;
}

Store::Store(const SavedGame::Options& options) {
    Load({});
    if (!options.folder.empty()) saved.emplace(options, [this](std::span<const SavedRow> rows) { Load(rows); });
}

void Store::Load(std::span<const SavedRow> rows) {
    tables = std::vector<Table>(RecordKinds().begin(), RecordKinds().end());
    for (const SavedRow& row : rows) {
        auto table = std::ranges::find(tables, row.table, &Table::Name);
        if (table == tables.end()) throw ForeignSavedGame(fmt::format("there is no table {}", row.table));
        table->Load(row);
    }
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
