#pragma once
#include <exception>
#include <functional>
#include <string>

namespace game {

/// Turns failures of server calls into popups. Screens usually get here through `Shown` (`Failures.h`).
class ExtensionException {
public:
    struct Options {
        std::function<void()> confirmCallback;
        bool isShowCancel = false;
        std::function<void()> cancelCallback;
        std::string customMessage;
        std::string title = "Notice";
        std::string textConfirm = "Ok";
        std::string textCancel = "Cancel";
    };

    /// Logs and shows the failure. Cancelled calls are passed over. A ban, a login elsewhere, a lost connection and a
    /// full disk have texts of their own, whatever the options say.
    static void ShowException(const std::exception& e);
    static void ShowException(const std::exception& e, const Options& options);

    /// For screens that show a failure in its place, with a way to try again. A ban or a login elsewhere, which no
    /// second try mends, is shown like any other failure.
    static void ShowInPlace(const std::exception& e);

    /// For failures of the maker's account service, which tells its reason within the message.
    static void ShowExceptionLogin(const std::exception& e);

    /// One line for screens with a popup of their own; empty when the server gave no reason.
    static std::string GetMessageException(const std::exception& e);
};

} // namespace game
