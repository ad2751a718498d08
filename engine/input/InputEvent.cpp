/*
 * Looks up a key by its name, first in a table of named keys, then as a single letter or digit.
 */
#include "engine/input/InputEvent.h"

#include <cctype>

namespace engine {

std::optional<Key> KeyByName(std::string_view name) {
    constexpr std::pair<std::string_view, Key> named[]{
        {"space", Key::Space},
        {"back", Key::Back},
        {"escape", Key::Back},
        {"enter", Key::Enter},
        {"tab", Key::Tab},
        {"backspace", Key::Backspace},
        {"delete", Key::Delete},
        {"left", Key::Left},
        {"right", Key::Right},
        {"up", Key::Up},
        {"down", Key::Down},
        {"home", Key::Home},
        {"end", Key::End},
        {"pageup", Key::PageUp},
        {"pagedown", Key::PageDown},
        {"mouseleft", Key::MouseLeft},
        {"mouseright", Key::MouseRight},
    };
    for (const auto& [known, key] : named) {
        if (known == name) return key;
    }
    // The table matches exact lower case only, but a lone letter may have either: "w" and "W" both
    // give `Key('W')`. The casts matter because `isalnum` is undefined for negative characters.
    if (name.size() != 1 || !std::isalnum(static_cast<unsigned char>(name[0]))) return std::nullopt;
    return static_cast<Key>(std::toupper(static_cast<unsigned char>(name[0])));
}

} // namespace engine
