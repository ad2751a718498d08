#pragma once
#include "engine/core/Cancel.h"
#include "game/ui/TypeAppearItemDetail.h"
#include "game/ui/UIId.h"
#include "game/ui/WindowSignal.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

namespace engine {
class UiRect;
struct WindowProperties;
} // namespace engine

namespace game {

struct ConfirmPopupData;
enum class UINameType : std::int32_t;

/// What a request loading screen looks like.
struct ApiLoadingOptions {
    bool showLoadingText = true;
    std::string text = {};  // empty: "Loading"
    bool showImage = false; // covers everything at once
    bool showWithButtonCancel = false;
    std::optional<engine::CancelSource> cts = {}; // cancelled by the button
};

/// Short ways to what screens do all the time.
///
///     SpecialExtensionUI::ShowAfWindow(UINameType::ShopWindow, properties);
class SpecialExtensionUI {
public:
    /// Whoever has the window or popup opens it.
    static void ShowAfWindow(UINameType window, std::shared_ptr<engine::WindowProperties> properties = nullptr);
    static void ShowAfPopup(UINameType popup, std::shared_ptr<engine::WindowProperties> properties = nullptr);
    static void CloseAfWindow(UINameType window);

    // One that is missing is logged as an error.
    static void ShowPopup(UIId::UIPopupName popup);
    static void ShowWindow(WindowSignal view);
    /// "%20" in the message is a space. Without a title it is an announcement.
    static void ShowConfirm(ConfirmPopupData data);

    /// Flows that may end early use `ApiLoading`.
    static void ShowApiLoadingScreen(ApiLoadingOptions options = {});
    static void ShowApiLoadingScreenWithCancel(std::optional<engine::CancelSource> cts = {});
    static void HideApiLoadingScreen();

    /// What an item is, beside the place where the player tapped it.
    static void ShowItemDetail(const std::string& itemID, engine::UiRect& parent, int itemRarity = 0,
                               TypeAppearItemDetail typeAppear = TypeAppearItemDetail::Right);

    using SendFeedback =
        std::function<void(const std::string& email, const std::string& name, const std::string& comment)>;
    static void ShowAfUserFeedback(const std::string& title, const std::string& content, SendFeedback onSend = {},
                                   std::function<void()> onClose = {});
};

/// The request loading screen, from here to the end of the block, however that is reached.
///
///     ApiLoading loading;
///     auto info = co_await API::APIGame->GetMyInfo({});
class [[nodiscard]] ApiLoading {
public:
    explicit ApiLoading(ApiLoadingOptions options = {});
    ~ApiLoading();
    ApiLoading(const ApiLoading&) = delete;
    ApiLoading& operator=(const ApiLoading&) = delete;
};

} // namespace game
