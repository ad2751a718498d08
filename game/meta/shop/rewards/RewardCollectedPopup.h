#pragma once
#include "engine/core/Cancel.h"
#include "engine/core/Task.h"
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "engine/ui/Layout.h"
#include "engine/ui/ScrollView.h"
#include "game/meta/shop/rewards/RewardCell.h"

#include <algorithm>
#include <deque>
#include <functional>
#include <memory>
#include <utility>
#include <vector>

namespace game {

struct ShopBundleDataModel;

/// Each entry gets a cell of its own: equal ids are not merged.
struct RewardCollectedPopupProperties : engine::WindowProperties {
    using Pairs = std::vector<std::pair<int, int>>;

    explicit RewardCollectedPopupProperties(Pairs items = {}, Pairs equipments = {}, std::vector<int> heroes = {})
        : items(std::move(items)), equipments(std::move(equipments)), heroes(std::move(heroes)) {}
    /// What a bundle holds, without its bonus. An id that is no number, or has no amount or rarity, is skipped.
    static RewardCollectedPopupProperties Of(const ShopBundleDataModel& bundle);

    /// Adds to the amount of an item that is listed already.
    void AddItem(int id, int amount);
    /// Each piece gets a cell.
    void AddEquipment(int id, int rarity, int pieces = 1) {
        equipments.insert(equipments.end(), std::max(pieces, 0), {id, rarity});
    }
    void SetTroph(int count) { trophy = count; }
    bool IsSame(const RewardCollectedPopupProperties& other) const {
        return items == other.items && equipments == other.equipments && heroes == other.heroes &&
               trophy == other.trophy;
    }

    Pairs items;      // id and amount, in this order
    Pairs equipments; // id and rarity; the rarest come first
    std::vector<int> heroes;
    int trophy = 0;                // guild trophies, shown last
    std::function<void()> OnClose; // runs after the popup has closed
};

/// Shows what the player was given. The cells pop in one by one, and then a tap closes it, or leads to what else was
/// given meanwhile.
///
///     RewardCollectedPopup::Open(RewardCollectedPopupProperties({{gemId, 50}}));
class RewardCollectedPopup final : public engine::WindowController<RewardCollectedPopupProperties> {
public:
    engine::Ref<RewardCell> rewardItemPrefab;
    engine::Ref<engine::SceneObject> container;
    engine::Ref<engine::Button> btnClose;
    engine::Ref<engine::ScrollView> scrollRect;
    engine::Ref<engine::GridLayout> gridLayout;
    engine::Ref<engine::SceneObject> tapToClose, title;
    REFLECT_DERIVED(RewardCollectedPopup, WindowScreen, rewardItemPrefab, container, btnClose, scrollRect, gridLayout,
                    tapToClose, title)

    static void Open(RewardCollectedPopupProperties given);
    /// Opens it for a bundle. Afterwards each of the bundle's heroes gets a window of its own.
    static void SetRewardPopup(const ShopBundleDataModel& bundle);
    /// Adds a cell for each thing in a bundle to any container, without an animation.
    static void SetRewardContainer(const ShopBundleDataModel& bundle, RewardCell& prefab, engine::SceneObject& parent);
    /// Opens the window of one new hero, and that of the next one when it is closed.
    static void ShowHero(std::vector<int> heroes, std::size_t index = 0);

    void AddListeners() override;
    void OnPropertiesSet() override;
    void WhileHiding() override;

private:
    engine::Task<> ShowRewards(engine::CancelToken cancel);
    void CreateCells();
    void AddCell(const std::function<void(RewardCell&)>& fill);
    void ScrollToRow(int row, int rows);
    void OnCloseClicked();

    std::vector<engine::Ref<RewardCell>> rewards;
    std::deque<std::shared_ptr<RewardCollectedPopupProperties>> openings; // the first is shown, the others wait
    engine::CancelSource showing;
    bool canClose = false;
};

/// Unfolds the title of a reward screen.
void UnfoldTitle(engine::SceneObject& title);

} // namespace game
