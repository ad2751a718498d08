#pragma once
#include "localserver/Answer.h"
#include "localserver/World.h"

#include <string>
#include <vector>

namespace localserver {

struct MakerAccount;

/// Whether a text is valid UTF-8 without line breaks and other control characters.
bool IsOneLine(std::string_view text);

/// One request while it is answered. What it changes in the world is saved before the answer leaves.
class Call {
public:
    World& world;
    const engine::HttpRequest& request;
    std::vector<std::string> places; // what the path has for each "{}" of its route
    engine::Json body;               // absent when there is none

    std::int32_t playerId = 0;           // only in routes for players
    const MakerAccount* maker = nullptr; // only in routes for the maker's accounts

    /// By which a request is known that is sent again, because its answer was lost. Empty for one that only reads.
    std::string RepeatNumber() const;

    /// Who asks, ready to be changed.
    Account& Player() const { return world.Edit<Account>(playerId); }
    /// The player's record in a table whose key is the `user_id`, ready to be changed; a blank one at first.
    template <SavedRecord R>
    R& Own() const {
        return world.EditOrAdd(R{.user_id = playerId});
    }

    /// A value of the body. Refuses the request when it is missing or of another kind, also for a fraction in place of
    /// a whole number, a text above 8 KB or a list above 1,000 items.
    template <class T>
    T Get(std::string_view key) const {
        T value{};
        Read(body[key], key, engine::TypeOf<T>(), &value);
        return value;
    }
    /// The same for a whole record.
    template <class T>
    T GetAll() const {
        T value{};
        Read(body, "The request", engine::TypeOf<T>(), &value);
        return value;
    }
    /// A name or an id: one line of at least one and at most so many bytes.
    std::string Line(std::string_view key, std::size_t longest) const;

    /// A number in the path; refuses what is none.
    std::int32_t Number(std::size_t place) const;
    /// A number in the query, `otherwise` when it isn't there.
    std::int32_t Query(std::string_view name, std::int32_t otherwise) const;

private:
    static void Read(const engine::Json& value, std::string_view name, const engine::Type& type, void* into);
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
    Maker, // with the token of a maker's account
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
