#pragma once
#include "engine/screens/ItemList.h"
#include "game/meta/menu/quests/LoginGifts.h"
#include "game/meta/menu/quests/QuestWindowTab.h"
#include "game/ui/panels/APanel.h"
#include "game/widgets/kit/ListState.h"

namespace game {

struct DailyRewardContext {
    engine::Event<int> OnClaimClick; // the row's index
};

/// One day with all its rewards.
class DailyRewardItem final : public engine::ItemCell<DayRewardData, DailyRewardContext> {
public:
    engine::Ref<engine::SceneObject> rewardContainer; // its first child is the pattern of the cells
    engine::Ref<engine::Button> btnClaim;
    engine::Ref<engine::SceneObject> btnClaimed, btnNotAvailable; // marks
    engine::Ref<engine::Text> txtDay;
    REFLECT_DERIVED(DailyRewardItem, ListCell, rewardContainer, btnClaim, btnClaimed, btnNotAvailable, txtDay)

    void Initialize() override;
    void UpdateContent(const DayRewardData& day) override;
};

class DailyRewardList final : public engine::ItemList<DayRewardData, DailyRewardContext> {
public:
    REFLECT_DERIVED(DailyRewardList, RecyclingList, cellPrefab, cellSize)
};

/// The quest window's tab of login gifts. Days that are still to be claimed come first.
class DailyRewardPanel final : public APanel {
public:
    engine::Ref<DailyRewardList> list;
    engine::Ref<ListState> state;
    engine::Ref<QuestWindowTab> tab;
    REFLECT_DERIVED(DailyRewardPanel, APanel, list, state, tab)

    void Init(LoginDays days);

    void OnCreated() override;

private:
    engine::Task<> RewardClaimClick(DayRewardData day);
};

} // namespace game
