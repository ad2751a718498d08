#pragma once
#include <algorithm>
#include <memory>

namespace localserver {

/// The first entry with this value, or none: `Find(account.heroes, 7, &HeroDataModel::id)`.
template <class List, class Value, class Member>
auto* Find(List& list, const Value& value, Member member) {
    auto found = std::ranges::find(list, value, member);
    return found == std::ranges::end(list) ? nullptr : std::addressof(*found);
}

template <class List, class Value>
bool Contains(const List& list, const Value& value) {
    return std::ranges::find(list, value) != std::ranges::end(list);
}

} // namespace localserver
