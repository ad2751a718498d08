#pragma once
#include "engine/data/Reflect.h"

#include <optional>
#include <string_view>

namespace game {

/// A record that names the preference it is kept in.
template <class T>
concept ISavedData = requires(const T& record) { std::string_view(record.GetKey()); };

/// Keeps records as JSON in the player's preferences.
class LocalSaveManager {
public:
    template <ISavedData T>
    static void Save(const T& record) {
        Save(record.GetKey(), record);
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

private:
    static void Write(std::string_view key, const engine::Type& type, const void* record);
    static bool Read(std::string_view key, const engine::Type& type, void* record);
};

} // namespace game
