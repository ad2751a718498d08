#pragma once
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"
#include "engine/data/OrderedMap.h"
#include "engine/data/Values.h"

#include <algorithm>
#include <span>
#include <stdexcept>
#include <utility>
#include <vector>

namespace game {

/// A map inside a data asset. The file holds it as an object, whose members stay in their order. Of a key that is
/// written twice the first value counts, and saving the asset again loses neither.
///
///     for (const auto& [name, id] : heroes) ...
///     if (const engine::Color* color = colours.TryGetValue(row)) ...
template <class TKey, class TValue>
class GenericDictionary {
public:
    struct KeyValuePair {
        TKey Key{};
        TValue Value{};
    };

    GenericDictionary() = default;
    GenericDictionary(std::initializer_list<KeyValuePair> entries) { Rebuild(entries); }

    /// Everything in the file, also what no key finds.
    const std::vector<KeyValuePair>& List() const { return list; }
    /// Whether the file repeats a key or leaves one empty.
    bool KeyCollision() const { return keyCollision; }
    bool IsReadOnly = false; // for those who pass the map on; it doesn't keep itself from changes

    auto begin() const { return dict.begin(); }
    auto end() const { return dict.end(); }
    int Count() const { return static_cast<int>(dict.size()); }
    bool ContainsKey(const TKey& key) const { return dict.contains(key); }
    /// None when the key is missing.
    const TValue* TryGetValue(const TKey& key) const {
        auto found = dict.find(key);
        return found == dict.end() ? nullptr : &found->second;
    }
    const TValue& operator[](const TKey& key) const {
        if (const TValue* value = TryGetValue(key)) return *value;
        throw std::out_of_range("The key " + engine::ValueText(key) + " is not in the dictionary");
    }
    bool Contains(const KeyValuePair& pair) const {
        const TValue* value = TryGetValue(pair.Key);
        return value && *value == pair.Value;
    }
    /// From the place `start` on. Writes nothing when the entries don't fit.
    void CopyTo(std::span<KeyValuePair> array, int start) const {
        if (!array.data()) throw std::invalid_argument("The array cannot be null.");
        if (start < 0) throw std::out_of_range("The starting array index cannot be negative.");
        if (static_cast<int>(array.size()) - start < Count()) {
            throw std::invalid_argument("The destination array has fewer elements than the collection.");
        }
        for (const auto& [key, value] : dict) array[start++] = {key, value};
    }

    /// Changes the value in its place, or adds it at the end.
    void Set(const TKey& key, TValue value) {
        if (!ContainsKey(key)) return Add(key, std::move(value));
        std::ranges::find(list, key, &KeyValuePair::Key)->Value = value;
        dict[key] = std::move(value);
    }
    void Add(const TKey& key, TValue value) {
        if (ContainsKey(key)) throw std::invalid_argument("The key " + engine::ValueText(key) + " is there already");
        list.push_back({key, value});
        dict[key] = std::move(value);
    }
    void Add(KeyValuePair pair) { Add(pair.Key, std::move(pair.Value)); }
    /// Takes repetitions of the key along, or they would come back with the next load.
    bool Remove(const TKey& key) {
        if (!dict.erase(key)) return false;
        std::erase_if(list, [&](const KeyValuePair& pair) { return pair.Key == key; });
        return true;
    }
    bool Remove(const KeyValuePair& pair) { return Contains(pair) && Remove(pair.Key); }
    void Clear() {
        list.clear();
        dict.clear();
    }

    /// What happens when the asset is loaded.
    void Rebuild(std::vector<KeyValuePair> entries) {
        list = std::move(entries);
        dict.clear();
        keyCollision = false;
        for (const KeyValuePair& pair : list) {
            if (engine::IsEmptyValue(engine::TypeOf<TKey>(), &pair.Key) || ContainsKey(pair.Key)) {
                keyCollision = true;
            } else {
                dict[pair.Key] = pair.Value;
            }
        }
    }

private:
    std::vector<KeyValuePair> list;
    engine::OrderedMap<TKey, TValue> dict; // what each key finds in the list
    bool keyCollision = false;
};

} // namespace game

template <class TKey, class TValue>
struct engine::FieldConverter<game::GenericDictionary<TKey, TValue>> {
    using Dictionary = game::GenericDictionary<TKey, TValue>;

    static void Read(JsonReader& reader, Dictionary& dictionary) {
        std::vector<typename Dictionary::KeyValuePair> entries;
        std::string_view key;
        if (reader.Peek() == Json::Kind::Null) return reader.Skip(), dictionary.Clear();
        reader.BeginObject();
        while (reader.NextKey(key)) {
            auto& entry = entries.emplace_back();
            if (!SetFromText(entry.Key, key)) reader.Fail("this key does not fit the dictionary");
            reader.Read(entry.Value);
        }
        dictionary.Rebuild(std::move(entries));
    }
    static void Write(JsonWriter& writer, const Dictionary& dictionary) {
        writer.BeginObject();
        for (const auto& [key, value] : dictionary.List()) {
            writer.WriteKey(ValueText(key));
            writer.Write(value);
        }
        writer.EndObject();
    }
};
