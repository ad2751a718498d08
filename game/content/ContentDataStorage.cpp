/*
 * Ties each listed table to its TableInfo at construction; Clear empties the same tables but
 * leaves keptRows alone.
 */
#include "game/content/ContentDataStorage.h"

#include "game/content/TableInfo.h"

namespace game {

ContentDataStorage::ContentDataStorage() {
    for (const TableInfo& info : AllTables()) info.kind.table(*this).SetInfo(info);
}

ContentDataStorage::~ContentDataStorage() = default;

void ContentDataStorage::Clear() {
    for (const TableInfo& info : AllTables()) info.kind.table(*this).Clear();
}

} // namespace game
