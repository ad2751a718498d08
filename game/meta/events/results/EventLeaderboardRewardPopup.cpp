/*
 * Presents a leaderboard reward in a popup whose content is decided by a controller. Each showing
 * first clears the window to a neutral state, then hands itself to the controller as Delegate, and
 * the controller fills it through the setters and the two Replace methods. Claim and page taps go
 * back to the controller, which can play the claim effect and finish with OnClaimRewardDone. The
 * icon and content objects belong to the popup, which destroys them when they are replaced or
 * cleared.
 */
#include "game/meta/events/results/EventLeaderboardRewardPopup.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Log.h"
#include "game/backend/models/AccountModels.h"
#include "game/meta/menu/worldboss/WorldBossLeaderboardItems.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/widgets/kit/SpecialExtensionShinyEffect.h"

using namespace engine;

namespace game {

// Throws when no prefab is found, so the callers have no null to handle.
static SceneObject& PopupTemplate(std::string_view path) {
    const Ref<SceneObject> original = Assets::TryLoad<SceneObject>(path);
    if (!original) throw std::runtime_error(fmt::format("Cannot find prefab for path {}", path));
    return *original;
}

// Emptying the reference as well lets Clear and the Replace methods run repeatedly without
// destroying an object twice.
static void DestroyIfPresent(Ref<SceneObject>& object) {
    if (object) Destroy(object);
    object = nullptr;
}

// The hero and weapon are the same for every rank; only the rank and the name vary. The Delegate
// must be set and the player's profile loaded.
void IEventLeaderboardRewardPopupController::ShowOwnRank(int rank) {
    constexpr int showcaseHero = 103001;
    constexpr std::pair showcaseWeapon{201006, 3};
    Delegate->RenderCharacter3D(showcaseHero, {showcaseWeapon});
    Delegate->SetRankComponent(rank);
    Delegate->SetTextCurrentTargetName(SpecialExtensionGame::MyInfoData()->GetName());
}

void IEventLeaderboardRewardPopupController::CreateIconContent(std::string_view path) {
    Delegate->ReplaceTitleIconObject(PopupTemplate(path));
}

SceneObject& IEventLeaderboardRewardPopupController::CreateContentObject(std::string_view path) {
    return Delegate->ReplaceContentObject(PopupTemplate(path));
}

// Showings

void EventLeaderboardRewardPopup::AddListeners() {
    outTransitionFinished.Add(this, &EventLeaderboardRewardPopup::WhenWindowFade);
    paginationHolder->onSelectIndex = [this](int page) {
        if (controller) controller->OnChangePagination(page);
    };
    // Without a controller the button simply closes the window.
    buttonClaim->onClick.Add(this, [this] { controller ? controller->OnClaimAction() : CloseWindow(); });
}

void EventLeaderboardRewardPopup::OnPropertiesSet() {
    // The window is reused, so whatever the former showing set must go before the new controller
    // fills in its own parts.
    Clear();
    _tweenSeqBtnClaim = SpecialExtensionShinyEffect::LoopShinyEffect(*effShinyBtnClaim, durationEffBtnClaim);
    const auto data = Properties().properties;
    textTitle->text = data ? data->Title : "";
    textSubtitle->text = data ? data->Subtitle : "";
    textTableTitle->text = data ? data->TableTitle : "";

    // A controller without properties is not used, since OnSetProperties needs them.
    controller = data ? Properties().controller : nullptr;
    if (!Properties().controller) Log::Info("Controller is null");
    if (!data) Log::Info("properties is null");
    if (!controller) return;
    // Must precede OnSetProperties, as the controller reaches the window only through Delegate.
    controller->Delegate = this;
    controller->OnSetProperties(*data);
}

void EventLeaderboardRewardPopup::Clear() {
    // The pending claim and the shine loop are stopped before the values that they drive are
    // reset.
    claimEffect.Cancel();
    _tweenSeqBtnClaim.Kill();
    effShinyBtnClaim->location = effShinyFrame->location = 0;
    for (const Ref<SceneObject>& particles : arrEffParticleFrame) particles->SetActive(false);
    buttonClaim->interactable = true;
    SetClaimButtonText("Claim");

    SetFrameBackground(nullptr);
    SetHeaderLeaderboard(nullptr);
    SetRankComponent(-1);
    SetTextCurrentTargetName("");
    ApplyGuildAvatar(SdkGuildHelper::GetGuildIconPath(""));
    ActiveCharacterRenderer(false);
    ActiveGuildAvatarRenderer(false);
    ActiveGuildDes(false);
    ShowCurrentRewardedItem({});
    ShowTrophiesRewards(false, 0);

    ActiveHolderRightContent(true);
    ActivePagination(false);
    DestroyIfPresent(iconObject);
    DestroyIfPresent(contentObject);
}

void EventLeaderboardRewardPopup::OnClaimRewardDone() {
    // Copied before closing, so the call doesn't depend on the properties still being there. The
    // callback runs last and finds the window already told to close.
    const auto onRewardClaimed = Properties().onRewardClaimed;
    CloseWindow();
    if (onRewardClaimed) onRewardClaimed();
}

// Runs when the closing transition has finished, so the controller can let go without the content
// vanishing in view.
void EventLeaderboardRewardPopup::WhenWindowFade() {
    _tweenSeqBtnClaim.Kill();
    if (controller) controller->OnWindowClose();
}

// What it shows

static void ShowIfPresent(Image& image, std::shared_ptr<Picture> picture) {
    // The alpha is set before the picture is moved away, because the pointer is empty afterwards.
    // Without a picture the image turns fully transparent instead of showing a plain rectangle.
    image.color = Color().Faded(picture ? 1 : 0);
    image.picture = std::move(picture);
}

void EventLeaderboardRewardPopup::SetFrameBackground(std::shared_ptr<Picture> picture) {
    ShowIfPresent(*imgFrame, std::move(picture));
}

void EventLeaderboardRewardPopup::SetHeaderLeaderboard(std::shared_ptr<Picture> picture) {
    ShowIfPresent(*imgHeaderLeaderboard, std::move(picture));
}

void EventLeaderboardRewardPopup::RenderCharacter3D(int heroId, const UserInfoViewPanel::Equipments& equipments) {
    userInfoViewPanel->ShowCharacter(heroId, equipments);
}

void EventLeaderboardRewardPopup::ShowCurrentRewardedItem(std::vector<RankingRewardItemModel> items) {
    // Only members earn trophies, whatever the rank is worth.
    const auto isForNobody = [](const RankingRewardItemModel& item) {
        return item.itemId == IEventLeaderboardRewardPopupController::trophyItemId;
    };
    // The list was passed by value, so the controller's own items stay complete.
    if (!SdkGuildHelper::HasGuild()) std::erase_if(items, isForNobody);
    ShowRankingRewards(rewardedItems, items);
}

void EventLeaderboardRewardPopup::ShowTrophiesRewards(bool isShown, int amount) {
    // The amount is set even while the item is hidden, so an earlier number can't linger.
    trophiesRewardItem->GetObject().SetActive(isShown && SdkGuildHelper::HasGuild());
    trophiesRewardItem->SetAmount(amount);
}

void EventLeaderboardRewardPopup::ActivePagination(bool isShown) {
    // The size is recorded once, before the first change, and each later size is computed from it.
    // Hiding the pagination twice therefore adds taleContentFullSize once and not twice.
    if (!tableContentDefaultSize) tableContentDefaultSize = tableContentRectransform->Size();
    paginationHolder->GetObject().SetActive(isShown);
    tableContentRectransform->SetSize(*tableContentDefaultSize + glm::vec2(0, isShown ? 0 : taleContentFullSize));
}

SceneObject& EventLeaderboardRewardPopup::ReplaceTitleIconObject(SceneObject& original) {
    DestroyIfPresent(iconObject);
    iconObject = &Instantiate(original, &iconContentRectransform->GetObject());
    return *iconObject;
}

SceneObject& EventLeaderboardRewardPopup::ReplaceContentObject(SceneObject& original) {
    // The former content goes first, so the table never holds two. The returned copy is the one to
    // fill, not the prefab.
    DestroyIfPresent(contentObject);
    contentObject = &Instantiate(original, &tableContentRectransform->GetObject());
    return *contentObject;
}

// The claim

void EventLeaderboardRewardPopup::PlayEffectClaim(std::function<void()> onDone, ClaimEffect effect) {
    // Zero or a negative duration selects the button's default.
    const float seconds = effect.seconds > 0 ? effect.seconds : durationEffBtnClaim;
    // The idle loop drives the same shine as the effect below, so it has to stop first.
    _tweenSeqBtnClaim.Kill();
    SpecialExtensionShinyEffect::TriggerShinyEffect(*effShinyBtnClaim, seconds);
    SpecialExtensionShinyEffect::TriggerShinyEffect(*effShinyFrame, seconds);
    // Index 0 holds the default particles and 1 the alternative; at throws if the array has no
    // such element.
    SceneObject& particles = *arrEffParticleFrame.at(effect.useDefaultParticles ? 0 : 1);
    particles.SetActive(true);
    particles.GetTransform().SetLocalScale(glm::vec3(0));
    TweenScale(particles, 1, seconds).SetEase(Ease::OutQuad).SetUnscaled();
    // Blocks a second claim while the effect runs; FinishClaimEffect enables the button again.
    buttonClaim->interactable = false;
    // The wait gets the same seconds and unscaled time as the particle tween, so both end
    // together. Restart retires the token of an earlier effect.
    Start(FinishClaimEffect(std::move(onDone), seconds, claimEffect.Restart()));
}

Task<> EventLeaderboardRewardPopup::FinishClaimEffect(std::function<void()> onDone, float seconds, CancelToken cancel) {
    co_await Delay(seconds, TimeKind::Unscaled, cancel);
    // The button is enabled before the callback, so whatever the callback decides about it has the
    // last word.
    buttonClaim->interactable = true;
    if (onDone) onDone();
}

} // namespace game
