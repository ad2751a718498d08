#pragma once
#include "engine/core/App.h"

#include <functional>
#include <set>
#include <string_view>

namespace game {

/// The names of the hooks that nothing was assigned to in this app.
std::set<std::string_view> UnfilledHooks();

namespace hooks {
inline const engine::PerApp<std::set<std::string_view>> unfilled;
void AddGroup(std::function<void()> construct);
} // namespace hooks

template <class Signature>
class Hook;

/// A function that a lower folder declares and a higher one assigns, in its class list. `--check-content` names those
/// that nobody assigns. Until then a call runs the fallback; a hook without one must be tested before it is called.
template <class Result, class... Arguments>
class Hook<Result(Arguments...)> {
public:
    using Function = std::function<Result(Arguments...)>;

    explicit Hook(std::string_view name, Function fallback = nullptr) : name(name), function(std::move(fallback)) {
        hooks::unfilled->insert(name);
    }
    Hook& operator=(Function filling) {
        function = std::move(filling);
        hooks::unfilled->erase(name);
        return *this;
    }

    explicit operator bool() const { return function != nullptr; }
    Result operator()(Arguments... arguments) const { return function(std::forward<Arguments>(arguments)...); }

private:
    std::string_view name;
    Function function;
};

/// A struct of hooks, one for each app.
///
///     struct ShopServices {
///         Hook<void(int)> showItem{"shopServices->showItem", [](int) {}};
///     };
///     inline const Hooks<ShopServices> shopServices;
template <class Group>
class Hooks : public engine::PerApp<Group> {
public:
    Hooks() {
        hooks::AddGroup([this] { **this; });
    }
};

} // namespace game
