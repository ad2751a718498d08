#include "game/ui/windows/LoadingScreen.h"

#include "engine/device/Device.h"
#include "engine/tween/UiTweens.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"

using namespace engine;

namespace game {
namespace {

constexpr float patience = 0.5f; // seconds that a player waits without being told
constexpr float darkeningSeconds = 0.1f;
constexpr float darkness = 0.75f;
constexpr float browserDarkness = 0.94f; // nothing behind it may pass for a part of the message

} // namespace

LoadingScreen::LoadingScreen() {
    // Above whatever is open, which stays in sight.
    isPopup = true;
    hasShade = false;
    hidesWhenCovered = false;
}

void LoadingScreen::AddListeners() {
    btnCancel->onClick.Add(this, &LoadingScreen::Cancel);
    btnCopyLink->onClick.Add(this, &LoadingScreen::CopyLink);
    device->onUrlOpened.Add(this, &LoadingScreen::WaitForBrowser);
}

void LoadingScreen::OnPropertiesSet() {
    closing.Kill();
    // Whoever can cancel is not stuck, and may take any time to sign something elsewhere.
    if (!Properties().cts) closing = CallAfter(*this, timeOut, [this] { UI_Close(); });
    btnCancel->GetObject().SetActive(Properties().showWithButtonCancel);
    btnCopyLink->GetObject().SetActive(false);
    darkening.Kill();
    if (Properties().showImage) {
        ShowImage();
    } else {
        DarkenLater();
    }
}

void LoadingScreen::ShowImage() {
    bgr->alpha = 1;
    textLoading->GetObject().SetActive(false);
    if (!Properties().showLoadingText) return;
    if (Properties().showWithButtonCancel) return ShowText(Properties().loadingText);
    // Most floors are built sooner than the text could be read.
    darkening = CallAfter(*this, patience, [this] { ShowText(Properties().loadingText); }).SetUnscaled();
}

/// A short wait shows nothing at all.
void LoadingScreen::DarkenLater() {
    bgr->alpha = 0;
    textLoading->GetObject().SetActive(false);
    darkening = TweenAlpha(*bgr, darkness, darkeningSeconds).SetDelay(patience).SetUnscaled().OnStart([this] {
        ShowText("Loading...");
    });
}

void LoadingScreen::ShowText(const std::string& text) {
    textLoading->text = text.empty() ? "Loading" : text;
    textLoading->GetObject().SetActive(true);
}

/// Only a wait that can be cancelled is one for the browser. The player may take any time there.
void LoadingScreen::WaitForBrowser(const std::string& url) {
    if (!IsActive() || !Properties().cts) return;
    closing.Kill();
    darkening.Kill();
    bgr->alpha = std::max(bgr->alpha, browserDarkness);
    ShowText("Go on in your browser");
    link = url;
    btnCopyLink->GetInChildren<Text>(true)->text = "Copy link";
    btnCopyLink->GetObject().SetActive(true);
}

void LoadingScreen::CopyLink() {
    device->SetClipboard(link);
    btnCopyLink->GetInChildren<Text>()->text = "Copied";
}

void LoadingScreen::WhileHiding() {
    closing.Kill();
    darkening.Kill();
    Properties().cts.reset();
}

void LoadingScreen::Cancel() {
    if (Properties().cts) Properties().cts->Cancel();
}

} // namespace game
