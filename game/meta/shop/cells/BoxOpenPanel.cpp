/*
 * Shows a chest opening and then its prizes, which appear one after another. OnPropertiesSet
 * resets the panel, makes the cells at scale zero and plays the chest; the end of that animation
 * starts Reveal, or Reveal starts at once if there is nothing to play. Reveal scrolls along while
 * FlyOut brings in the cells, and only at its end lets UI_Close through. The cells, the cancel
 * source and canClose carry over from one box to the next, so they are reset for each.
 */
#include "game/meta/shop/cells/BoxOpenPanel.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Loop.h"
#include "engine/tween/UiTweens.h"
#include "engine/ui/UiRect.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/RarityData.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"

#include <algorithm>

using namespace engine;

namespace game {

static constexpr const char* glowTweenTag = "box_open_tween";
static constexpr float drawnCellSize = 222; // at which a cell isn't scaled

Ref<ChestAnimation> LoadChestAnimation(const std::string& path) {
    return path.empty() ? nullptr : Assets::TryLoad<ChestAnimation>(path);
}

void BoxOpenPanel::AddListeners() {
    btnClose->onClick.Add(this, &BoxOpenPanel::UI_Close);
    // Each reveal gets a token of its own, so that setting new properties can stop one that is
    // still waiting.
    animChest->onFinished.Add(this, [this] { Start(Reveal(revealing.Restart())); });
}

void BoxOpenPanel::OnPropertiesSet() {
    revealing.Restart();
    // The glow's turn is endless. It has to be killed before the rotation is reset, or it would go
    // on turning.
    KillTweensTagged(glowTweenTag);
    objEffGlow->GetTransform().SetLocalRotation({1, 0, 0, 0});
    canClose = false;
    for (SceneObject* part : {&*objEffGlow, &title->GetObject(), &*tapToClose, &*partReward}) part->SetActive(false);
    partBox->SetActive(true);
    PlaceBox({0, 0}, 1, 0);
    ChooseLook();
    CreateCells();

    const Ref<ChestAnimation> animation = ChooseAnimation();
    animChest->SetAnimation(animation);
    const bool plays = animation && !animation->animations.empty();
    // The last animation of the asset is the one played, and its end leads to Reveal through
    // onFinished. If it can't be played, the box is hidden and the prizes come without it.
    if (plays && animChest->Play(animation->animations.back().name, false)) return;
    partBox->SetActive(false);
    Start(Reveal(revealing.Token()));
}

void BoxOpenPanel::PlaceBox(glm::vec2 place, float scale, float seconds) {
    auto& box = *partBox->GetComponent<UiRect>();
    // Drops a move still under way, which would otherwise pull the box towards its old place.
    KillTweens(box);
    TweenAnchoredPosition(box, place, seconds).SetEase(Ease::InOutQuad).SetUnscaled();
    TweenScale(box, scale, seconds).SetEase(Ease::InOutQuad).SetUnscaled();
}

void BoxOpenPanel::ChooseLook() {
    const BoxOpenProperties& box = Properties();
    // The second look needs an empty rarity name and an id whose digits begin with 74: 7401 gets
    // it, 1740 doesn't.
    const std::size_t look = box.rarityName.empty() && std::to_string(box.chestItemId).starts_with("74") ? 1 : 0;
    imgBg->color = arrBg.at(look);
    title->style = arrTitleStyle.at(look);
}

Ref<ChestAnimation> BoxOpenPanel::ChooseAnimation() const {
    if (!Properties().rarityName.empty()) {
        const RarityData* rarity = RarityService::GetRarityData(Properties().rarityName);
        // A named rarity doesn't fall back on defaultAsset: without an animation of its own there
        // is none, and the reveal starts at once.
        return LoadChestAnimation(rarity ? rarity->boxOpen : "");
    }
    const GameItem* box = ContentManager::Instance()->GetGameItem(Properties().chestItemId);
    const Ref<ChestAnimation> own = LoadChestAnimation(box ? box->boxOpen : "");
    return own ? own : defaultAsset;
}

void BoxOpenPanel::CreateCells() {
    // Destroys the parent, which is the place that AddCell made for the cell; the cell goes with
    // it.
    for (const auto& cell : rewards) Destroy(cell->GetObject().Parent());
    rewards.clear();

    const auto& content = *ContentManager::Instance();
    RewardCollectedPopupProperties found;
    // Items keep their amount in one entry, while equipment and heroes get a cell for each piece:
    // an amount of 3 makes three cells. An id that none of the three lookups knows is passed over.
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
    // Cells are revealed in the order they are added here: items, equipment, then heroes.
    for (const auto& [id, amount] : found.items) AddCell().InitGameItem(id, amount);
    for (const auto& [id, rarity] : found.equipments) AddCell().InitEquip(id, rarity);
    for (int id : found.heroes) AddCell().InitHero(id);

    const bool fillsARow = std::ssize(rewards) >= gridLayout->columns;
    gridLayout->alignX = fillsARow ? LayoutGroup::Align::Start : LayoutGroup::Align::Center;
    // Comes after the cells, because the size depends on how many there are.
    gridLayout->cellSize = glm::vec2(CellSize());
}

// Shares the width of a full row among the cells in it. With 5 columns and a gap of 20 that width
// is 5 * 242 = 1210: five cells get 1210 / 5 - 20 = 222, three get about 383, and two would get
// 585 but are held to 440. The clamp keeps the divisor at 1 when there are no cells.
float BoxOpenPanel::CellSize() const {
    constexpr float largest = 440;
    const auto inRow = static_cast<float>(std::clamp<int>(std::ssize(rewards), 1, gridLayout->columns));
    const auto columns = static_cast<float>(gridLayout->columns);
    const float gap = gridLayout->spacing.x;
    return std::min(largest, (columns * (drawnCellSize + gap)) / inRow - gap);
}

RewardCell& BoxOpenPanel::AddCell() {
    // The grid places the cell's parent, so that the cell itself can fly there.
    RewardCell& cell = Instantiate(*rewardItemPrefab, &UiRect::Create("place", *container).GetObject());
    cell.GetComponent<UiRect>()->SetSize(glm::vec2(drawnCellSize));
    // Keeps the cell out of sight until FlyOut scales it up.
    cell.GetTransform().SetLocalScale(glm::vec3(0));
    rewards.emplace_back(&cell);
    return cell;
}

void BoxOpenPanel::FlyOut(RewardCell& cell) {
    constexpr float seconds = 0.35f;
    auto& rect = *cell.GetComponent<UiRect>();
    if (partBox->IsActive()) {
        // The middle of the chest is converted to the coordinates of the cell's place, so that a
        // tween to {0, 0} ends there. Without a box the cell just grows where it is.
        rect.anchoredPosition = rect.Parent()->FromCanvas(animChest->GetComponent<UiRect>()->CanvasArea().Center());
        TweenAnchoredPosition(rect, {0, 0}, seconds).SetEase(Ease::OutCubic).SetUnscaled();
    }
    // Cells are drawn at 222 and scaled to the grid's size: for 440 the factor is about 1.98.
    TweenScale(cell, gridLayout->cellSize.x / drawnCellSize, seconds).SetEase(Ease::OutBack).SetUnscaled();
}

Task<> BoxOpenPanel::Reveal(CancelToken cancel) {
    PlaceBox({0, -430}, 0.6f, 0.35f); // makes room, and stays open below what came out of it
    for (SceneObject* part : {&*objEffGlow, &title->GetObject(), &*partReward}) part->SetActive(true);
    Start(sfxReveal->PlaySfx());
    objEffGlow->GetTransform().SetLocalScale(glm::vec3(0));
    TweenScale(*objEffGlow, 1, 0.5f).SetEase(Ease::OutQuad).SetUnscaled();
    // Flat at first, so the title unfolds upright.
    title->GetTransform().SetLocalScale({1, 0, 1});
    TweenScale(*title, 1, 0.3f).SetEase(Ease::OutBack).SetUnscaled();
    co_await DelayMs(400, TimeKind::Unscaled, cancel);

    const int columns = std::max(gridLayout->columns, 1);
    // Counts full rows only, so less than one row never scrolls. For 15 cells in 5 columns it is
    // 3, and the rows scroll to 0, 1/3 and 1. For 12 cells it is 2: the second row already scrolls
    // to the end, and the two cells left over stay there.
    const int rows = static_cast<int>(rewards.size()) / columns;
    scrollRect->SetShare({0, 0});
    scrollRect->cutsOff = scrollRect->MaxOffset().y > 0; // else they are seen all the way from the box
    for (int i = 0; i < std::ssize(rewards); ++i) {
        if (const int row = i / columns; rows > 0) {
            const float share = row + 1 == rows ? 1 : static_cast<float>(row) / static_cast<float>(rows);
            TweenScroll(*scrollRect, {0, share}, 0.1f).SetEase(Ease::Linear).SetUnscaled();
        }
        FlyOut(*rewards[i]);
        // Longer than the 0.1 seconds of a scroll, so one is over before the next begins. The
        // cancel token takes effect at these waits.
        co_await DelayMs(150, TimeKind::Unscaled, cancel);
    }
    // Turns on without end from where each round stopped; the tag is how OnPropertiesSet and
    // UI_Close find it to kill it.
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
    // Taps during the opening and the reveal do nothing.
    if (!canClose) return;
    KillTweensTagged(glowTweenTag);
    WindowController::UI_Close();
}

} // namespace game
