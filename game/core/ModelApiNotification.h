#pragma once
#include "engine/core/App.h"
#include "engine/core/Event.h"

namespace game {

/// Base of a model that tells when it changed: screens listen for all models of the class T at once.
template <class T>
class ModelApiNotification {
public:
    static engine::Event<T&>& OnChanged() { return *onChanged; }
    void Notification() { OnChanged().Post(static_cast<T&>(*this)); }

private:
    inline static const engine::PerApp<engine::Event<T&>> onChanged;
};

} // namespace game
