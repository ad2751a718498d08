#pragma once
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"

#include <functional>

namespace game {

struct UserFeedbackPopupProperties : engine::WindowProperties {
    std::string title;
    std::string content;
    std::function<void(const std::string& email, const std::string& name, const std::string& comment)>
        onSendFeedbackCallback;
    std::function<void()> onClose;
};

/// Asks the player what is wrong. What was typed goes to the callback as it is.
class UserFeedbackPopup final : public engine::WindowController<UserFeedbackPopupProperties> {
public:
    engine::Ref<engine::Text> textTitle;
    engine::Ref<engine::Text> textContent;
    engine::Ref<engine::Button> buttonCloseWindow;
    engine::Ref<engine::Button> buttonSendFeedback;
    engine::Ref<engine::InputField> textEmail;
    engine::Ref<engine::InputField> textName;
    engine::Ref<engine::InputField> textComment;
    REFLECT_DERIVED(UserFeedbackPopup, WindowScreen, textTitle, textContent, buttonCloseWindow, buttonSendFeedback,
                    textEmail, textName, textComment)

    void AddListeners() override;
    void OnPropertiesSet() override;
    void OnBackKey() override { OnClose(); }

private:
    void OnClose();
    void OnSendFeedback();
};

} // namespace game
