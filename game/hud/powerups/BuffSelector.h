#pragma once
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiGroup.h"
#include "engine/ui/UiRect.h"
#include "game/widgets/kit/Stars.h"

namespace game {

struct DungeonBuffConfig;

/// Lets a card slide and fade in, also while the game is paused.
class BuffSlotAnimator final : public engine::Component {
public:
    engine::Ref<engine::UiRect> holder;
    engine::Ref<engine::UiGroup> canvasGroup;
    glm::vec2 startAnchoredPosition{};
    REFLECT(BuffSlotAnimator, holder, canvasGroup, startAnchoredPosition)

    void AnimateShow();
};

/// The card of one power-up.
class BuffSelector final : public engine::Component {
public:
    engine::Ref<engine::Image> icon, backgroundBuffType;
    std::string defaultIcon = "help"; // these two stand in for pictures that are missing
    std::string defaultBackground = "Atlas/powerup_card_1";
    engine::Ref<engine::Text> textName, description;
    engine::Ref<Stars> stars;
    engine::Ref<engine::Image> imageSelected;
    engine::Ref<engine::Button> button;
    float clickDelay = 0.35f; // seconds after a click in which it takes no other
    engine::Ref<engine::UiGroup> canvasGroup;
    engine::Ref<BuffSlotAnimator> animateController;
    REFLECT(BuffSelector, icon, backgroundBuffType, defaultIcon, defaultBackground, textName, description, stars,
            imageSelected, button, clickDelay, canvasGroup, animateController)

    engine::Event<int> onSelect; // with the slot
    int Slot = 0;                // its place in the window

    void ApplyData(const DungeonBuffConfig& powerUp);
    void ShowStars(int count) { stars->count = count; }
    void Show();
    /// A hidden card takes no taps.
    void Hide();

    bool IsSelected() const { return isSelected; }
    void SetIsSelected(bool value);
    void OnToggleValuedChanged(bool value) { value ? AnimateSelected() : AnimateUnSelected(); }
    void AnimateSelected() { AnimateLook(1.1f, 1); }
    void AnimateUnSelected() { AnimateLook(1, 0); }

    void OnCreated() override { button->onClick.Add(this, &BuffSelector::OnClicked); }

private:
    void OnClicked();
    void AnimateLook(float scale, float highlight);

    engine::Tween scaling, highlighting;
    bool isSelected = false;
    bool isClickDelay = false;
};

} // namespace game
