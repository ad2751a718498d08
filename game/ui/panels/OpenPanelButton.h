#pragma once
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"

namespace game {

/// Makes the button on its object open a panel.
class OpenPanelButton final : public engine::Component {
public:
    std::string panelKeyName;
    bool isShowToast = true; // "Coming soon!" while no panel is named
    REFLECT(OpenPanelButton, panelKeyName, isShowToast)

    engine::Event<> OnBtnClick; // before the panel opens

    void OnStarted() override;

private:
    void Click();
};

} // namespace game
