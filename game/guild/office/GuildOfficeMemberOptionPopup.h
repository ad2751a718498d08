#pragma once
#include "engine/ui/UiRect.h"
#include "game/ui/widgets/UltimateButton.h"
#include "game/widgets/profile/AvatarComponent.h"

#include <functional>

namespace game {

struct GuildOfficeMemberOptionPopupProperties {
    glm::vec3 panelPosition{0};
    std::string userAvatarUrl, username;
    int lastTrophies3Days = 0;
    bool canKick = false;
    bool isBanned = false;
    std::function<void()> onKickCallback, onPromoteToMaster;
    bool isSellingSlot = false;
};

/// What the guild's master may do with a member, as a card within the office.
class GuildOfficeMemberOptionPopup final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> panelHolder;
    engine::Ref<AvatarComponent> avatarComponent;
    engine::Ref<engine::Text> textUsername, textTrophiesLast3Days;
    engine::Ref<engine::Image> imageTrophy;
    engine::Color normalColor, notEnoughColor;
    std::string textTrophiesFormat = "<color={1}>{0}</color> Last 3 Days";
    engine::Ref<engine::Button> buttonClose;
    engine::Ref<UltimateButton> buttonKick, buttonPromoteToGuildMaster;
    std::string buttonKickText = "Kick Member";
    engine::Ref<engine::UiRect> contentHolderTransform;
    glm::vec2 defaultSize{0}, minimalSize{0}; // with and without the kick button
    REFLECT(GuildOfficeMemberOptionPopup, panelHolder, avatarComponent, textUsername, textTrophiesLast3Days,
            imageTrophy, normalColor, notEnoughColor, textTrophiesFormat, buttonClose, buttonKick,
            buttonPromoteToGuildMaster, buttonKickText, contentHolderTransform, defaultSize, minimalSize)

    void Show(GuildOfficeMemberOptionPopupProperties shown);

    void OnCreated() override;

private:
    void OnKickUser();

    GuildOfficeMemberOptionPopupProperties properties;
};

} // namespace game
