#pragma once
#include "engine/core/Cancel.h"
#include "engine/screens/ScreenController.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

#include <optional>
#include <string>

namespace game {

struct LoadingScreenProperties : engine::WindowProperties {
    bool showLoadingText = false; // only with `showImage`
    std::string loadingText;      // empty: "Loading"
    bool showImage = false;       // covers everything at once; else the screen darkens once it takes long
    bool showWithButtonCancel = false;
    std::optional<engine::CancelSource> cts; // cancelled by the button
};

/// Keeps the player from tapping anything while something runs. Gives up by itself after a while. The templates
/// "LoadingScreen" and "ApiLoadingScreen" both are one.
class LoadingScreen final : public engine::WindowController<LoadingScreenProperties> {
public:
    engine::Ref<engine::Text> textLoading;
    engine::Ref<engine::Image> bgr;
    engine::Ref<engine::Button> btnCancel;
    engine::Ref<engine::Button> btnCopyLink; // while the game waits for the browser
    float timeOut = 60;                      // seconds of game time
    REFLECT_DERIVED(LoadingScreen, WindowScreen, textLoading, bgr, btnCancel, btnCopyLink, timeOut)

    LoadingScreen();

    void AddListeners() override;
    void OnPropertiesSet() override;
    void WhileHiding() override;
    void OnBackKey() override {}

private:
    void ShowImage();
    void DarkenLater();
    void ShowText(const std::string& text);
    void Cancel();
    void WaitForBrowser(const std::string& url);
    void CopyLink();

    std::string link;
    engine::Tween closing;
    engine::Tween darkening;
};

} // namespace game
