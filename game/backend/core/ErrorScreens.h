#pragma once
#include "game/core/Hook.h"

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
    std::string textConfirm = "Ok";
    bool isOnlyOne = false; // not shown while one that says the same is
};

/// The few things that the presentation of failures wants from the screens. They fill it when the game starts.
struct ErrorScreens {
    Hook<void(const ErrorPopup&)> showConfirm{"errorScreens->showConfirm", [](auto&) {}};
    Hook<void()> hideApiLoadingScreen{"errorScreens->hideApiLoadingScreen", [] {}};
    Hook<void()> goToInitSource{"errorScreens->goToInitSource", [] {}}; // forgets the login and starts anew
};

inline const Hooks<ErrorScreens> errorScreens;

/// What a player reads when a request could not be sent, or its answer got lost.
std::string ConnectionLostText();

} // namespace game
