#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/backend/models/EventModels.h"
#include "game/meta/heroes/visuals/CharVisualComponent.h"
#include "game/ui/widgets/Countdown.h"

// What the screens of monster-defeat events share.

namespace game {

class ItemTimer;
struct RewardCollectedPopupProperties;

using Hunt = std::shared_ptr<ModelApiMonsterDefeat>;

constexpr int longestPlayerName = 10, longestGuildName = 15; // characters
constexpr std::string_view noKillsMessage = "You cannot claim rewards if no monsters are defeated!";

/// Fetches the session's list of events anew.
engine::Task<> FetchHunts();
/// Shows `toast` once the server has accepted, and its own failure otherwise.
engine::Task<> JoinHunt(std::string eventId, std::string toast);
/// None for a player who is not on the event's board.
engine::Task<std::shared_ptr<DataEventLeaderboard>> FetchOwnHuntRow(std::string eventId);
bool IsRefusalForNoKills(const std::exception& failure);

/// Rows and rewards pair by position. None for a row beyond the rewards.
std::optional<MonsterItemRewardData> RewardOfRow(const ModelApiMonsterDefeat& event, std::size_t position);
std::vector<ItemRewardData> ItemsAndEquipmentOf(const MonsterItemRewardData& reward);
/// Items, equipment and trophies, without the token.
RewardCollectedPopupProperties RewardPopupOf(const MonsterItemRewardData& reward);

MonsterDefeatExtraData KillsIn(const DataEventLeaderboard& row);
/// A monster that the content doesn't know has no icon.
void ShowKills(engine::Image& icon, engine::Text& count, const MonsterDefeatExtraData& kills);

/// Lets `timer` show the time to the event's start, or to its end once it runs; hides it after the end. `onChange` is
/// called when that moment has passed, after everybody has heard of the timer's end.
void CountDownHunt(Countdown& countdown, ItemTimer& timer, const ModelApiMonsterDefeat& event,
                   std::function<void()> onChange = {});

/// The monster of an event, seen by a camera of its own.
class MonsterPortrait final : public engine::Component {
public:
    engine::Ref<engine::RawPicture> imgChar;
    engine::Ref<CharVisualComponent> charVisual;
    engine::Ref<engine::SceneObject> objShadow;
    REFLECT(MonsterPortrait, imgChar, charVisual, objShadow)

    /// Rows that are in sight together have different pictures.
    void Show(int monster, int rowIndex);
    /// Before the start it is a silhouette.
    void SetRevealed(bool isRevealed);

    void OnEnabled() override { Show(monsterId, slot); } // the model goes whenever the screen is hidden

private:
    int monsterId = 0;
    int slot = 0; // of the preview pictures
};

} // namespace game
