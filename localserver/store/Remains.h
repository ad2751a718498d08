#pragma once
#include "localserver/store/Database.h"

#include <set>
#include <string_view>

namespace localserver {

/// What can still be read of a damaged database. SQLite itself gives up at the first broken page, so this looks at each
/// page by itself: a broken one costs only the rows on it.
struct Remains {
    int version = 0; // of the saved game
    std::vector<SavedRow> rows;
    /// Table and key of the rows that are listed in the index, but were on a broken page.
    std::set<std::pair<std::string, std::string>> lost;
    /// So much is broken that more rows than those may have been there.
    bool mayLackMore = false;
};

/// `file` has the bytes of an SQLite database without a write-ahead log.
Remains ReadRemains(std::string_view file);

} // namespace localserver
