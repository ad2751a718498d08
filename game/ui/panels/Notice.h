#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Text.h"
#include "game/ui/panels/BasePanel.h"

#include <functional>

namespace game {

/// A message above everything else that the player answers, perhaps with a text.
///
///     Notice::Show("Name your guild", {.confirmCallback = CreateGuild, .placeholder = "Name"});
class Notice final : public BasePanel, public IBackClickHandler {
public:
    /// Gets what stands in the input field.
    using Callback = std::function<void(const std::string& input)>;

    struct Options {
        std::string header = "Thông Báo";
        std::string txtConfirm = "Xác nhận"; // a button without a text is not shown
        std::string txtCancel = "Đóng";
        Callback confirmCallback = {};
        Callback cancelCallBack = {};
        bool forceChoose = false; // only the buttons close it

        std::string placeholder = {}; // with one there is an input field, which must be filled to confirm
        std::string inputText = {};
        bool autoSelectInput = true; // the player can type at once
    };
    static void Show(const std::string& message) { Show(message, Options()); }
    static void Show(const std::string& message, Options options);

    engine::Ref<engine::Text> txtHeader;
    engine::Ref<engine::Text> txtMessage;
    engine::Ref<engine::InputField> ipField;
    engine::Ref<engine::Button> btnConfirm;
    engine::Ref<engine::Button> btnCancel;
    engine::Ref<engine::Button> btnX;
    REFLECT_DERIVED(Notice, BasePanel, txtHeader, txtMessage, ipField, btnConfirm, btnCancel, btnX)

    void AddListener() override;
    /// Closes it as the cross does, if there is one.
    void BackClick() override;

private:
    void SetupPopup(const std::string& message);
    void SetupInput();
    void SetupButton(engine::Button& button, const std::string& text);
    void CheckInput(const std::string& value);
    void Confirm() { Answer(options.confirmCallback); }
    void Cancel() { Answer(options.cancelCallBack); }
    void Answer(Callback callback);

    Options options;
};

} // namespace game
