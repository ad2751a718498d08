#pragma once
#include "engine/core/Cancel.h"
#include "engine/core/Task.h"
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

#include <functional>
#include <string>

namespace game {

struct TrophyRewardPopupProperties : engine::WindowProperties {
    int trophy = 0;
    int limit = 0;                 // from 1 on, the trophies are shown against it
    std::function<void()> OnClose; // runs after the popup has closed
};

/// Announces guild trophies that the player has just earned.
class TrophyRewardPopup final : public engine::WindowController<TrophyRewardPopupProperties> {
public:
    engine::Ref<engine::SceneObject> tapToClose, title, imageTrophy;
    engine::Ref<engine::Button> btnClose;
    engine::Ref<engine::Text> textTrophy;
    std::string textTrophyFormat = "{0}/{1}";
    REFLECT_DERIVED(TrophyRewardPopup, WindowScreen, tapToClose, title, imageTrophy, btnClose, textTrophy,
                    textTrophyFormat)

    void AddListeners() override { btnClose->onClick.Add(this, &TrophyRewardPopup::OnCloseClicked); }
    void OnPropertiesSet() override;

private:
    engine::Task<> PopIn(engine::CancelToken cancel);
    void OnCloseClicked();

    engine::CancelSource showing;
    bool canClose = false;
};

} // namespace game
