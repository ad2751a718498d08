/*
 * Turns a `TextId` into a key and looks that up in the table of its section, first in the device's
 * language and then in English. If neither has it, the key itself is returned.
 */
#include "game/ui/lookups/Localization.h"

#include "engine/assets/Assets.h"
#include "engine/core/Log.h"
#include "engine/data/Letters.h"
#include "engine/device/Device.h"
#include "game/core/extensions/ExtensionString.h"

using namespace engine;

namespace game {
namespace {

// The part before the slash names the table, but the whole key is looked up in it: "SHOP/BUY" is
// searched for as such in "Texts/en/SHOP".
const std::string* Find(const std::string& language, std::string_view key) {
    auto table = Assets::TryLoad<TextTable>(fmt::format("Texts/{}/{}", language, key.substr(0, key.find('/'))));
    if (!table) return nullptr;
    auto found = table->texts.find(key);
    return found == table->texts.end() ? nullptr : &found->second;
}

} // namespace

std::string Localization::Get(std::string_view key) {
    if (key.empty()) return {};
    for (const std::string& language : {Device::Language(), std::string("en")}) {
        // An entry that exists but is empty counts as found, so English is not tried for it.
        if (const std::string* text = Find(language, key)) return *text;
    }
    Log::Warning("There is no text {}", key);
    return std::string(key);
}

// The name is cut at its first underscore, and whatever follows a second one is dropped:
// `Event_ZumboRaceBtnNotMeet_` becomes EVENT/ZUMBO_RACE_BTN_NOT_MEET. `None` has no underscore,
// and its empty key gives an empty text without a warning.
std::string Localization::KeyOf(TextId id) {
    std::string_view name = EnumName(id);
    std::size_t sectionEnd = name.find('_');
    if (sectionEnd == name.npos) return {};
    std::string_view rest = name.substr(sectionEnd + 1);
    std::string_view entry = rest.substr(0, rest.find('_'));
    return ToUpper(ExtensionString::PascalToSnake(name.substr(0, sectionEnd)) + "/" +
                   ExtensionString::PascalToSnake(entry));
}

} // namespace game
