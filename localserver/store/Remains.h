#pragma once
#include "localserver/store/Database.h"

#include <set>
#include <string_view>

namespace localserver {

/// What can still be read of a damaged database. SQLite itself gives up at the first broken page, so this looks at each
/// page by itself: a broken one costs only the rows on it.
struct Remains {
    using Name = std::pair<std::string, std::string>; // table and key
    static Name NameOf(const SavedRow& row) { return {row.table, row.key}; }

    Stamp stamp;
    std::vector<SavedRow> rows;
    std::set<Name> lost; // rows that are listed in the index, but were on a broken page
    /// So much is broken that more rows than those may have been there.
    bool mayLackMore = false;

    /// Whether the row may have been there and can't be read any more.
    bool Lacks(const SavedRow& row) const { return mayLackMore || lost.contains(NameOf(row)); }
};

/// `file` has the bytes of an SQLite database without a write-ahead log.
Remains ReadRemains(std::string_view file);

} // namespace localserver
