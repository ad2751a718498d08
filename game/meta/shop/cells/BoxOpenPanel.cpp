#include "game/meta/shop/cells/BoxOpenPanel.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Loop.h"
#include "engine/tween/UiTweens.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/RarityData.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"

#include <algorithm>

using namespace engine;

namespace game {

static constexpr const char* glowTweenTag = "box_open_tween";

Ref<ChestAnimation> LoadChestAnimation(const std::string& path) {
    return path.empty() ? nullptr : Assets::TryLoad<ChestAnimation>(path);
}

void BoxOpenPanel::AddListeners() {
    btnClose->onClick.Add(this, &BoxOpenPanel::UI_Close);
    animChest->onFinished.Add(this, [this] { Start(Reveal(revealing.Restart())); });
}

void BoxOpenPanel::OnPropertiesSet() {
    revealing.Restart();
    KillTweensTagged(glowTweenTag);
    objEffGlow->GetTransform().SetLocalRotation({1, 0, 0, 0});
    canClose = false;
    for (SceneObject* part : {&*objEffGlow, &title->GetObject(), &*tapToClose, &*partReward}) part->SetActive(false);
    partBox->SetActive(true);
    ChooseLook();
    CreateCells();

    const Ref<ChestAnimation> animation = ChooseAnimation();
    animChest->SetAnimation(animation);
    const bool plays = animation && !animation->animations.empty();
    if (!plays || !animChest->Play(animation->animations.back().name, false)) Start(Reveal(revealing.Token()));
}

void BoxOpenPanel::ChooseLook() {
    const BoxOpenProperties& box = Properties();
    const std::size_t look = box.rarityName.empty() && std::to_string(box.chestItemId).starts_with("74") ? 1 : 0;
    imgBg->color = arrBg.at(look);
    title->style = arrTitleStyle.at(look);
}

Ref<ChestAnimation> BoxOpenPanel::ChooseAnimation() const {
    if (!Properties().rarityName.empty()) {
        const RarityData* rarity = RarityService::GetRarityData(Properties().rarityName);
        return LoadChestAnimation(rarity ? rarity->boxOpen : "");
    }
    const GameItem* box = ContentManager::Instance()->GetGameItem(Properties().chestItemId);
    const Ref<ChestAnimation> own = LoadChestAnimation(box ? box->boxOpen : "");
    return own ? own : defaultAsset;
}

void BoxOpenPanel::CreateCells() {
    for (const auto& cell : rewards) Destroy(&cell->GetObject());
    rewards.clear();

    const auto& content = *ContentManager::Instance();
    RewardCollectedPopupProperties found;
    for (const OpenBoxReward& reward : Properties().listRewardData) {
        if (content.GetGameItem(reward.id)) {
            found.AddItem(reward.id, reward.amount);
        } else if (content.GetEquipmentData(reward.id)) {
            std::fill_n(std::back_inserter(found.equipments), reward.amount, std::pair(reward.id, reward.rarity));
        } else if (content.GetCharacterData(reward.id)) {
            std::fill_n(std::back_inserter(found.heroes), reward.amount, reward.id);
        }
    }
    std::ranges::stable_sort(found.equipments, {}, &std::pair<int, int>::second); // the best comes last
    for (const auto& [id, amount] : found.items) AddCell().InitGameItem(id, amount);
    for (const auto& [id, rarity] : found.equipments) AddCell().InitEquip(id, rarity);
    for (int id : found.heroes) AddCell().InitHero(id);

    const bool fillsARow = std::ssize(rewards) >= gridLayout->columns;
    gridLayout->alignX = fillsARow ? LayoutGroup::Align::Start : LayoutGroup::Align::Center;
}

RewardCell& BoxOpenPanel::AddCell() {
    RewardCell& cell = Instantiate(*rewardItemPrefab, container.Get());
    cell.GetTransform().SetLocalScale(glm::vec3(0));
    rewards.emplace_back(&cell);
    return cell;
}

Task<> BoxOpenPanel::Reveal(CancelToken cancel) {
    partBox->SetActive(false);
    for (SceneObject* part : {&*objEffGlow, &title->GetObject(), &*partReward}) part->SetActive(true);
    Start(sfxReveal->PlaySfx());
    title->GetTransform().SetLocalScale({1, 0, 1});
    TweenScale(*title, 1, 0.3f).SetEase(Ease::OutBack).SetUnscaled();
    co_await DelayMs(400, TimeKind::Unscaled, cancel);

    const int columns = std::max(gridLayout->columns, 1);
    const int rows = static_cast<int>(rewards.size()) / columns;
    scrollRect->SetShare({0, 0});
    for (int i = 0; i < std::ssize(rewards); ++i) {
        if (const int row = i / columns; rows > 0) {
            const float share = row + 1 == rows ? 1 : static_cast<float>(row) / static_cast<float>(rows);
            TweenScroll(*scrollRect, {0, share}, 0.1f).SetEase(Ease::Linear).SetUnscaled();
        }
        TweenScale(*rewards[i], 1, 0.1f).SetEase(Ease::OutBack).SetUnscaled();
        co_await DelayMs(150, TimeKind::Unscaled, cancel);
    }
    TweenAngles(*objEffGlow, {0, 0, -360}, delayShowEff)
        .SetEase(Ease::Linear)
        .SetLoops(Tween::endless, LoopKind::Incremental)
        .SetIdle()
        .SetUnscaled()
        .SetTag(glowTweenTag);
    tapToClose->SetActive(true);
    canClose = true;
}

void BoxOpenPanel::UI_Close() {
    if (!canClose) return;
    KillTweensTagged(glowTweenTag);
    WindowController::UI_Close();
}

} // namespace game
