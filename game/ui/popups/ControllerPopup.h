#pragma once
#include "engine/screens/Popup.h"
#include "game/ui/popups/ConfirmPopup.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

/// Asks before something is bought with the game's own currencies. On the template "IAPConfirmPopup".
struct IIAPConfirmPopup {
    virtual ~IIAPConfirmPopup() = default;
    virtual void SetData(const std::string& message, const std::string& title, float price, int priceItemId,
                         std::function<void()> onConfirm) = 0;
};

/// The popups that any part of the game may show.
///
///     ControllerPopup::ShowNotice("Your name was changed");
///     ControllerPopup::ShowConfirm("Leave the guild?", LeaveGuild);
///     ControllerPopup::ShowConfirm({.message = "New version", .title = "Update", .isCloseable = false});
class ControllerPopup {
public:
    using Action = std::function<void()>;

    static engine::Popup& ShowConfirm(ConfirmPopupData data);
    static engine::Popup& ShowConfirm(const std::string& message, Action onConfirm);
    /// What follows a notice or an error can't be missed: with an action, only the button closes it.
    static engine::Popup& ShowNotice(const std::string& message, Action onConfirm = {});
    static engine::Popup& ShowError(const std::string& message, Action onConfirm = {});
    static void ShowIAPConfirm(const std::string& message, const std::string& title, float price, int priceItemId,
                               Action onConfirm = {});

    // One of each at most. Hiding what is not shown does nothing.
    static void ShowLoadingProcessBar(std::vector<std::string> notes = {});
    static void HideLoadingProcessBar();
    static void ShowArenaReconnecting();
    static void HideArenaConnectGamePopup();
    static void ShowLoading();
    static void HideLoading();

    /// Only the first time since the login.
    static void ShowAirDropPopup();
};

} // namespace game
