#pragma once
#include "engine/core/App.h"
#include "engine/core/Component.h"

#include <memory>
#include <optional>
#include <type_traits>
#include <typeinfo>

namespace arena {

/// The factories and shared services of a match, by the type that they were registered as. Entries outlive scenes and
/// stay until the next match replaces them. The registry owns plain objects; components stay their scene's.
///
///     ServiceLocator::Register(std::make_shared<ArenaEntityCreator>());
///     ServiceLocator::GetService<ArenaEntityCreator>()->CreateProjectile(…);
class ServiceLocator {
public:
    template <class T>
    using Handle = std::conditional_t<std::is_base_of_v<engine::Component, T>, engine::Ref<T>, std::shared_ptr<T>>;

    template <class T>
    static void Register(std::shared_ptr<T> service) {
        *entry<T> = std::move(service);
    }
    template <class T>
    static void Register(T* service) {
        *entry<T> = engine::Ref<T>(service);
    }

    /// Null for an entry that holds nothing. Throws `std::invalid_argument` when there is no entry.
    template <class T>
    static T* GetService() {
        const std::optional<Handle<T>>& found = *entry<T>;
        if (!found) FailUnregistered(typeid(T));
        return *found ? &**found : nullptr;
    }

    template <class T>
    static void Remove() {
        entry<T>->reset();
    }

private:
    [[noreturn]] static void FailUnregistered(const std::type_info& type);

    template <class T>
    inline static const engine::PerApp<std::optional<Handle<T>>> entry;
};

} // namespace arena
