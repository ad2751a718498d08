/*
 * Builds the table of classes that files may name and finds them by name, C++ type or data folder.
 * The constructor registers the engine's classes, and the typed `Add` ends in the private one
 * here. The maps point into the deque, whose elements stay in place while it grows at the end.
 */
#include "engine/assets/Classes.h"

#include "engine/core/App.h"

#include <stdexcept>

namespace engine {

// The engine's own classes. Their lists include nearly every folder, so they are defined in engine/play/.
void AddUiClasses(Classes& classes);
void AddScreenClasses(Classes& classes);
void AddWorldClasses(Classes& classes);

namespace {

template <class Map, class Key>
const Class* FindIn(const Map& map, const Key& key) {
    auto found = map.find(key);
    return found == map.end() ? nullptr : found->second;
}

} // namespace

Classes::Classes() {
    AddUiClasses(*this);
    AddScreenClasses(*this);
    // Has to stand between these calls: `IsToolkitType` looks only at the classes added up to
    // here.
    toolkitClasses = classes.size();
    AddWorldClasses(*this);
}

bool Classes::IsToolkitType(const Type& type) const {
    auto isThis = [&](const Class& known) { return known.type == &type; };
    return std::any_of(classes.begin(), classes.begin() + toolkitClasses, isThis);
}

void Classes::Add(const Class& added, std::string_view folder) {
    // Adding a class again is fine, for instance for a second folder; only another C++ type under
    // the same name is an error.
    if (const Class* other = Find(added.name); other && *other->info != *added.info) {
        throw std::logic_error(fmt::format("two classes are called {}", added.name));
    }
    const Class* known = Find(std::type_index(*added.info));
    if (!known) {
        known = &classes.emplace_back(added);
        byName[known->name] = known;
        byType[*known->info] = known;
    }
    // The key is a view, so the folder's text has to outlive the table, as a literal does.
    if (!folder.empty()) byFolder[folder] = known;
}

const Class* Classes::Find(std::string_view name) const {
    return FindIn(byName, name);
}
const Class* Classes::Find(std::type_index type) const {
    return FindIn(byType, type);
}
const Class* Classes::OfFolder(std::string_view folder) const {
    return FindIn(byFolder, folder);
}

} // namespace engine
