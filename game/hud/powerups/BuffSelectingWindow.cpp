#include "game/hud/powerups/BuffSelectingWindow.h"

#include "engine/core/Log.h"
#include "engine/data/TextFormat.h"
#include "engine/tween/UiTweens.h"
#include "game/account/ads/ShowAdEventData.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/SfxPlayData.h"
#include "game/core/events/APIEventManager.h"
#include "game/presentation/sounds/SfxManager.h"
#include "game/session/APIData.h"
#include "game/session/RerollConfigViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/ControllerSprite.h"
#include "game/ui/lookups/SpriteOr.h"
#include "game/ui/popups/ConfirmPopup.h"

namespace game {
using namespace engine;

namespace {

constexpr float clickGuardSeconds = 0.6f;

Task<bool> PayReroll(std::string rerollId) {
    const ApiLoading loading;
    co_return co_await APIManager::Data().RerollConfigViewModel->RequestRerollByGem(rerollId);
}

} // namespace

void BuffSelectorAnimIn::Animate(SceneObject&, std::function<void()> whenFinished) {
    constexpr glm::vec2 below{0, -500}, standing{0, -3};
    constexpr float seconds = 0.3f;
    for (const auto& card : buffSlots) card->Hide();
    vfxBackground->SetActive(false); // so that it plays from its beginning
    vfxBackground->SetActive(true);
    mainCharacter->anchoredPosition = below;
    rising = TweenAnchoredPosition(*mainCharacter, standing, seconds).OnComplete(std::move(whenFinished));
}

void BuffSelectingWindow::AddListeners() {
    inTransitionFinished.Add(this, &BuffSelectingWindow::RevealCards);
    buttonAdsReroll->onClick.Add(this, &BuffSelectingWindow::WatchAdsRerollClicked);
    buttonItemReroll->onClick.Add(this, &BuffSelectingWindow::OnItemRerollClicked);
    int slot = 0;
    for (const auto& card : buffSelectors) {
        card->Slot = slot++;
        card->onSelect.Add(this, &BuffSelectingWindow::OnSelectorSelected);
    }
}

void BuffSelectingWindow::OnPropertiesSet() {
    CanClick = false;
    clickGuard.Kill();
    clickGuard = CallAfter(*this, clickGuardSeconds, [this] { CanClick = true; });
    ApplyData();
    ApplyRerollPayment();
    ApplyProgress();
    ApplyCharacterIcon();
    if (IsVisible() && !IsMoving()) RevealCards(); // a new offer for a window that is open: it doesn't come in again
}

const DungeonBuffConfig* BuffSelectingWindow::OfferAt(int slot) const {
    return slot < std::ssize(Properties().buffs) ? Properties().buffs[slot] : nullptr;
}

void BuffSelectingWindow::ApplyData() {
    HideCards();
    for (const auto& card : buffSelectors) {
        const DungeonBuffConfig* offered = OfferAt(card->Slot);
        card->GetObject().SetActive(offered != nullptr);
        if (offered) card->ApplyData(*offered);
    }
}

void BuffSelectingWindow::ApplyRerollPayment() {
    const auto& payment = Properties().rerollPaymentConfig;
    const bool mayReroll = payment && payment->currentRerolled < payment->rerollLimit;
    buttonItemReroll->GetObject().SetActive(mayReroll && payment->allowGemReroll);
    buttonAdsReroll->GetObject().SetActive(mayReroll && payment->allowAdsReroll);
    if (!mayReroll) return;
    textItemRerollPrice->SetNumber(payment->rerolGemPrice);
    textAdRerollPrice->SetNumber(payment->rerollAdPrice);
}

void BuffSelectingWindow::ApplyProgress() {
    const BuffSelectingWindowProperties& run = Properties();
    expProgressBar->SetActive(run.showExpProgressBar);
    textLevel->text = FormatText("Level: {0}", run.currentLevel);
    const float need = run.currentMaxLevelProgress;
    levelProgress->SetValue(need > 0 ? run.currentLevelProgress / need : 0);
    textToCome->GetObject().SetActive(run.choicesToCome > 0);
    textToCome->text = fmt::format("{} more to choose after this", run.choicesToCome);
    textProcess->text = FormatText("{0} / {1}", static_cast<int>(run.currentLevelProgress), need);
}

void BuffSelectingWindow::ApplyCharacterIcon() {
    const CharacterData* hero = ContentManager::Instance()->GetCharacterData(Properties().playingCharacterId);
    if (!hero) return;
    imageCharacterIcon->sprite = SpriteOr(ControllerSprite::Get("buff_selector_char_" + hero->ModelCode), "account");
}

void BuffSelectingWindow::RevealCards() {
    for (const auto& card : buffSelectors) {
        if (OfferAt(card->Slot)) card->Show();
    }
}

void BuffSelectingWindow::HideCards() {
    for (const auto& card : buffSelectors) card->Hide();
}

void BuffSelectingWindow::OnSelectorSelected(int slot) {
    const DungeonBuffConfig* picked = OfferAt(slot);
    if (!CanClick || !picked) return;
    CanClick = false;
    CloseAndCall(*this, Properties().selectBuffCallback, *picked);
    if (const SfxPlayData* sound = ContentManager::Instance()->GetSfxPlayData(buffChooseSFX)) {
        SfxManager::Instance().PlayUISfx(sound->SfxID, sound->Pitch, sound->Volume, sound->Duration, sound->Delay);
    }
}

// Rerolls

Task<> BuffSelectingWindow::OnItemRerollClicked() {
    if (!CanClick || !Properties().rerollPaymentConfig) co_return;
    CanClick = false; // a pick meanwhile would waste the gems
    const std::optional<bool> isGranted = co_await Shown(PayReroll(Properties().rerollPaymentConfig->rerollID));
    if (isGranted == true) co_return RequestReroll();

    CanClick = true;
    if (!isGranted.has_value()) co_return;
    auto tryAgain = [self = Ref(this)] {
        if (self) Start(self->OnItemRerollClicked());
    };
    SpecialExtensionUI::ShowConfirm({.message = "Cannot reroll for now!\nTry again?", .onConfirm = tryAgain});
}

void BuffSelectingWindow::WatchAdsRerollClicked() {
    if (!CanClick || !Properties().rerollPaymentConfig) return;
    auto ad = std::make_shared<ShowAdEventData>();
    ad->adType = AdKind::Rewarded;
    ad->adItemName = Properties().rerollPaymentConfig->adsItemName;
    ad->errorCallback = [](const std::string& reason) { Log::Error("{}", reason); };
    ad->onAdClosed = [self = Ref(this), offer = AnyProperties()](const ShowAdEventData& closed) {
        const bool isStillOffered = self && self->CanClick && self->AnyProperties() == offer;
        if (closed.isRewarded && isStillOffered) self->ClaimAdsReward();
    };
    APIEventManager::Dispatcher().PostEvent(EventID::ShowAds, ad);
}

void BuffSelectingWindow::ClaimAdsReward() {
    BuffSelectingWindowPayingConfig& payment = *Properties().rerollPaymentConfig;
    const bool isPaid = ++payment.currentWatchAdRerolled >= payment.rerollAdPrice;
    CallBack(payment.OnReqestWatchAd);
    if (isPaid) RequestReroll();
}

void BuffSelectingWindow::RequestReroll() {
    CanClick = false;
    CloseAndCall(*this, Properties().rerollPaymentConfig->OnRerollRequested);
}

} // namespace game
