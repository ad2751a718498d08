#pragma once
#include "game/content/ContentDataProvider.h"

namespace game {

struct TableInfo;

/// Reads the tables from the data assets in their folders, all at once.
class ScriptableDataProvider : public ContentDataProvider {
public:
    using ContentDataProvider::ContentDataProvider;
    engine::Task<> Initialize() override;

    /// A single table, for whoever needs only a few.
    static void LoadTable(const TableInfo& info, ContentDataStorage& storage);
};

} // namespace game
