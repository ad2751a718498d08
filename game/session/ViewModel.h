#pragma once
#include "engine/core/Event.h"
#include "engine/core/Task.h"

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>

namespace game {

/// Without a type, the base of everything that the session knows of the server's state. With one, a single value of it.
template <class T = void>
class ViewModel;

/// Tells listeners the name of the property that has changed. Shared: lives as long as somebody or one of its own tasks
/// holds it. `docs/session.md` shows how a screen follows one.
template <>
class ViewModel<void> : public engine::Destroyable, public std::enable_shared_from_this<ViewModel<void>> {
public:
    /// For listeners of any property: the view model and the property's name.
    engine::Event<ViewModel&, std::string_view> PropertyChanged;

    /// Runs `action` now and whenever this property changes, until `UnBind` or the end of the component. A component
    /// has one action for each property.
    void Bind(engine::Destroyable* component, std::string_view property, std::function<void()> action);
    void UnBind(engine::Destroyable* component);

    /// Also for names that stand for something that happened rather than for a value.
    void OnPropertyChanged(std::string_view propertyName);

    /// The player has logged out. Who holds further view models ends them too.
    virtual void EndSession() { EndTasks(); }

protected:
    /// Stores the value and tells of it if it is another one. Records and lists count as another one unless they are
    /// the same object.
    template <class T>
    bool SetField(T& field, std::type_identity_t<T> value, std::string_view propertyName) {
        constexpr bool hasValueOfItsOwn = std::is_scalar_v<T> || std::is_same_v<T, std::string>;
        if constexpr (hasValueOfItsOwn || requires { field.use_count(); }) {
            if (field == value) return false;
        }
        field = std::move(value);
        OnPropertyChanged(propertyName);
        return true;
    }

private:
    std::map<std::string, engine::Event<>, std::less<>> binds;
};

template <class T>
class ViewModel : public ViewModel<> {
public:
    struct Property {
        static constexpr std::string_view Value = "Value";
    };

    explicit ViewModel(T value = {}) : value(std::move(value)) {}

    const T& Value() const { return value; }
    void SetValue(T changed) { SetField(value, std::move(changed), Property::Value); }

private:
    T value;
};

/// A value that one request brings.
template <class T>
class ViewModelFetch : public ViewModel<T> {
public:
    explicit ViewModelFetch(std::function<engine::Task<T>()> fetchTask, T value = {})
        : ViewModel<T>(std::move(value)), fetchTask(std::move(fetchTask)) {}

    /// Of overlapping calls, the answer that comes last stays.
    engine::Task<T> Fetch() {
        this->SetValue(co_await fetchTask());
        co_return this->Value();
    }

private:
    std::function<engine::Task<T>()> fetchTask;
};

} // namespace game
