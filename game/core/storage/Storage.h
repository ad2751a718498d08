#pragma once
#include "engine/data/Json.h"
#include "game/core/storage/LocalSaveManager.h"

#include <string>

namespace game {

struct IStorage {
    virtual ~IStorage() = default;
    virtual void Init() = 0;
    virtual void Save() = 0;
};

/// A small record that survives restarts: loaded when the game starts and saved when it is paused or ends. Change it in
/// place.
template <class TModel>
class Storage : public IStorage {
public:
    explicit Storage(std::string key) : _key(std::move(key)) {}

    void Init() override { Load(); }
    void Save() override { LocalSaveManager::Save(_key, _model); }
    void Load() { _model = LocalSaveManager::LoadData<TModel>(_key).value_or(TModel()); }
    void Load(std::string_view json) { _model = engine::FromJson<TModel>(json); }

    TModel& Get() { return _model; }
    std::string GetData() const { return engine::ToJson(_model); }

private:
    std::string _key;
    TModel _model{};
};

} // namespace game
