#pragma once
#include "engine/assets/Reference.h"
#include "engine/core/App.h"
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

#include <deque>
#include <string_view>
#include <typeindex>
#include <unordered_map>

namespace engine {

class DataAsset;

/// A component or data asset that files may name.
struct Class {
    std::string_view name;
    const Type* type = nullptr; // its fields
    const std::type_info* info = nullptr;
    Component* (*makeComponent)() = nullptr; // none for data assets
    DataAsset* (*makeAsset)() = nullptr;     // none for components
    std::uint8_t hooks = 0;
};

/// The classes of one app by name. Every folder lists its own, one line for each, and the program's start calls them:
///
///     void AddShopClasses(Classes& classes) {
///         classes.Add<ShopWindow>();
///         classes.Add<ShopBundle>("Scriptable/Shop/Bundles");
///     }
///
/// The name is the one of the class's type table. A component without fields needs an empty one: REFLECT(Spinner).
class Classes {
public:
    /// Begins with the engine's own classes.
    Classes();

    /// Data assets in `folder` are of this class unless they say otherwise.
    template <class C>
    void Add(std::string_view folder = {}) {
        Class added{.name = TypeOf<C>().name, .type = &TypeOf<C>(), .info = &typeid(C)};
        if constexpr (std::is_base_of_v<Component, C>) {
            added.makeComponent = []() -> Component* { return new C; };
            added.hooks = HooksOf<C>();
        } else {
            added.makeAsset = []() -> DataAsset* { return new C; };
        }
        Add(added, folder);
    }

    const Class* Find(std::string_view name) const;
    const Class* Find(std::type_index type) const;
    /// The class of a living component or data asset; none when it was never added.
    const Class* Of(const Destroyable& object) const { return Find(typeid(object)); }
    const Class* OfFolder(std::string_view folder) const;
    const std::deque<Class>& All() const { return classes; }
    /// Whether this is the table of a widget or container from `engine/ui/` or `engine/screens/`.
    bool IsToolkitType(const Type& type) const;

private:
    void Add(const Class& added, std::string_view folder);

    std::deque<Class> classes; // those of the toolkit first
    std::size_t toolkitClasses = 0;
    std::unordered_map<std::string_view, const Class*> byName;
    std::unordered_map<std::string_view, const Class*> byFolder;
    std::unordered_map<std::type_index, const Class*> byType;
};

inline const PerApp<Classes> classes;

} // namespace engine
