#include "game/meta/shop/rewards/TrophyRewardPopup.h"

#include "engine/core/Loop.h"
#include "engine/data/TextFormat.h"
#include "engine/tween/Tween.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"

using namespace engine;

namespace game {

void TrophyRewardPopup::OnPropertiesSet() {
    const auto& given = Properties();
    textTrophy->text =
        given.limit < 1 ? std::to_string(given.trophy) : FormatText(textTrophyFormat, given.trophy, given.limit);
    Start(PopIn(showing.Restart()));
}

Task<> TrophyRewardPopup::PopIn(CancelToken cancel) {
    canClose = false;
    tapToClose->SetActive(false);
    imageTrophy->SetActive(false);
    textTrophy->GetObject().SetActive(false);
    UnfoldTitle(*title);
    co_await Delay(0.3, TimeKind::Unscaled, cancel);

    for (SceneObject* part : {imageTrophy.Get(), &textTrophy->GetObject()}) {
        part->SetActive(true);
        part->GetTransform().SetLocalScale(glm::vec3(0));
    }
    TweenScale(*imageTrophy, 1, 0.1f).SetEase(Ease::OutBack).SetUnscaled();
    co_await Delay(0.15, TimeKind::Unscaled, cancel);
    TweenScale(*textTrophy, 1, 0.1f).SetEase(Ease::OutBack).SetUnscaled();
    co_await Delay(0.5, TimeKind::Unscaled, cancel);
    canClose = true;
    tapToClose->SetActive(true);
}

void TrophyRewardPopup::OnCloseClicked() {
    if (!canClose) return;
    const auto onClose = Properties().OnClose;
    UI_Close();
    if (onClose) onClose();
}

} // namespace game
