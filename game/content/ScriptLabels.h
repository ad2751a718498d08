#pragma once
#include <span>
#include <string_view>

namespace game {

/// A labelled value that a script reads from the row that names it.
struct ScriptLabel {
    constexpr ScriptLabel(const char* name, std::string_view linksTo = {}) : name(name), linksTo(linksTo) {}

    std::string_view name;
    std::string_view linksTo; // the table that has a row for it, when it is an id
};

/// A class that rows name, with all labels that it reads. Whoever writes a script lists it in ScriptLabels.cpp.
struct ScriptInfo {
    std::string_view script;
    std::span<const ScriptLabel> labels;
    std::string_view firstCookieLinksTo; // for effects of buffs whose first cookie is an id
};

/// None for an unknown name.
const ScriptInfo* FindScript(std::string_view script);

} // namespace game
