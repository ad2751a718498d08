#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

/// Base of what a `View` shows, on the same object. Views are enabled and hidden once when their scene starts, which
/// the hooks here don't see.
class UIWindow : public engine::Component {
public:
    REFLECT(UIWindow)

    virtual void OnShown() {}
    virtual void OnHidden() {}

    void OnEnabled() final {
        if (_isInitialized) OnShown();
    }
    void OnDisabled() final {
        if (_isInitialized) OnHidden();
        _isInitialized = true;
    }

private:
    bool _isInitialized = false;
};

} // namespace game
