#pragma once
#include "engine/core/Task.h"
#include "game/ui/panels/BasePanel.h"
#include "game/ui/widgets/UltimateButton.h"
#include "game/widgets/profile/AvatarComponent.h"

#include <functional>
#include <string>

namespace game {

struct UserInfoPanelProperties {
    bool showRightArrow = false;
    glm::vec3 panelPosition{0}; // of the card's centre, as `Transform::Position` gives it for objects on the screen
    std::function<void()> onKickCallback, onPromoteMasterCallback;
    bool isSellingSlot = false; // the member's seat is on sale
    std::string userName;
    std::string avatarPath;  // the member's avatar code
    std::int32_t trophy = 0; // of the last three days
    bool canKick = false;
    bool canPromote = false;
    bool isBanned = false;
    std::int32_t userId = 0;
};

/// The card beside a guild member's row. A press anywhere else closes it.
///
///     if (auto* card = PanelM::Keep<UserInfoPanel>()) card->Setup({.userName = name, .userId = id});
class UserInfoPanel final : public BasePanel, public IBackClickHandler {
public:
    engine::Ref<engine::SceneObject> panelHolder; // the card
    engine::Ref<AvatarComponent> avatarComponent;
    engine::Ref<engine::Text> textUsername, textTrophiesLast3Days;
    engine::Ref<engine::Image> imageTrophy;
    engine::Color normalColor, notEnoughColor;
    std::string textTrophiesFormat = "<color={1}>{0}</color> Last 3 Days";
    engine::Ref<UltimateButton> buttonKick, buttonPromoteMaster;
    std::string buttonKickText = "Kick Member";
    engine::Ref<engine::Button> buttonViewProfile;
    std::vector<engine::Ref<engine::SceneObject>> arrObjArrow; // the left one, then the right one
    REFLECT_DERIVED(UserInfoPanel, BasePanel, panelHolder, avatarComponent, textUsername, textTrophiesLast3Days,
                    imageTrophy, normalColor, notEnoughColor, textTrophiesFormat, buttonKick, buttonPromoteMaster,
                    buttonKickText, buttonViewProfile, arrObjArrow)

    void Setup(UserInfoPanelProperties properties);

    void AddListener() override;
    void OnFrame() override;
    void BackClick() override { TurnOff(); }

private:
    void KeepOnScreen();
    void CloseAndRun(std::function<void()> action);
    engine::Task<> OnClickViewProfile();

    UserInfoPanelProperties _properties;
    engine::CancelSource opening; // of the profile
};

} // namespace game
