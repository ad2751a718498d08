/*
 * Turns short static calls into events on the API event dispatcher, lookups of popups by name, and
 * signals on the "Window" stream. Helpers with many options first pack them into a shared
 * properties object and then go through ShowAfWindow, so one event carries them all. ApiLoading
 * ties the request loading screen to a scope: its constructor posts the opening and its destructor
 * the closing.
 */
#include "game/ui/SpecialExtensionUI.h"

#include "engine/core/Log.h"
#include "engine/data/Letters.h"
#include "engine/screens/Popup.h"
#include "engine/screens/Signals.h"
#include "game/core/UINameType.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/WindowEventData.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/ui/windows/ItemDetailPopupProperties.h"
#include "game/ui/windows/LoadingScreen.h"
#include "game/ui/windows/UserFeedbackPopup.h"

using namespace engine;

namespace game {

void SpecialExtensionUI::ShowAfWindow(UINameType window, std::shared_ptr<WindowProperties> properties) {
    APIEventManager::Dispatcher().PostEvent(EventID::OpenWindow, OpenWindowEventData{window, std::move(properties)});
}

// The third field of the event data, true here and left at its default by ShowAfWindow, is the one
// difference between the two calls.
void SpecialExtensionUI::ShowAfPopup(UINameType popup, std::shared_ptr<WindowProperties> properties) {
    APIEventManager::Dispatcher().PostEvent(EventID::OpenWindow,
                                            OpenWindowEventData{popup, std::move(properties), true});
}

void SpecialExtensionUI::CloseAfWindow(UINameType window) {
    APIEventManager::Dispatcher().PostEvent(EventID::CloseWindow, CloseWindowEventData{window});
}

// The text of the enumerator is the key of the lookup. A miss gives null: it is logged and nothing
// opens.
void SpecialExtensionUI::ShowPopup(UIId::UIPopupName popup) {
    if (Popup* shown = Popup::Get(EnumName(popup))) return shown->Show();
    Log::Error("There is no popup {}", EnumName(popup));
}

void SpecialExtensionUI::ShowWindow(WindowSignal view) {
    // Sending to a stream that nobody listens to would show nothing, so the listeners are checked
    // first and a missing view leaves a trace in the log.
    if (!Signals::Stream("Window", EnumName(view)).HasListeners()) {
        return Log::Error("The scene has no view {}", EnumName(view));
    }
    Signals::Send("Window", EnumName(view));
}

void SpecialExtensionUI::ShowConfirm(ConfirmPopupData data) {
    if (data.title.empty()) data.title = Localization::Get(TextId::Common_Announce);
    // "Buy%20now" becomes "Buy now"; other percent codes stay as they are.
    data.message = ReplaceAll(std::move(data.message), "%20", " ");
    ControllerPopup::ShowConfirm(std::move(data));
}

void SpecialExtensionUI::ShowApiLoadingScreen(ApiLoadingOptions options) {
    auto properties = std::make_shared<LoadingScreenProperties>();
    properties->showLoadingText = options.showLoadingText;
    properties->loadingText = options.text;
    properties->showImage = options.showImage;
    properties->showWithButtonCancel = options.showWithButtonCancel;
    properties->cts = options.cts;
    ShowAfWindow(UINameType::ApiLoadingScreen, properties);
}

void SpecialExtensionUI::ShowApiLoadingScreenWithCancel(std::optional<CancelSource> cts) {
    // Options that are not named keep their defaults: the loading text is shown and the image is
    // not.
    ShowApiLoadingScreen({.showWithButtonCancel = true, .cts = std::move(cts)});
}

void SpecialExtensionUI::HideApiLoadingScreen() {
    CloseAfWindow(UINameType::ApiLoadingScreen);
}

void SpecialExtensionUI::ShowItemDetail(const std::string& itemID, UiRect& parent, int itemRarity,
                                        TypeAppearItemDetail typeAppear) {
    auto properties = std::make_shared<ItemDetailPopupProperties>();
    properties->itemID = itemID;
    properties->itemRarity = itemRarity;
    // Only the address is passed on, so the rectangle has to stay alive for as long as the popup
    // uses it.
    properties->parent = &parent;
    properties->typeAppear = typeAppear;
    ShowAfWindow(UINameType::ItemDetailPopup, properties);
}

void SpecialExtensionUI::ShowAfUserFeedback(const std::string& title, const std::string& content, SendFeedback onSend,
                                            std::function<void()> onClose) {
    auto properties = std::make_shared<UserFeedbackPopupProperties>();
    properties->title = title;
    properties->content = content;
    properties->onSendFeedbackCallback = std::move(onSend);
    properties->onClose = std::move(onClose);
    ShowAfWindow(UINameType::UserFeedbackPopup, properties);
}

ApiLoading::ApiLoading(ApiLoadingOptions options) {
    SpecialExtensionUI::ShowApiLoadingScreen(std::move(options));
}

// A destructor is noexcept by default, so an exception leaving it would end the program. Errors
// that derive from std::exception are therefore logged here, also when the block is left because
// of another exception.
ApiLoading::~ApiLoading() {
    try {
        SpecialExtensionUI::HideApiLoadingScreen();
    } catch (const std::exception& error) {
        Log::Error("The request loading screen could not be closed: {}", error.what());
    }
}

} // namespace game
