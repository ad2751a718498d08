/*
 * Wraps a vector and posts a Change after each edit, so listeners find the list already altered.
 * Add and Remove go through Insert and RemoveAt, which, like Set and Clear, end in Tell. The
 * converter at the bottom reads straight into the vector, so loading posts nothing.
 */
#pragma once
#include "engine/core/Event.h"
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"

#include <algorithm>
#include <optional>
#include <utility>
#include <vector>

namespace game {

/// A list that tells of each change. In files it is a plain list.
template <class T>
class ObservableList {
public:
    enum class Action { Add, Remove, Replace, Reset };
    struct Change {
        Action action;
        // For a replacement this is the new value; the old one is not passed on.
        std::optional<T> item = {}; // none for a reset
        int position = -1;
    };
    engine::Event<ObservableList&, const Change&> CollectionChanged;

    const std::vector<T>& Items() const { return list; }

    void Add(T item) { Insert(static_cast<int>(list.size()), std::move(item)); }
    void Insert(int position, T item) {
        // Called only for its bounds check, which throws before the list changes. The size itself
        // is let through, as it means appending.
        if (position != static_cast<int>(list.size())) (void)list.at(position);
        list.insert(list.begin() + position, item);
        Tell({Action::Add, std::move(item), position});
    }
    void Set(int position, T item) {
        T& old = list.at(position);
        // An equal value posts nothing.
        if (old == item) return;
        old = item;
        Tell({Action::Replace, std::move(item), position});
    }
    void RemoveAt(int position) {
        // Taken out before the erase, because the Change still has to carry it.
        T removed = std::move(list.at(position));
        list.erase(list.begin() + position);
        Tell({Action::Remove, std::move(removed), position});
    }
    /// Takes out the first equal item; false when there is none.
    bool Remove(const T& item) {
        auto found = std::find(list.begin(), list.end(), item);
        if (found == list.end()) return false;
        RemoveAt(static_cast<int>(found - list.begin()));
        return true;
    }
    void Clear() {
        list.clear();
        // Posted even if the list was already empty.
        Tell({Action::Reset});
    }

private:
    friend engine::FieldConverter<ObservableList>;

    void Tell(const Change& change) { CollectionChanged.Post(*this, change); }

    std::vector<T> list;
};

} // namespace game

template <class T>
struct engine::FieldConverter<game::ObservableList<T>> {
    static void Read(JsonReader& reader, game::ObservableList<T>& value) { reader.Read(value.list); }
    static void Write(JsonWriter& writer, const game::ObservableList<T>& value) { writer.Write(value.list); }
};
