#pragma once
#include "engine/core/Destroyable.h"

#include <string>

namespace engine {

/// A shared record that ships with the app and lives as long as it does: what one scene writes into a field, the next
/// one reads. Others refer to it by `Ref`, in files by its path.
///
/// Every JSON file below `assets/content/` holds any number of them, by folder and name:
///
///     {
///         "Scriptable/GameConfig/CharacterData": {
///             "Anh": {"id": 101001, "spells": ["Scriptable/GameConfig/SpellData/FrostBall"]}
///         },
///         "ScriptableObjects": {
///             "DBM": {"class": "DBM", "tint": "#FFC93C"}
///         }
///     }
///
/// A list in place of the names gives rows that nobody refers to. The class may be left out when it is the folder's
/// (see `Classes::Add`) or has the asset's own name.
class DataAsset : public Destroyable {
public:
    /// The last part of its path.
    const std::string& Name() const { return name; }
    void SetName(std::string newName) { name = std::move(newName); }

private:
    friend class DataAssets;
    std::string name;
};

} // namespace engine
