#pragma once
#include "engine/data/Reflect.h"

#include <optional>
#include <string>
#include <string_view>

namespace game {

/// A record that names the preference it is kept in.
template <class T>
concept ISavedData = requires(const T& record) { std::string_view(record.GetKey()); };

/// A record that belongs to one of the players on this device: it says so with `static constexpr bool isPlayers`.
template <class T>
concept PlayersRecord = requires { T::isPlayers; };

/// Keeps records as JSON in the player's preferences.
class LocalSaveManager {
public:
    template <ISavedData T>
    static void Save(const T& record) {
        Save(KeyFor<T>(record.GetKey()), record);
    }
    template <class T>
    static void Save(std::string_view key, const T& record) {
        Write(key, engine::TypeOf<T>(), &record);
    }

    /// None when there is no such record, or when it can't be read: then it is kept as it was under "<key>_unreadable".
    template <class T>
    static std::optional<T> LoadData(std::string_view key) {
        std::optional<T> record(std::in_place);
        if (!Read(key, engine::TypeOf<T>(), &*record)) record.reset();
        return record;
    }

    /// The preference in which a record with this name lies; it depends on who is logged in if the record is a
    /// player's.
    template <class T>
    static std::string KeyFor(std::string_view name) {
        return PlayersRecord<T> ? PlayerKey(name) : std::string(name);
    }

private:
    static std::string PlayerKey(std::string_view name);
    static void Write(std::string_view key, const engine::Type& type, const void* record);
    static bool Read(std::string_view key, const engine::Type& type, void* record);
};

} // namespace game
