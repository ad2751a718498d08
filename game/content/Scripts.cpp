/*
 * Finds a script by kind, then by name; a kind without scripts gives null too.
 */
#include "game/content/Scripts.h"

namespace game {

const ScriptInfo* ScriptCatalog::Find(ScriptKind kind, std::string_view name) const {
    auto family = scripts.find(kind);
    if (family == scripts.end()) return nullptr;
    auto found = family->second.find(name);
    return found == family->second.end() ? nullptr : &found->second;
}

} // namespace game
