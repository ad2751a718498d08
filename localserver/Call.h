#pragma once
#include "localserver/Answer.h"
#include "localserver/World.h"

#include <string>
#include <vector>

namespace localserver {

/// One request while it is answered.
class Call {
public:
    World& world;
    const engine::HttpRequest& request;
    std::vector<std::string> places; // what the path has for each "{}" of its route
    engine::Json body;               // absent when there is none

    /// Who asks; only in routes for players.
    Account& Player() const { return *player; }
    Account* player = nullptr;

    /// A value of the body. Refuses the request when it is missing or of another kind.
    template <class T>
    T Get(std::string_view key) const {
        if (body[key].IsAbsent() || body[key].IsNull()) throw Refusal(fmt::format("{} is missing", key));
        try {
            return body[key].To<T>();
        } catch (const engine::JsonError&) {
            throw Refusal(fmt::format("{} makes no sense", key));
        }
    }
    /// The same for a whole record.
    template <class T>
    T GetAll() const {
        try {
            return body.To<T>();
        } catch (const engine::JsonError&) {
            throw Refusal("The request makes no sense");
        }
    }

    /// A number in the path; refuses what is none.
    std::int32_t Number(std::size_t place) const;
    /// A number in the query, `otherwise` when it isn't there.
    std::int32_t Query(std::string_view name, std::int32_t otherwise) const;
};

/// The part of a list that a page shows.
template <class List>
List PageOf(const List& list, std::int32_t offset, std::int32_t limit) {
    std::size_t from = std::min<std::size_t>(std::max(offset, 0), list.size());
    std::size_t count = std::min<std::size_t>(std::max(limit, 0), list.size() - from);
    return List(list.begin() + from, list.begin() + from + count);
}

enum class Caller {
    Player,
    Anyone,
    MatchServer // of the arena, with its key
};

struct Route {
    std::string_view verb;
    std::string_view path; // "{}" stands for any one piece
    Answer (*answer)(Call& call) = nullptr;
    Caller caller = Caller::Player;
};

} // namespace localserver
