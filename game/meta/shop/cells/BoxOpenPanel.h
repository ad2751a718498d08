#pragma once
#include "engine/core/Cancel.h"
#include "engine/core/Task.h"
#include "engine/models/ChestView.h"
#include "engine/ui/Button.h"
#include "engine/ui/Glow.h"
#include "engine/ui/Image.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "game/meta/shop/cells/BoxOpenProperties.h"
#include "game/meta/shop/rewards/RewardCell.h"
#include "game/ui/sounds/UISfxPlayer.h"

namespace game {

/// None for an empty or unknown path.
engine::Ref<engine::ChestAnimation> LoadChestAnimation(const std::string& path);

/// Plays the opening of a chest, out of which the prizes then fly one by one. It closes only after that.
class BoxOpenPanel final : public engine::WindowController<BoxOpenProperties> {
public:
    engine::Ref<engine::SceneObject> partBox, partReward, container, tapToClose, objEffGlow;
    engine::Ref<RewardCell> rewardItemPrefab;
    engine::Ref<engine::GridLayout> gridLayout;
    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::ChestView> animChest;
    engine::Ref<engine::Ribbon> title;
    engine::Ref<engine::Button> btnClose;
    engine::Ref<engine::ChestAnimation> defaultAsset; // for a box that names no animation
    engine::Ref<engine::Image> imgBg;
    engine::Ref<UISfxPlayer> sfxReveal;
    // The usual look, then that of festive boxes.
    std::vector<engine::Color> arrBg;
    std::vector<std::string> arrTitleStyle;
    float delayShowEff = 1; // seconds of one turn of the glow
    REFLECT_DERIVED(BoxOpenPanel, WindowScreen, partBox, partReward, container, tapToClose, objEffGlow,
                    rewardItemPrefab, gridLayout, scrollRect, animChest, title, btnClose, defaultAsset, imgBg, arrBg,
                    arrTitleStyle, sfxReveal, delayShowEff)

    void AddListeners() override;
    void OnPropertiesSet() override;
    void UI_Close() override;

private:
    engine::Ref<engine::ChestAnimation> ChooseAnimation() const;
    void ChooseLook();
    void PlaceBox(glm::vec2 place, float scale, float seconds);
    void CreateCells();
    RewardCell& AddCell();
    float CellSize() const; // few prizes are shown large
    void FlyOut(RewardCell& cell);
    engine::Task<> Reveal(engine::CancelToken cancel);

    std::vector<engine::Ref<RewardCell>> rewards;
    engine::CancelSource revealing;
    bool canClose = false;
};

} // namespace game
