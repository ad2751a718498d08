#pragma once
#include "engine/screens/ScreenController.h"
#include "game/core/events/APIEventManager.h"
#include "game/ui/windows/IHeaderBarAppearanceConfig.h"

namespace game {

/// Base of the main menu's windows. Their properties say how the header bar looks meanwhile.
template <class T>
class BaseMainMenuWindow : public engine::WindowController<T> {
public:
    virtual void OnSetProperties(T& props) {}

    void OnPropertiesSet() final {
        std::shared_ptr<T> look(this->AnyProperties(), &this->Properties());
        APIEventManager::Dispatcher().PostEvent(EventID::ChangeHeaderBarAppearance, look);
        OnSetProperties(this->Properties());
    }
};

} // namespace game
