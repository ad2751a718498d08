/*
 * Turns JSON assets into typed models that the rest of the game reads. A collection holds only its
 * key until `Init` loads and parses the text; before that `Get` returns a default-made model. The
 * factory loads all registered collections at once, so they have to be added before its `Init`
 * runs.
 */
#pragma once
#include "engine/assets/Assets.h"
#include "engine/data/Json.h"
#include "game/core/Factory.h"
#include "game/core/extensions/ExtensionString.h"

#include <cstdint>
#include <stdexcept>
#include <string>

namespace game {

enum class CollectionType : std::int32_t {};
REFLECT_ENUM(CollectionType)

struct ICollection {
    virtual ~ICollection() = default;
    virtual void Init() = 0;
};

/// A JSON record that ships with the app, in the folder "Collections".
template <class TModel>
class Collection : public ICollection {
public:
    explicit Collection(std::string key) : _key(std::move(key)) {}

    void Init() override {
        auto text = engine::Assets::Load<std::string>("Collections/" + _key);
        if (!text) throw std::runtime_error("no collection " + _key);
        _model = engine::FromJson<TModel>(*text);
    }
    const TModel& Get() const { return _model; }

    /// The name of a collection's file.
    static std::string GetKey(CollectionType type) {
        return "collection_" + ExtensionString::PascalToSnake(engine::EnumName(type));
    }

private:
    std::string _key;
    TModel _model{};
};

class FactoryCollection : public Factory<CollectionType, ICollection> {
public:
    // Goes in key order, and the first collection that throws ends the loop, leaving those after
    // it unloaded.
    static void Init() {
        ForEach([](ICollection& collection) { collection.Init(); });
    }
};

} // namespace game
