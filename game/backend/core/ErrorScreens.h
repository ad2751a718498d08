#pragma once
#include "engine/core/App.h"

#include <functional>
#include <string>

namespace game {

/// What a failure is shown as: a closeable popup with an "Ok" button and perhaps a second one.
struct ErrorPopup {
    std::string message;
    std::string title = "Notice";
    std::function<void()> confirmCallback;
    bool isShowCancel = false;
    std::function<void()> cancelCallback;
    std::string textCancel = "Cancel";
};

/// The few things that the presentation of failures wants from the screens. They fill it when the game starts.
struct ErrorScreens {
    std::function<void(const ErrorPopup&)> showConfirm = [](auto&) {};
    std::function<void()> hideApiLoadingScreen = [] {};
    std::function<void()> goToInitSource = [] {}; // forgets the login and starts anew
};

inline const engine::PerApp<ErrorScreens> errorScreens;

} // namespace game
