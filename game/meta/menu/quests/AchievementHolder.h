#pragma once
#include "engine/core/Task.h"
#include "engine/screens/ItemList.h"
#include "game/backend/models/QuestModels.h"
#include "game/content/rows/AchivementData.h"
#include "game/meta/menu/quests/QuestWindowTab.h"
#include "game/widgets/cells/RewardItem.h"
#include "game/widgets/kit/ListState.h"

namespace game {

struct AchievementItemData {
    game::AchivementData AchivementData;
    std::shared_ptr<AchievementDataModel> DataModel;
};

struct AchievementContext {
    engine::Event<int> OnClaimClick, OnGotoClick; // the row's index
};

class AchievementItem final : public engine::ItemCell<AchievementItemData, AchievementContext> {
public:
    engine::Ref<engine::Text> txtName, txtProcess;
    engine::Ref<engine::Image> imgProcessBar;
    engine::Ref<RewardItem> item;
    engine::Ref<engine::Button> btnClaim, btnGoto;
    engine::Ref<engine::SceneObject> btnClaimed; // a mark
    REFLECT_DERIVED(AchievementItem, ListCell, txtName, txtProcess, imgProcessBar, item, btnClaim, btnGoto, btnClaimed)

    void Initialize() override;
    void UpdateContent(const AchievementItemData& achievement) override;
};

class AchievementScroller final : public engine::ItemList<AchievementItemData, AchievementContext> {
public:
    REFLECT_DERIVED(AchievementScroller, RecyclingList, cellPrefab, cellSize)
};

/// The quest window's tab of achievements: the claimable ones, the open ones, then the claimed ones.
class AchievementHolder final : public engine::Component {
public:
    engine::Ref<AchievementScroller> scrollView;
    engine::Ref<ListState> state;
    engine::Ref<QuestWindowTab> tab;
    REFLECT(AchievementHolder, scrollView, state, tab)

    engine::Event<> OnCloseMainWindow; // before the player is led elsewhere

    /// Lists the achievements whose state is known. Their order holds until the next call.
    void Init();

    void OnCreated() override;
    void OnEnabled() override { scrollView->SetOffset({}); }

private:
    void SetNotify();
    engine::Task<> ClaimAchievement(AchievementItemData achievement);
    engine::Task<> GotoAchievement(AchivementType type);
};

} // namespace game
