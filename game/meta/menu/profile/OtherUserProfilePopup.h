#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ScreenController.h"
#include "game/meta/heroes/screens/HeroSelectionWindow.h"
#include "game/widgets/kit/ListState.h"

#include <string>

namespace game {

struct OtherUserProfilePopupProperties : engine::WindowProperties {
    std::int32_t userID = 0; // 0 is nobody
    std::string userName;
};

/// The hero that another player has chosen to show, to be looked at only.
class OtherUserProfilePopup final : public engine::WindowController<OtherUserProfilePopupProperties> {
public:
    engine::Ref<PanelHeroGeneralInfo> panelHeroGeneralInfo;
    engine::Ref<SheetUIContainer> sheetContainer;
    engine::Ref<CharVisualComponent> charVisual;
    engine::Ref<engine::Text> txtUserName;
    engine::Ref<engine::Button> btnBack, btnReport;
    engine::Ref<engine::SceneObject> heroArea; // hidden while there is no hero
    engine::Ref<ListState> state;
    REFLECT_DERIVED(OtherUserProfilePopup, WindowScreen, panelHeroGeneralInfo, sheetContainer, charVisual, txtUserName,
                    btnBack, btnReport, heroArea, state)

    static void Open(std::int32_t userID, std::string userName);

    void AddListeners() override;
    void OnPropertiesSet() override;
    void WhileHiding() override { loading.Cancel(); }

private:
    engine::Task<> LoadData();
    engine::Task<> ShowHeroOfUser(engine::CancelToken cancel);

    engine::CancelSource loading;
};

} // namespace game
