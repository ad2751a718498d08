#include "game/meta/shop/rewards/RewardCollectedPopup.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Loop.h"
#include "engine/tween/Tween.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/GameItem.h"

#include <algorithm>

using namespace engine;

namespace game {

void RewardCollectedPopup::AddListeners() {
    btnClose->onClick.Add(this, &RewardCollectedPopup::OnCloseClicked);
}

void RewardCollectedPopup::OnPropertiesSet() {
    Start(ShowRewards(showing.Restart()));
}

Task<> RewardCollectedPopup::ShowRewards(CancelToken cancel) {
    canClose = false;
    tapToClose->SetActive(false);
    CreateCells();
    title->GetTransform().SetLocalScale({1, 0, 0});
    TweenScale(*title, 1, 0.2f).SetEase(Ease::OutBack).SetUnscaled();
    co_await Delay(0.3, TimeKind::Unscaled, cancel);
    for (std::size_t cell = 0; cell < rewards.size(); ++cell) {
        TweenScale(*rewards[cell], 1, 0.1f).SetEase(Ease::OutBack).SetUnscaled();
        co_await Delay(0.15, TimeKind::Unscaled, cancel);
    }
    co_await Delay(0.5, TimeKind::Unscaled, cancel);
    canClose = true;
    tapToClose->SetActive(true);
}

void RewardCollectedPopup::CreateCells() {
    for (const auto& cell : rewards) Destroy(&cell->GetObject());
    rewards.clear();
    for (const auto& [id, amount] : Properties().items) {
        const GameItem* item = ContentManager::Instance()->GetGameItem(id);
        if (item) AddCell().SetData(id, static_cast<int>(item->Rarity), amount);
    }
    auto equipments = Properties().equipments;
    std::ranges::stable_sort(equipments, std::greater(), &std::pair<int, int>::second);
    for (const auto& [id, rarity] : equipments) AddCell().SetData(id, rarity, 1);
}

ItemResource& RewardCollectedPopup::AddCell() {
    ItemResource& cell = Instantiate(*rewardItemPrefab, container.Get());
    cell.GetObject().SetActive(true);
    cell.GetTransform().SetLocalScale(glm::vec3(0));
    rewards.emplace_back(&cell);
    return cell;
}

void RewardCollectedPopup::OnCloseClicked() {
    if (!canClose) return;
    const auto onClose = Properties().OnClose;
    UI_Close();
    if (onClose) onClose();
}

} // namespace game
