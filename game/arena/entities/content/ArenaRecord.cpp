/*
 * Joins folders with ids or names into the paths of records and templates, where a default
 * replaces an empty template name.
 */
#include "game/arena/entities/content/ArenaRecord.h"

#include <fmt/format.h>

namespace arena {

std::string RecordKind::PathOf(std::string_view id) const {
    return fmt::format("{}/{}", folder, id);
}

// Adds no slash, because template folders end in one and record folders do not.
std::string TemplateKind::PathOf(std::string_view name) const {
    return fmt::format("{}{}", folder, Resolve(name));
}

std::string templates::VfxName(std::string_view controller, bool useNetwork) {
    return fmt::format("{}{}", vfx.Resolve(controller), useNetwork ? "" : "_Local");
}

} // namespace arena
