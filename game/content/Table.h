#pragma once
#include "engine/data/OrderedMap.h"

#include <cstdint>
#include <deque>
#include <stdexcept>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {
struct Field;
}

namespace game {

struct TableInfo;

/// Design data that can't be loaded: two rows of one id, an empty collection, a cell that does not fit.
class ContentError : public std::runtime_error {
public:
    using std::runtime_error::runtime_error;
};

using RowPointers = std::vector<const void*>;

/// Rows in the order in which they were added; follows a reload of the content.
template <class Row>
class RowList {
public:
    class Iterator {
    public:
        using value_type = const Row*;
        using difference_type = std::ptrdiff_t;

        Iterator() = default;
        explicit Iterator(RowPointers::const_iterator at) : at(at) {}
        const Row* operator*() const { return static_cast<const Row*>(*at); }
        Iterator& operator++() {
            ++at;
            return *this;
        }
        Iterator operator++(int) { return Iterator(at++); }
        bool operator==(const Iterator&) const = default;

    private:
        RowPointers::const_iterator at;
    };

    explicit RowList(const RowPointers& rows) : rows(&rows) {}

    Iterator begin() const { return Iterator(rows->begin()); }
    Iterator end() const { return Iterator(rows->end()); }
    std::size_t size() const { return rows->size(); }
    bool empty() const { return rows->empty(); }
    const Row* operator[](std::size_t index) const { return static_cast<const Row*>((*rows)[index]); }

    /// A list of its own, for whoever filters or sorts.
    std::vector<const Row*> Copy() const { return {begin(), end()}; }

private:
    const RowPointers* rows;
};

/// The part of a table that does not depend on its rows' type. Loaders fill it; everybody else reads `Table` or
/// `GroupTable`.
class AnyTable {
public:
    AnyTable() = default;
    virtual ~AnyTable() = default;
    AnyTable(const AnyTable&) = delete;
    AnyTable& operator=(const AnyTable&) = delete;

    const TableInfo& Info() const { return *info; }
    void SetInfo(const TableInfo& newInfo);

    /// Adds the rows of one asset. Two rows with one key are an error, unless the table's info says which one counts.
    virtual void Add(const RowPointers& added) = 0;
    virtual void Clear();

    const RowPointers& AllRows() const { return rows; }
    virtual bool Has(std::int64_t wanted) const { return places.contains(wanted); }
    std::int64_t KeyOf(const void* row);

protected:
    [[noreturn]] void FailTwice(const void* row) const;

    const TableInfo* info = nullptr;
    const engine::Field* key = nullptr;
    const engine::Field* innerKey = nullptr; // of groups that have one
    RowPointers rows;
    engine::OrderedMap<std::int64_t, std::uint32_t> places; // by key
    engine::OrderedMap<std::string, std::int64_t> texts;    // numbers that stand for keys of text
};

/// One row for each key.
class RowTable : public AnyTable {
public:
    void Add(const RowPointers& added) override;

protected:
    void AddRow(const void* row);
    const void* FindRow(std::int64_t wanted) const {
        auto place = places.find(wanted);
        return place == places.end() ? nullptr : rows[place->second];
    }
    const void* FindRow(std::string_view wanted) const {
        auto number = texts.find(wanted);
        return number == texts.end() ? nullptr : FindRow(number->second);
    }
};

/// Several rows for each key, such as all floors of one dungeon.
class RowGroupTable : public AnyTable {
public:
    void Add(const RowPointers& added) override;
    void Clear() override;
    bool Has(std::int64_t group) const override { return !FindGroup(group).empty(); }

protected:
    void AddRow(std::int64_t group, const void* row);
    std::int64_t InnerKeyOf(const void* row) const;
    const RowPointers& FindGroup(std::int64_t wanted) const;
    const void* FindRow(std::int64_t group, std::int64_t inner) const;

    std::deque<RowPointers> groups; // stay where they are, also when they are emptied
};

/// Design data by id. A row is the same object for as long as the app runs and never changes; whoever needs it changed
/// takes a copy: `SpellData mine = *spell;`.
///
///     const SpellData* spell = storage.SpellDatas.Find(19);   // none when there is no such row
///     for (const SpellData* spell : storage.SpellDatas.Rows()) ...
template <class Row>
class Table : public RowTable {
public:
    using RowType = Row;

    template <class Key>
        requires(std::is_integral_v<Key> || std::is_enum_v<Key>)
    const Row* Find(Key wanted) const {
        return static_cast<const Row*>(FindRow(static_cast<std::int64_t>(wanted)));
    }
    const Row* Find(std::string_view wanted) const { return static_cast<const Row*>(FindRow(wanted)); }
    RowList<Row> Rows() const { return RowList<Row>(rows); }
};

/// The same for rows that come in groups.
///
///     for (const DungeonFloorConfig* floor : storage.DungeonFloorConfigs.Find(dungeon)) ...
///     const DungeonFloorConfig* second = storage.DungeonFloorConfigs.Find(dungeon, 2);
template <class Row>
class GroupTable : public RowGroupTable {
public:
    using RowType = Row;

    /// Empty when there is no such group.
    RowList<Row> Find(std::int64_t group) const { return RowList<Row>(FindGroup(group)); }
    /// The first row of the group with that inner key.
    const Row* Find(std::int64_t group, std::int64_t inner) const {
        return static_cast<const Row*>(FindRow(group, inner));
    }
    /// All groups together, in the order of loading.
    RowList<Row> Rows() const { return RowList<Row>(rows); }
};

} // namespace game
