#pragma once
#include "engine/data/JsonReader.h"
#include "engine/data/JsonWriter.h"
#include "engine/trees/TreeTask.h"

#include <memory>
#include <string>
#include <string_view>
#include <typeindex>
#include <utility>
#include <vector>

namespace engine {

/// The named values through which the steps of one tree speak with each other and with the world outside. A variable
/// has the type of the first step that uses it.
class TreeVariables {
public:
    /// First values by name, as JSON.
    explicit TreeVariables(const Json& firstValues = {}) : firstValues(firstValues) {}

    /// The place of a variable, which lasts as long as the tree. Throws `BadTree` when it has another type already.
    template <class T>
    T* Use(std::string_view name) {
        if (Variable* known = Find(name)) {
            if (known->type != typeid(T)) throw BadTree("variable '" + std::string(name) + "' is used with two types");
            return static_cast<T*>(known->value.get());
        }
        auto value = std::make_shared<T>();
        if (const Json& first = firstValues[name]; !first.IsAbsent()) *value = first.To<T>();
        variables.push_back({std::string(name), typeid(T), value});
        return value.get();
    }

    /// None when no step uses a variable of that name and type.
    template <class T>
    T* Get(std::string_view name) {
        Variable* known = Find(name);
        return known && known->type == typeid(T) ? static_cast<T*>(known->value.get()) : nullptr;
    }

private:
    struct Variable {
        std::string name;
        std::type_index type;
        std::shared_ptr<void> value;
    };
    Variable* Find(std::string_view name) {
        for (Variable& variable : variables) {
            if (variable.name == name) return &variable;
        }
        return nullptr;
    }

    Json firstValues;
    std::vector<Variable> variables;
};

/// A field of a step that holds a value of its own or, written "$name" in the tree's file, shares the variable `name`
/// with other steps.
template <class T>
class Shared {
public:
    Shared() = default;
    Shared(T value) : own(std::move(value)) {}

    operator const T&() const { return Get(); }
    const T& Get() const { return variable ? *variable : own; }
    const T& operator*() const { return Get(); }
    const T* operator->() const { return &Get(); }
    void Set(T value) { (variable ? *variable : own) = std::move(value); }
    Shared& operator=(T value) {
        Set(std::move(value));
        return *this;
    }

private:
    friend struct FieldConverter<Shared<T>>;
    T own{};
    T* variable = nullptr; // belongs to the tree
};

template <class T>
struct FieldConverter<Shared<T>> {
    static void Read(JsonReader& reader, Shared<T>& value) {
        if (reader.Peek() != Json::Kind::Text) return reader.Read(value.own);
        std::string text = reader.ReadText();
        if (text.starts_with('$')) {
            value.variable = reader.Context<TreeVariables>().template Use<T>(std::string_view(text).substr(1));
        } else {
            ReadJson(ToJson(text), value.own);
        }
    }
    static void Write(JsonWriter& writer, const Shared<T>& value) { writer.Write(value.Get()); }
};

} // namespace engine
