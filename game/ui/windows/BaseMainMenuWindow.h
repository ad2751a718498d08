#pragma once
#include "engine/core/App.h"
#include "engine/screens/ScreenController.h"
#include "engine/screens/Transition.h"
#include "game/core/events/APIEventManager.h"
#include "game/ui/windows/IHeaderBarAppearanceConfig.h"

namespace game {

/// Posted for the back key in a main-menu window that has no back button of its own. The header bar listens.
inline const engine::PerApp<engine::Event<>> menuBackKey;

/// Base of the main menu's windows. They all fade in alike, unless their layout says otherwise. Their properties say
/// how the header bar looks meanwhile.
template <class T>
class BaseMainMenuWindow : public engine::WindowController<T> {
public:
    virtual void OnSetProperties(T& props) {}

    void OnCreated() override {
        if (!this->animIn) {
            auto& fade = this->GetObject().template AddComponent<engine::FadeTransition>();
            fade.seconds = 0.15f;
            this->animIn = &fade;
        }
        engine::WindowController<T>::OnCreated();
    }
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
