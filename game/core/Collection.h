#pragma once
#include "engine/assets/Assets.h"
#include "engine/data/Json.h"
#include "game/core/Factory.h"

#include <cstdint>
#include <stdexcept>
#include <string>

namespace game {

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

private:
    std::string _key;
    TModel _model{};
};

enum class CollectionType : std::int32_t {};
using FactoryCollection = Factory<CollectionType, ICollection>;

} // namespace game
