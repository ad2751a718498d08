/*
 * Declares the parts of an event's row, from the scroller over its cells down to the cards. The
 * info and time cards are filled for any event, while the overlays in listCardOverlay take turns
 * by attendance and the guide lies apart from them, opened by a button. Data has to be set before
 * a card is shown or tapped, since handlers and loads read the event from it. Cards don't know
 * their row: the info card calls back through a function, and the join card posts a shared event.
 */
#pragma once
#include "engine/ui/Button.h"
#include "game/meta/events/monsters/Hunts.h"
#include "game/ui/lists/BaseCardItem.h"
#include "game/ui/lists/Recycler.h"
#include "game/ui/widgets/ItemTimer.h"
#include "game/widgets/cells/RewardCells.h"
#include "game/widgets/profile/ItemAvatar.h"

namespace game {

/// Base of the cards of which the row of a monster-defeat event is made.
class MonsterDefeatCardOverlay : public BaseCardItem<Hunt> {
public:
    REFLECT_DERIVED(MonsterDefeatCardOverlay, BaseCardItem)

protected:
    // Empty by default, so that cards with nothing to fill in, such as those for join, not started
    // and ended, needn't override it.
    void OnSetData() override {}
};

// The part of the row that names the monster and shows its portrait. Its guide button runs
// whatever action the row has set, as the guide is a card of its own.
class MonsterDefeatCardInfo final : public MonsterDefeatCardOverlay {
public:
    // The name leaves out "Defeat ", and the short info is blank once the player has joined.
    engine::Ref<engine::Text> txtTaskName, txtShortInfo;
    engine::Ref<engine::Button> btnGuide;
    engine::Ref<MonsterPortrait> portrait;
    REFLECT_DERIVED(MonsterDefeatCardInfo, MonsterDefeatCardOverlay, txtTaskName, txtShortInfo, btnGuide, portrait)

    void SetActionClickGuide(std::function<void()> action) { onClickGuide = std::move(action); }
    // An ended event counts as revealed too, whatever IsStarted says of it. Reads Data, so it
    // needs an event first.
    void CheckEventStatus() { portrait->SetRevealed(Data->IsStarted() || Data->IsEnded()); }

    void OnCreated() override;

private:
    void OnSetData() override;

    std::function<void()> onClickGuide;
};

// Shows whether the event is coming, running or over, with its timer. The status and the countdown
// are set together from the same record.
class MonsterDefeatCardTime final : public MonsterDefeatCardOverlay {
public:
    engine::Ref<engine::Text> txtStatus;
    engine::Ref<ItemTimer> itemTimer;
    REFLECT_DERIVED(MonsterDefeatCardTime, MonsterDefeatCardOverlay, txtStatus, itemTimer)

private:
    void OnSetData() override;

    Countdown countdown{*this};
};

// The long description of the event. The row opens it from the info card's button and closes it
// again whenever it gets new data.
class MonsterDefeatCardOverlayGuide final : public MonsterDefeatCardOverlay {
public:
    engine::Ref<engine::Text> txtDescription;
    engine::Ref<engine::Button> btnClose;
    REFLECT_DERIVED(MonsterDefeatCardOverlayGuide, MonsterDefeatCardOverlay, txtDescription, btnClose)

    void OnClickClose() { HideCard(); }

    void OnCreated() override { btnClose->onClick.Add(this, &MonsterDefeatCardOverlayGuide::OnClickClose); }

private:
    void OnSetData() override { txtDescription->text = Data->LongDescription; }
};

// Has no content that depends on the event, so being shown or hidden by the row is its whole
// behaviour.
class MonsterDefeatCardOverlayNotStart final : public MonsterDefeatCardOverlay {
public:
    REFLECT_DERIVED(MonsterDefeatCardOverlayNotStart, MonsterDefeatCardOverlay)
};

class MonsterDefeatCardOverlayEnded final : public MonsterDefeatCardOverlay {
public:
    REFLECT_DERIVED(MonsterDefeatCardOverlayEnded, MonsterDefeatCardOverlay)
};

// Asks for the join but doesn't send it: the tap is posted with the event, and a listener makes
// the request. The card changes when the row next gets data with another attendance.
class MonsterDefeatCardOverlayJoin final : public MonsterDefeatCardOverlay {
public:
    engine::Ref<engine::Button> btnJoin;
    REFLECT_DERIVED(MonsterDefeatCardOverlayJoin, MonsterDefeatCardOverlay, btnJoin)

