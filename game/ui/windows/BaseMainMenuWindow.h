#pragma once
#include "engine/screens/ScreenController.h"
#include "game/core/events/APIEventManager.h"

namespace game {

/// Base of the main menu's windows. Their properties say how the header bar looks meanwhile.
template <class T>
class BaseMainMenuWindow : public engine::WindowController<T> {
public:
    virtual void OnSetProperties(T& props) {}

    void OnPropertiesSet() final {
        APIEventManager::Dispatcher().PostEvent(EventID::ChangeHeaderBarAppearance, this->AnyProperties());
        OnSetProperties(this->Properties());
    }
};

} // namespace game
