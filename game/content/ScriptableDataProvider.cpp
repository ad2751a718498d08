/*
 * Fills the storage table by table: the rows of each asset in the table's folder are collected,
 * filtered by the table's flags and added.
 */
#include "game/content/ScriptableDataProvider.h"

#include "engine/assets/Assets.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/TableInfo.h"

namespace game {
namespace {

void KeepRowsWithFlag(const TableInfo& info, std::string_view flag, bool wanted, RowPointers& rows) {
    // The flag must name a `bool` field of the row type, since the result is used without a test.
    const engine::Field& field = *info.kind.row().Fields().Find(flag);
    std::erase_if(rows, [&](const void* row) { return *static_cast<const bool*>(field.In(row)) != wanted; });
}

} // namespace

void ScriptableDataProvider::LoadTable(const TableInfo& info, ContentDataStorage& storage) {
    RowPointers rows;
    for (const auto& asset : engine::Assets::LoadFolder<engine::DataAsset>(info.folder)) {
        // The list is reused, so leftovers of the previous asset must go before the next one.
        rows.clear();
        if (!info.kind.rowsOf(*asset, rows)) continue;
        if (!info.onlyIf.empty()) KeepRowsWithFlag(info, info.onlyIf, true, rows);
        if (!info.unless.empty()) KeepRowsWithFlag(info, info.unless, false, rows);
        AddRows(info, rows, storage);
    }
}

engine::Task<> ScriptableDataProvider::Initialize() {
    for (const TableInfo& info : AllTables()) LoadTable(info, storage);
    isInitialized = true;
    co_return;
}

} // namespace game
