#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"

#include <functional>
#include <string>

namespace game {

/// What a `ConfirmPopup` asks.
struct ConfirmPopupData {
    std::string message;
    std::string title;
    std::string textConfirm = "Ok";
    std::function<void()> onConfirm;
    bool isShowConfirm = true;
    std::string textCancel = "Cancel";
    std::function<void()> onCancel;
    bool isShowCancel = false;
    bool isCloseable = true;     // else only the callbacks can close it
    bool mustBeAnswered = false; // only its buttons close it, not the back key or a tap beside it
    bool isConfirmOnLeft = false;
    bool isOnlyOne = false; // not shown while one that says the same is
};

/// A question with one or two buttons; open it through `ControllerPopup`.
class ConfirmPopup final : public engine::Component {
public:
    engine::Ref<engine::Text> TextTitle;
    engine::Ref<engine::Text> TextContent;
    engine::Ref<engine::Text> TextConfirm;
    engine::Ref<engine::Text> TextCancel;
    engine::Ref<engine::Button> ButtonConfirm; // each button has a holder of its own
    engine::Ref<engine::Button> ButtonCancel;
    REFLECT(ConfirmPopup, TextTitle, TextContent, TextConfirm, TextCancel, ButtonConfirm, ButtonCancel)

    void SetData(ConfirmPopupData newData);
    void Hide();

    void OnCreated() override;

private:
    void OnConfirmClick() { Answer(data.onConfirm); }
    void OnCancelClick() { Answer(data.onCancel); }
    void Answer(std::function<void()> action);

    ConfirmPopupData data;
};

} // namespace game
