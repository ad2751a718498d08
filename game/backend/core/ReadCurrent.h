#pragma once
#include "game/backend/core/API.h"

#include <vector>

namespace game {

/// Reads again if the player has changed things of these kinds meanwhile: the answer may be older than the change.
///
///     auto heroes = co_await ReadCurrent({"v1/hero"}, [] { return API::APIGame->GetUserListHeroes(0, 50); });
template <class Read>
std::invoke_result_t<Read> ReadCurrent(std::vector<std::string_view> kinds, Read read) {
    auto countChanges = [&] {
        int changes = 0;
        for (std::string_view kind : kinds) changes += API::CountChanges(kind);
        return changes;
    };
    while (true) {
        const int before = countChanges();
        auto answer = co_await read();
        if (countChanges() == before) co_return answer;
    }
}

} // namespace game
