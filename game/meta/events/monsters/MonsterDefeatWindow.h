#pragma once
#include "game/meta/events/monsters/Hunts.h"
#include "game/meta/menu/hub/MenuRoutes.h"
#include "game/ui/lists/ScrollRows.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"
#include "game/widgets/cells/RewardCells.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/ItemAvatar.h"

namespace game {

/// One event in `MonsterDefeatWindow`. It asks the server for the time, and stays blank until it knows.
class ItemUIMonsterDefeatOld final : public engine::ListCell {
public:
    engine::Ref<engine::Text> lbTime, txtTime, txtMapTask, txtGuideInfo, txtJoinInfo, txtBtnJoinDisActive, txtUserName,
        txtKillValue;
    engine::Ref<engine::Image> iconMonster;
    engine::Ref<ItemAvatar> imgAvatar;
    engine::Ref<MonsterPortrait> portrait;
    engine::Ref<engine::Button> btnJoin, btnGuide, btnLeaderboard, btnResult;
    engine::Ref<engine::SceneObject> content, objUserInfo, objBarJoin, objIconGuide, objIconCloseGuide,
        objIconQuestMark, contentEmpty, objContainerMode, objEndMode;
    engine::Ref<ItemUISlotRank> itemSlotRank;
    REFLECT_DERIVED(ItemUIMonsterDefeatOld, ListCell, lbTime, txtTime, txtMapTask, txtGuideInfo, txtJoinInfo,
                    txtBtnJoinDisActive, txtUserName, txtKillValue, iconMonster, imgAvatar, portrait, btnJoin, btnGuide,
                    btnLeaderboard, btnResult, content, objUserInfo, objBarJoin, objIconGuide, objIconCloseGuide,
                    objIconQuestMark, contentEmpty, objContainerMode, objEndMode, itemSlotRank)

    /// Called when its event has started or ended.
    std::function<void()> OnRefreshData;

    void LoadData(int slotIndex, const Hunt& hunt);
    void LoadData(const Hunt& hunt) { LoadData(0, hunt); }

    void OnCreated() override;

private:
    engine::Task<> Load(engine::CancelToken cancel);
    void ShowState(std::int64_t now);
    void CountDown(std::int64_t seconds, std::int64_t lastSecond);
    void ShowGuide(bool isShown);
    engine::Task<> LoadLeaderboard(engine::CancelToken cancel);
    void OnClickJoin();
    void OnClickOpenLeaderboard();
    void OnClickGuide() { ShowGuide(!contentEmpty->IsActiveSelf()); }

    Hunt event;
    int slot = 0;
    bool _isRegisteredEvent = false, _isEndEvent = false;
    Countdown countdown{*this};
    engine::CancelSource loads; // the last one counts
};

struct MonsterDefeatWindowProperties : BaseMenuWindowProperties {
    MonsterDefeatWindowProperties() : BaseMenuWindowProperties("Monster Defeat") {}
};

/// The monster-defeat events on a screen of their own. The lobby has no entry for it.
class MonsterDefeatWindow final
    : public ScrollRows<BaseMainMenuWindow<MonsterDefeatWindowProperties>, Hunt, ItemUIMonsterDefeatOld> {
public:
    engine::Ref<ListState> state;
    REFLECT_DERIVED(MonsterDefeatWindow, ScrollRows, state)

    static engine::Task<> OpenMonsterDefeat(MenuRequest request);

    void OnSetProperties(MonsterDefeatWindowProperties&) override;
    void OnUncovered() override;

private:
    void OnEventsChanged();
    engine::Task<> ReloadNextFrame(engine::CancelToken cancel);
    engine::Task<std::vector<Hunt>> LoadData(engine::CancelToken) override;
    void FillRow(ItemUIMonsterDefeatOld& row, int index) override;

    bool isStale = false;         // the events changed while the window was hidden
    engine::CancelSource reloads; // rows whose countdowns end together cause one
};

} // namespace game
