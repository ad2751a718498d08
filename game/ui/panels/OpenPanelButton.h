#pragma once
#include "engine/core/Event.h"
#include "engine/core/SceneObject.h"
#include "engine/data/Reflect.h"
#include "game/ui/panels/UIPanel.h"

namespace game {

/// Makes the button on its object open a panel.
class OpenPanelButton final : public engine::Component {
public:
    std::string panelKeyName;
    bool isShowToast = true;              // "Coming soon!" while no panel is named
    engine::Ref<SheetUIContainer> sheets; // opens it there; none: in front of the scene
    REFLECT(OpenPanelButton, panelKeyName, isShowToast, sheets)

    engine::Event<> OnBtnClick; // before the panel opens

    void OnStarted() override;

private:
    void Click();
};

} // namespace game
