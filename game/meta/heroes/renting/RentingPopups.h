#pragma once
#include "engine/screens/Popup.h"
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

template <class Content, class Data>
void ShowRentingPopup(UIId::UIPopupName name, Data data) {
    engine::Popup* popup = engine::Popup::Get(engine::EnumName(name));
    if (!popup) return;
    popup->GetComponent<Content>()->SetData(std::move(data));
    popup->Show();
}

} // namespace game
