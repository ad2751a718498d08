#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/data/Reflect.h"
#include "game/ui/lookups/TextId.h"

#include <map>
#include <string>
#include <string_view>

namespace game {

/// The texts of one section in one language, by key. "SHOP/BUY" is in the data asset "Texts/en/SHOP"; every section
/// has a file in `assets/content/Texts/`.
class TextTable : public engine::DataAsset {
public:
    std::map<std::string, std::string, std::less<>> texts;
    REFLECT(TextTable, texts)
};

/// Texts in the player's language, in English where that has none.
///
///     txtTitle->text = Localization::Get(TextId::Common_Leaderboard);
class Localization {
public:
    static std::string Get(TextId id) { return Get(KeyOf(id)); }
    /// An unknown key is logged and stands for itself.
    static std::string Get(std::string_view key);
    /// Empty for `None`.
    static std::string KeyOf(TextId id);
};

} // namespace game
