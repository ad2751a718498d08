#pragma once
#include "game/core/ResetHooks.h"
#include "game/core/SingletonScriptableObject.h"
#include "game/core/storage/LocalSaveManager.h"

#include <utility>

namespace game {

/// A data asset around a record that survives restarts. Change the record in place, then save it.
///
///     ScriptableUserData& user = *ScriptableUserData::GetInstance();
///     user.SavedData.characterChooseID = 101002;
///     user.SaveData();
template <class T, ISavedData TRecord>
class SavedDataWrapper : public SingletonScriptableObject<T>, public IResetOnStartPlay, public IResetOnBuild {
public:
    TRecord SavedData;

    /// Reads what was saved, or begins a new record. The game does it once its content is there.
    void InitData() {
        key = LocalSaveManager::KeyFor<TRecord>(SavedData.GetKey());
        Take(LocalSaveManager::LoadData<TRecord>(key).value_or(NewData()));
        isLoaded = true;
        SaveData();
    }
    /// Begins a new record. The saved one stays until `SaveData`.
    void Clear() { Take(NewData()); }
    /// Does nothing before `InitData`: the player's record would be lost.
    void SaveData() const {
        if (isLoaded) LocalSaveManager::Save(key, SavedData);
    }

    void ResetOnStartPlay() override { Clear(); }
    void ResetOnBuild() override { Clear(); }

protected:
    virtual TRecord NewData() const { return {}; }
    virtual void Take(TRecord data) { SavedData = std::move(data); }

private:
    bool isLoaded = false;
    std::string key;
};

} // namespace game
