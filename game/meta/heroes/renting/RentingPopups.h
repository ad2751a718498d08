#pragma once
#include "engine/screens/Popup.h"
#include "engine/ui/Toggle.h"
#include "game/backend/core/Failures.h"
#include "game/ui/UIId.h"
#include "game/ui/popups/ExtensionApi.h"

namespace game {

/// Like `Shown`, with the popup titled "Error" that the market has for its failures.
template <class T>
engine::Task<Outcome<T>> ShownAsError(engine::Task<T> task) {
    return Reported(std::move(task), [](const std::exception& failure) {
        Logger::LogException(failure);
        ExtensionApi::ShowError(failure);
    });
}

/// Also tells of a tap on the toggle that is on already. Its group must allow none for that; the toggle stays on.
inline void OnEveryChoice(engine::Toggle& toggle, engine::Component& listener, std::function<void()> onChosen) {
    toggle.onValueChanged.Add(&listener, [&toggle, onChosen = std::move(onChosen)](bool isOn) {
        if (!isOn && toggle.Group()->Chosen()) return;
        toggle.SetOnSilently(true);
        onChosen();
    });
}

template <class Content, class Data>
void ShowRentingPopup(UIId::UIPopupName name, Data data) {
    engine::Popup* popup = engine::Popup::Get(engine::EnumName(name));
    if (!popup) return;
    popup->GetComponent<Content>()->SetData(std::move(data));
    popup->Show();
}

} // namespace game
