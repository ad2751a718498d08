#pragma once
#include "engine/data/Json.h"
#include "game/core/storage/LocalSaveManager.h"

#include <cstdint>
#include <string>

namespace game {

enum class StorageType : std::int32_t { Attribution, EarnAlliance, UserInfo, Heroes };
REFLECT_ENUM(StorageType, Attribution, EarnAlliance, UserInfo, Heroes)

struct IStorage {
    virtual ~IStorage() = default;
    virtual void Init() = 0;
    virtual void Save() = 0;
    /// Somebody else has logged in.
    virtual void ChangePlayer() = 0;

    /// The preference that it lies in: "storage_user_info". Players have files with these keys.
    static std::string GetKey(StorageType type);
};

/// A small record that survives restarts: loaded when the game starts and saved when it is paused or ends. Change it in
/// place.
template <class TModel>
class Storage : public IStorage {
public:
    explicit Storage(StorageType type) : _name(GetKey(type)), _key(_name) {}

    void Init() override { Load(); }
    void Save() override { LocalSaveManager::Save(_key, _model); }
    void ChangePlayer() override {
        if (PlayersRecord<TModel>) Load();
    }
    void Load() {
        _key = LocalSaveManager::KeyFor<TModel>(_name);
        std::optional<TModel> saved = LocalSaveManager::LoadData<TModel>(_key);
        _model = saved ? std::move(*saved) : TModel();
        if (!saved) InitModel();
    }
    void Load(std::string_view json) { _model = engine::FromJson<TModel>(json); }

    TModel& Get() { return _model; }
    std::string GetData() const { return engine::ToJson(_model); }

protected:
    /// Fills a new record, when there is no saved one.
    virtual void InitModel() {}

private:
    std::string _name;
    std::string _key; // differs for players' records
    TModel _model{};
};

} // namespace game
