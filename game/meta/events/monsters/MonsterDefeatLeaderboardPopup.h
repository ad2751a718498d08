#pragma once
#include "game/core/UINameType.h"
#include "game/meta/events/monsters/Hunts.h"
#include "game/ui/lists/Recycler.h"
#include "game/ui/widgets/ItemGuildIcon.h"
#include "game/ui/widgets/ItemRanking.h"
#include "game/ui/widgets/ItemTimer.h"
#include "game/widgets/kit/ListState.h"
#include "game/widgets/profile/ItemAvatar.h"

namespace game {

/// A code that names no hero shows the default avatar.
void ShowPlayerAvatar(ItemAvatar& avatar, const std::string& avatarCode);

struct DataItemLeaderboardMonsterDefeat {
    std::optional<MonsterItemRewardData> rewardData; // none beyond the event's rewards
    std::shared_ptr<const DataEventLeaderboard> leaderboardData;
};

/// One player on the board of a running monster-defeat event.
class ItemUIMonsterDefeatLeaderboard final : public engine::Component {
public:
    engine::Ref<engine::Text> txtTrophy, txtMonsterKilled, txtZumboToken, txtUserName, txtGuildName;
    engine::Ref<engine::Image> imgMonster;
    engine::Ref<ItemGuildIcon> guildIcon; // its parent holds all that shows the guild
    engine::Ref<ItemAvatar> itemAvatar;
    engine::Ref<ItemRanking> itemRanking;
    engine::Ref<engine::SceneObject> rewardContainer;
    REFLECT(ItemUIMonsterDefeatLeaderboard, txtTrophy, txtMonsterKilled, txtZumboToken, txtUserName, txtGuildName,
            imgMonster, guildIcon, itemAvatar, itemRanking, rewardContainer)

    /// Is hidden without a row.
    void SetData(const DataItemLeaderboardMonsterDefeat& data);
};

class MonsterDefeatLeaderboardCellView final
    : public RecyclerCellView<DataItemLeaderboardMonsterDefeat, ItemUIMonsterDefeatLeaderboard> {
public:
    REFLECT_DERIVED(MonsterDefeatLeaderboardCellView, RecyclerCellView)
};

class MonsterDefeatLeaderboardScroller final
    : public RecyclerSingle<DataItemLeaderboardMonsterDefeat, MonsterDefeatLeaderboardCellView> {
public:
    REFLECT_DERIVED(MonsterDefeatLeaderboardScroller, RecyclerSingle)
};

/// The board of a running monster-defeat event, with the ways to where its monsters are. The end of any countdown
/// closes it.
class MonsterDefeatLeaderboardPopup final : public engine::Component {
public:
    engine::Ref<ItemTimer> itemTimer;
    engine::Ref<engine::Text> txtTitle;
    engine::Ref<engine::Button> btnGoCampaign, btnGoAdventure, btnClose;
    engine::Ref<ItemUIMonsterDefeatLeaderboard> itemMyRank;
    engine::Ref<MonsterDefeatLeaderboardScroller> scroller;
    engine::Ref<ListState> state;
    REFLECT(MonsterDefeatLeaderboardPopup, itemTimer, txtTitle, btnGoCampaign, btnGoAdventure, btnClose, itemMyRank,
            scroller, state)

    void LoadData(Hunt hunt);
    /// Shows the board of the event that it was given.
    void ShowBoard(const ModelApiEventLeaderboard& board);
    void Hide();

    void OnCreated() override;

private:
    engine::Task<> LoadBoard(engine::CancelToken cancel);
    void OnClickGoCampaign() { GoTo(UINameType::ChapterSelectionWindow); }
    void OnClickGoAdventure();
    void GoTo(UINameType mode);

    Hunt event;
    Countdown countdown{*this};
    engine::CancelSource loads; // the last one counts
};

} // namespace game
