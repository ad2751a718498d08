#pragma once
#include "engine/core/App.h"
#include "engine/screens/ScreenController.h"
#include "game/core/events/APIEventManager.h"
#include "game/ui/windows/IHeaderBarAppearanceConfig.h"

namespace game {

/// Posted for the back key in a main-menu window that has no back button of its own. The header bar listens.
inline const engine::PerApp<engine::Event<>> menuBackKey;

/// Base of the main menu's windows. Their properties say how the header bar looks meanwhile.
template <class T>
class BaseMainMenuWindow : public engine::WindowController<T> {
public:
    virtual void OnSetProperties(T& props) {}

    void OnPropertiesSet() final {
        PostHeaderBarAppearance();
        OnSetProperties(this->Properties());
    }
    void OnUncovered() override { PostHeaderBarAppearance(); }
    void OnBackKey() override {
        if (!this->ClickBackButton()) menuBackKey->Post();
    }

private:
    void PostHeaderBarAppearance() {
        std::shared_ptr<T> look(this->AnyProperties(), &this->Properties());
        APIEventManager::Dispatcher().PostEvent(EventID::ChangeHeaderBarAppearance, look);
    }
};

} // namespace game
