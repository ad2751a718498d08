#pragma once
#include "engine/screens/Transition.h"
#include "engine/ui/Slider.h"
#include "game/hud/BattleWindowProperties.h"
#include "game/hud/powerups/BuffSelector.h"

namespace game {

struct ShowAdEventData;

/// The way in of the window below: the hero rises in front of its light, and the cards wait.
class BuffSelectorAnimIn final : public engine::Transition {
public:
    engine::Ref<engine::UiRect> mainCharacter;
    engine::Ref<engine::SceneObject> vfxBackground;
    std::vector<engine::Ref<BuffSelector>> buffSlots;
    REFLECT(BuffSelectorAnimIn, mainCharacter, vfxBackground, buffSlots)

    void Animate(engine::SceneObject& target, std::function<void()> whenFinished) override;
    void Reset(engine::SceneObject&) override { rising.Kill(); }

private:
    engine::Tween rising;
};

/// Lets the player choose one of the offered power-ups, or pay for another offer. Either closes it.
class BuffSelectingWindow final : public engine::WindowController<BuffSelectingWindowProperties> {
public:
    std::vector<engine::Ref<BuffSelector>> buffSelectors; // at least as many as the largest offer
    engine::Ref<engine::SceneObject> expProgressBar;
    engine::Ref<engine::Slider> levelProgress;
    engine::Ref<engine::Text> textProcess, textLevel;
    engine::Ref<engine::Text> textToCome; // how many choices follow
    engine::Ref<engine::Button> buttonAdsReroll, buttonItemReroll;
    engine::Ref<engine::Text> textAdRerollPrice, textItemRerollPrice;
    engine::Ref<engine::Image> imageCharacterIcon;
    int buffChooseSFX = 0; // a row of `SfxPlayData`
    REFLECT_DERIVED(BuffSelectingWindow, WindowScreen, buffSelectors, expProgressBar, levelProgress, textProcess,
                    textLevel, textToCome, buttonAdsReroll, buttonItemReroll, textAdRerollPrice, textItemRerollPrice,
                    imageCharacterIcon, buffChooseSFX)

    /// False at first, so that a thumb that is still fighting picks nothing.
    bool CanClick = false;

    void AddListeners() override;
    void OnPropertiesSet() override;
    void WhileHiding() override { HideCards(); }

private:
    void ApplyData();
    void ApplyRerollPayment();
    void ApplyProgress();
    void ApplyCharacterIcon();
    void RevealCards();
    void HideCards();
    const DungeonBuffConfig* OfferAt(int slot) const;

    void OnSelectorSelected(int slot);
    engine::Task<> OnItemRerollClicked();
    void WatchAdsRerollClicked();
    void ClaimAdsReward();
    void RequestReroll();

    engine::Tween clickGuard;
};

} // namespace game
