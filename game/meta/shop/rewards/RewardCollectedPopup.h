#pragma once
#include "engine/core/Cancel.h"
#include "engine/core/Task.h"
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "game/ui/widgets/ItemResource.h"

#include <functional>
#include <utility>
#include <vector>

namespace game {

struct RewardCollectedPopupProperties : engine::WindowProperties {
    using Pairs = std::vector<std::pair<int, int>>;

    explicit RewardCollectedPopupProperties(Pairs items = {}, Pairs equipments = {})
        : items(std::move(items)), equipments(std::move(equipments)) {}

    Pairs items;                   // id and amount; one cell each, in this order
    Pairs equipments;              // id and rarity; the rarest come first
    std::function<void()> OnClose; // runs after the popup has closed
};

/// Shows what the player was given. The cells pop in one by one, and then a tap closes it.
class RewardCollectedPopup final : public engine::WindowController<RewardCollectedPopupProperties> {
public:
    engine::Ref<ItemResource> rewardItemPrefab;
    engine::Ref<engine::SceneObject> container;
    engine::Ref<engine::Button> btnClose;
    engine::Ref<engine::SceneObject> tapToClose;
    engine::Ref<engine::SceneObject> title;
    REFLECT_DERIVED(RewardCollectedPopup, WindowScreen, rewardItemPrefab, container, btnClose, tapToClose, title)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    engine::Task<> ShowRewards(engine::CancelToken cancel);
    void CreateCells();
    ItemResource& AddCell();
    void OnCloseClicked();

    std::vector<engine::Ref<ItemResource>> rewards;
    engine::CancelSource showing;
    bool canClose = false;
};

} // namespace game
