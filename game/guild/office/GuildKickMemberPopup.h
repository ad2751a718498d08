#pragma once
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"

#include <functional>

namespace game {

struct GuildKickMemberPopupProperties : engine::WindowProperties {
    std::string userName;
    std::function<void(const std::string& reason)> onConfirmKick;
};

/// Asks the guild's master why a member is to be kicked.
class GuildKickMemberPopup final : public engine::WindowController<GuildKickMemberPopupProperties> {
public:
    engine::Ref<engine::Text> textContent;
    std::string textContentFormat =
        "Are you sure you want to kick {0}? {0} cannot rejoin the Guild without your approval.";
    engine::Ref<engine::InputField> inputReason;
    std::string defaultReason = "You have not been earning enough trophies to continue be a part of this Guild";
    engine::Ref<engine::Button> buttonConfirm, buttonCancel, buttonClose;
    REFLECT_DERIVED(GuildKickMemberPopup, WindowScreen, textContent, textContentFormat, inputReason, defaultReason,
                    buttonConfirm, buttonCancel, buttonClose)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    void OnClickConfirm();
};

} // namespace game
