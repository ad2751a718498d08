#include "localserver/store/Remains.h"

#include <algorithm>
#include <cstdint>
#include <functional>

// See "Database File Format" in SQLite's documentation.

namespace localserver {
namespace {

constexpr std::size_t pageSize = 4096; // SQLite's usual one
constexpr std::string_view magic = "SQLite format 3";
constexpr std::size_t fileHeader = 100;
constexpr std::size_t pageCountAt = 28, versionAt = 60, markAt = 68;
constexpr std::size_t linkSize = 4; // the number of a page

enum PageKind : std::uint8_t { indexNode = 2, indexLeaf = 10, tableLeaf = 13 };

/// Columns of a row or of an entry of the index. Those that are no text stay empty.
using Columns = std::vector<std::string>;

class PageReader {
public:
    explicit PageReader(std::string_view file) : file(file) {}

    /// Calls `take` for all that can be read of the pages of this kind.
    void ReadAll(PageKind kind, const std::function<void(Columns)>& take) const {
        for (std::size_t page = 0; page < file.size(); page += pageSize) {
            const std::size_t header = page == 0 ? fileHeader : page;
            if (header >= file.size() || Number(header, 1) != kind) continue;
            const std::size_t cells = header + (kind == indexNode ? 12 : 8);
            for (std::uint64_t i = 0; i < NumberOr0(header + 3, 2); i++) {
                try {
                    take(ReadCell(kind, page + Number(cells + 2 * i, 2)));
                } catch (const DamagedFile&) {
                }
            }
        }
    }

    std::uint64_t NumberOr0(std::size_t at, std::size_t size) const {
        return at + size <= file.size() ? Number(at, size) : 0;
    }

private:
    std::string_view Bytes(std::size_t at, std::size_t size) const {
        if (at > file.size() || size > file.size() - at) throw DamagedFile("a record leaves the file");
        return file.substr(at, size);
    }

    std::uint64_t Number(std::size_t at, std::size_t size) const {
        std::uint64_t number = 0;
        for (char byte : Bytes(at, size)) number = number << 8 | static_cast<std::uint8_t>(byte);
        return number;
    }

    /// Seven bits a byte, and eight of a ninth.
    static std::uint64_t TakeVarint(std::string_view& bytes) {
        std::uint64_t number = 0;
        for (std::size_t i = 0; i < std::min<std::size_t>(bytes.size(), 9); i++) {
            const auto byte = static_cast<std::uint8_t>(bytes[i]);
            number = i == 8 ? number << 8 | byte : number << 7 | (byte & 0x7F);
            if (byte >= 0x80 && i < 8) continue;
            bytes.remove_prefix(i + 1);
            return number;
        }
        throw DamagedFile("a number has no end");
    }

    Columns ReadCell(PageKind kind, std::size_t at) const {
        if (kind == indexNode) at += linkSize; // to the page of what comes before
        std::string_view rest = file.substr(std::min(at, file.size()));
        const std::uint64_t size = TakeVarint(rest);
        if (kind == tableLeaf) TakeVarint(rest); // the row's number
        return SplitColumns(JoinPayload(kind, size, file.size() - rest.size()));
    }

    /// What doesn't fit on its page goes on in a chain of others.
    std::string JoinPayload(PageKind kind, std::uint64_t size, std::size_t at) const {
        const std::uint64_t most = kind == tableLeaf ? pageSize - 35 : (pageSize - 12) * 64 / 255 - 23;
        const std::uint64_t least = (pageSize - 12) * 32 / 255 - 23;
        if (size <= most) return std::string(Bytes(at, size));
        if (size > file.size()) throw DamagedFile("a record is too long");
        const std::uint64_t fitting = least + (size - least) % (pageSize - linkSize);
        const std::uint64_t here = fitting <= most ? fitting : least;
        std::string payload(Bytes(at, here));
        std::uint64_t next = Number(at + here, linkSize);
        while (payload.size() < size) {
            if (next == 0 || next > file.size() / pageSize) throw DamagedFile("a record breaks off");
            const std::size_t page = (next - 1) * pageSize;
            payload += Bytes(page + linkSize, std::min(size - payload.size(), pageSize - linkSize));
            next = Number(page, linkSize);
        }
        return payload;
    }

    static Columns SplitColumns(std::string_view record) {
        constexpr std::size_t sizes[]{0, 1, 2, 3, 4, 6, 8, 8, 0, 0}; // of numbers and null, by type
        std::string_view types = record;
        const std::uint64_t headerSize = TakeVarint(types);
        if (headerSize > record.size()) throw DamagedFile("a record is too short");
        types = types.substr(0, types.size() - (record.size() - headerSize));
        record.remove_prefix(headerSize);
        Columns columns;
        while (!types.empty()) {
            const std::uint64_t type = TakeVarint(types);
            const bool isText = type >= 13 && type % 2 == 1;
            const std::uint64_t size = type >= 12 ? (type - 12) / 2 : sizes[std::min<std::uint64_t>(type, 9)];
            if (size > record.size()) throw DamagedFile("a record is too short");
            columns.emplace_back(isText ? record.substr(0, size) : "");
            record.remove_prefix(size);
        }
        return columns;
    }

    std::string_view file;
};

} // namespace

Remains ReadRemains(std::string_view file) {
    const PageReader pages(file);
    Remains remains;
    if (file.starts_with(magic)) {
        remains.stamp = {static_cast<int>(pages.NumberOr0(versionAt, 4)), static_cast<int>(pages.NumberOr0(markAt, 4))};
    }
    std::set<Remains::Name> read, listed;
    pages.ReadAll(tableLeaf, [&](Columns columns) {
        if (columns.size() != 3 || columns[2].empty()) return; // of SQLite's own table
        if (!read.emplace(columns[0], columns[1]).second) return;
        remains.rows.push_back({std::move(columns[0]), std::move(columns[1]), std::move(columns[2])});
    });
    for (PageKind kind : {indexNode, indexLeaf}) {
        pages.ReadAll(kind, [&](const Columns& columns) {
            if (columns.size() == 3) listed.emplace(columns[0], columns[1]);
        });
    }
    std::ranges::set_difference(listed, read, std::inserter(remains.lost, remains.lost.end()));
    // With one broken page, either the rows or the index are whole.
    const bool isCut = file.starts_with(magic) && pages.NumberOr0(pageCountAt, 4) * pageSize > file.size();
    const bool lacksEntries = !std::ranges::includes(listed, read);
    remains.mayLackMore = isCut || listed.size() + read.size() == 0 || (lacksEntries && !remains.lost.empty());
    return remains;
}

} // namespace localserver
