#include "game/session/ViewModel.h"

namespace game {

void ViewModel<>::Bind(engine::Destroyable* component, std::string_view property, std::function<void()> action) {
    engine::Event<>& changed = binds[std::string(property)];
    changed.RemoveAllOf(component);
    if (!action) return;
    changed.Add(component, action);
    action();
}

void ViewModel<>::UnBind(engine::Destroyable* component) {
    for (auto& [property, changed] : binds) changed.RemoveAllOf(component);
}

void ViewModel<>::OnPropertyChanged(std::string_view propertyName) {
    PropertyChanged.Post(*this, propertyName);
    auto bound = binds.find(propertyName);
    if (bound != binds.end()) bound->second.Post();
}

} // namespace game
