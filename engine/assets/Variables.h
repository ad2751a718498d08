#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/core/Event.h"
#include "engine/data/Reflect.h"

#include <algorithm>
#include <cstdint>
#include <string>
#include <vector>

namespace engine {

/// A value that components of several scenes share by referring to one data asset. A subclass names the type and, if
/// content gives the initial value, lists `value` in its type table:
///
///     "Variables": {"HitEffectCooldown": {"class": "FloatVariable", "value": 0.2}}
template <class T>
class VariableAsset : public DataAsset {
public:
    Event<const T&> onChanged;

    const T& Value() const { return value; }
    /// Posts `onChanged` if the value is a different one.
    void SetValue(T changed) {
        const bool isSame = changed == value;
        value = std::move(changed);
        if (!isSame) onChanged.Post(value);
    }

protected:
    T value{};
};

class BoolVariable : public VariableAsset<bool> {
public:
    REFLECT(BoolVariable, value)
};
class IntVariable : public VariableAsset<std::int32_t> {
public:
    REFLECT(IntVariable, value)
};
class FloatVariable : public VariableAsset<float> {
public:
    REFLECT(FloatVariable, value)
};
class StringVariable : public VariableAsset<std::string> {
public:
    REFLECT(StringVariable, value)
};

/// A list that components of several scenes share by referring to one data asset.
template <class T>
class CollectionAsset : public DataAsset {
public:
    std::vector<T> items;

    /// Removes the first equal item, if there is one.
    void Remove(const T& item) {
        if (auto found = std::find(items.begin(), items.end(), item); found != items.end()) items.erase(found);
    }
};

class StringCollection : public CollectionAsset<std::string> {
public:
    REFLECT(StringCollection, items)
};

/// An event that components of several scenes share by referring to one data asset.
template <class T>
class EventAsset : public DataAsset, public Event<const T&> {};

} // namespace engine
