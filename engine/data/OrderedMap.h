#pragma once
#include <algorithm>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

/// A map that keeps its entries in the order in which they came. Adding and removing entries moves the others.
template <class K, class V>
class OrderedMap {
public:
    using key_type = K;
    using mapped_type = V;
    using value_type = std::pair<K, V>;

    OrderedMap() = default;
    OrderedMap(std::initializer_list<value_type> values) {
        for (const value_type& value : values) (*this)[value.first] = value.second;
    }

    auto begin() { return entries.begin(); }
    auto end() { return entries.end(); }
    auto begin() const { return entries.begin(); }
    auto end() const { return entries.end(); }
    std::size_t size() const { return entries.size(); }
    bool empty() const { return entries.empty(); }

    /// Keys of text are also found by std::string_view and literals.
    template <class Q>
    auto find(const Q& key) {
        return entries.begin() + IndexOf(key);
    }
    template <class Q>
    auto find(const Q& key) const {
        return entries.begin() + IndexOf(key);
    }
    template <class Q>
    bool contains(const Q& key) const {
        return IndexOf(key) < entries.size();
    }

    /// The value under the key, added at the end when there is none.
    template <class Q>
    V& operator[](const Q& key) {
        std::size_t index = IndexOf(key);
        if (index < entries.size()) return entries[index].second;
        entries.emplace_back(K(key), V());
        if (entries.size() > smallSize) AddSlot(entries.size() - 1);
        return entries.back().second;
    }

    template <class Q>
    bool erase(const Q& key) {
        std::size_t index = IndexOf(key);
        if (index == entries.size()) return false;
        entries.erase(entries.begin() + index);
        MakeSlots();
        return true;
    }

    void clear() {
        entries.clear();
        slots.clear();
    }

    /// Puts the entries in another order, by a comparison of two entries.
    template <class Less>
    void Sort(Less less) {
        std::stable_sort(entries.begin(), entries.end(), less);
        MakeSlots();
    }

    friend bool operator==(const OrderedMap& a, const OrderedMap& b) { return a.entries == b.entries; }

private:
    static constexpr std::size_t smallSize = 12; // up to here a plain search is quicker than hashing

    template <class Q>
    static std::size_t Hash(const Q& key) {
        if constexpr (std::is_convertible_v<const Q&, std::string_view>) {
            return std::hash<std::string_view>()(key);
        } else {
            return std::hash<K>()(key) * 0x9E3779B97F4A7C15u >> 20;
        }
    }

    template <class Q>
    std::size_t IndexOf(const Q& key) const {
        if (slots.empty()) {
            std::size_t index = 0;
            while (index < entries.size() && !(entries[index].first == key)) index++;
            return index;
        }
        for (std::size_t slot = Hash(key);; slot++) {
            std::uint32_t index = slots[slot & (slots.size() - 1)];
            if (index == noEntry) return entries.size();
            if (entries[index].first == key) return index;
        }
    }

    void AddSlot(std::size_t index) {
        if (slots.size() < entries.size() * 2) return MakeSlots();
        std::size_t slot = Hash(entries[index].first);
        while (slots[slot & (slots.size() - 1)] != noEntry) slot++;
        slots[slot & (slots.size() - 1)] = static_cast<std::uint32_t>(index);
    }

    void MakeSlots() {
        slots.clear();
        if (entries.size() <= smallSize) return;
        std::size_t count = 64;
        while (count < entries.size() * 4) count *= 2;
        slots.assign(count, noEntry);
        for (std::size_t index = 0; index < entries.size(); index++) AddSlot(index);
    }

    static constexpr std::uint32_t noEntry = ~0u;

    std::vector<value_type> entries;
    std::vector<std::uint32_t> slots; // indices by hash; a power of two, empty for small maps
};

} // namespace engine