    /// A tap on any join card.
    static engine::Event<Hunt>& OnJoinEvent();
    // Posts the shared pointer, so listeners get the same event object that the row shows.
    void OnClickJoin() { OnJoinEvent().Post(Data); }

    void OnCreated() override { btnJoin->onClick.Add(this, &MonsterDefeatCardOverlayJoin::OnClickJoin); }
};

/// The player's own rank and kills, and the way to the board.
class MonsterDefeatCardOverlayOverlayJoined final : public MonsterDefeatCardOverlay {
public:
    engine::Ref<ItemAvatar> itemAvatar;
    engine::Ref<ItemUISlotRank> itemSlotRank;
    engine::Ref<engine::Image> iconMonster;
    engine::Ref<engine::Text> txtUserName, txtKillValue;
    engine::Ref<engine::SceneObject> objUserInfo;
    engine::Ref<engine::Button> btnLeaderboard;
    REFLECT_DERIVED(MonsterDefeatCardOverlayOverlayJoined, MonsterDefeatCardOverlay, itemAvatar, itemSlotRank,
                    iconMonster, txtUserName, txtKillValue, objUserInfo, btnLeaderboard)

    void ShowCard() override;
    // Opens the leaderboard popup for this card's event, whether or not the own rank has loaded.
    void OnClickLeaderboard();

    void OnCreated() override;

private:
    // Cancels the running load, so it has to come before ShowCard, which starts the new one.
    void OnSetData() override;
    engine::Task<> ReloadData(engine::CancelToken cancel);

    engine::CancelSource rankLoads; // the last one counts
};

/// The card that a row shows in one state of attendance.
struct EleMonsterDefeatCard {
    // Compared with the event's TypeAttendance to pick the card.
    TypeEventAttendance type{};
    // Held by the base type. ShowCard is virtual, so the joined card still starts its load when
    // shown through it.
    engine::Ref<MonsterDefeatCardOverlay> refData;
    REFLECT(EleMonsterDefeatCard, type, refData)
};

/// One event in the overview's monster-defeat tab.
class ItemUIMonsterDefeat final : public engine::Component {
public:
    engine::Ref<MonsterDefeatCardInfo> cardInfo;
    engine::Ref<MonsterDefeatCardTime> cardTime;
    engine::Ref<MonsterDefeatCardOverlayGuide> cardOverlayGuide;
    // The guide isn't listed here, because it opens on a tap and not by attendance.
    std::vector<EleMonsterDefeatCard> listCardOverlay;
    REFLECT(ItemUIMonsterDefeat, cardInfo, cardTime, cardOverlayGuide, listCardOverlay)

    void SetData(const Hunt&) {} // a row needs its index too
    // `index` reaches the info card, where it selects the preview picture of the portrait.
    void SetDataWithIndex(const Hunt& event, int index);
};

class MonsterDefeatCellView final : public RecyclerCellView<Hunt, ItemUIMonsterDefeat> {
public:
    REFLECT_DERIVED(MonsterDefeatCellView, RecyclerCellView)

    /// Rows behind the last event are hidden.
    void SetData(const std::vector<Hunt>& data, int first) override;
};

class MonsterDefeatScroller final : public RecyclerSingle<Hunt, MonsterDefeatCellView> {
public:
    REFLECT_DERIVED(MonsterDefeatScroller, RecyclerSingle)
};

} // namespace game
