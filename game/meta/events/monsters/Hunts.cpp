/*
 * Holds the steps that the monster-defeat screens share: requests to the server, the pairing of
 * board rows with rewards, and the display of kills, countdowns and monsters. Joining goes from
 * JoinHunt through SendJoin to FetchHunts, which renews the session's list for whoever is bound to
 * it. The reward helpers turn one reward into the forms that lists and popups take, and
 * MonsterPortrait shares a limited set of render textures among rows.
 */
#include "game/meta/events/monsters/Hunts.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/ExtensionException.h"
#include "game/backend/core/Failures.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/MonsterData.h"
#include "game/core/extensions/ExtensionCurrency.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/meta/events/core/EventViews.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/presentation/loading/GraphicLoader.h"
#include "game/session/APIData.h"
#include "game/session/MonsterDefeatViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/widgets/ItemTimer.h"

using namespace engine;

namespace game {
namespace {

Task<> SendJoin(std::string eventId, std::string toast) {
    // Lives until the coroutine ends, so it spans the refetch as well as the request.
    ApiLoading loading;
    const bool hasJoined = co_await API::APIGame->RegisterMonsterDefeatEvent(eventId);
    // An answer of false ends without a toast. A failure that is thrown goes on to Shown in
    // JoinHunt.
    if (!hasJoined) co_return;
    ToastNew::Show(toast);
    co_await Logged(FetchHunts()); // the player has joined even if this fails
}

} // namespace

Task<> FetchHunts() {
    co_await APIManager::Data().VmMonsterDefeat->VmListMonsterDefeat->Fetch();
}

Task<> JoinHunt(std::string eventId, std::string toast) {
    co_await Shown(SendJoin(std::move(eventId), std::move(toast)));
}

Task<std::shared_ptr<DataEventLeaderboard>> FetchOwnHuntRow(std::string eventId) {
    const auto board = co_await API::APIGame->ListLeaderboardBasedEvent(eventId);
    co_return board ? board->GetMyLeaderboard() : nullptr;
}

bool IsRefusalForNoKills(const std::exception& failure) {
    // Recognises the refusal by its wording, case included, so this text must match the server's
    // message.
    return ExtensionException::GetMessageException(failure).find("Can not claim reward") != std::string::npos;
}

std::optional<MonsterItemRewardData> RewardOfRow(const ModelApiMonsterDefeat& event, std::size_t position) {
    // With three rewards, position 2 gets the last one and position 3 gets none.
    if (position >= event.rewards.size()) return std::nullopt;
    return event.rewards[position];
}

std::vector<ItemRewardData> ItemsAndEquipmentOf(const MonsterItemRewardData& reward) {
    std::vector<ItemRewardData> all = reward.ItemRewards;
    all.insert(all.end(), reward.EquipmentRewards.begin(), reward.EquipmentRewards.end());
    return all;
}

RewardCollectedPopupProperties RewardPopupOf(const MonsterItemRewardData& reward) {
    RewardCollectedPopupProperties given;
    for (const ItemRewardData& item : reward.ItemRewards) given.items.emplace_back(item.ItemID, item.ItemValue);
    for (const ItemRewardData& gear : reward.EquipmentRewards)
        given.AddEquipment(gear.ItemID, gear.ItemRarity, gear.ItemValue);
    given.trophy = reward.GuildTrophies;
    return given;
}

MonsterDefeatExtraData KillsIn(const DataEventLeaderboard& row) {
    const bool hasKills = row.extra_data && row.extra_data->monster_defeated;
    // A row without kills yields a default value, so callers needn't check for null.
    return hasKills ? *row.extra_data->monster_defeated : MonsterDefeatExtraData{};
}

void ShowKills(Image& icon, Text& count, const MonsterDefeatExtraData& kills) {
    const MonsterData* monster = ContentManager::Instance()->GetMonsterData(kills.monster_id);
    // Set both ways because rows are reused: an icon hidden for one monster must come back for the
    // next.
    icon.GetObject().SetActive(monster != nullptr);
    if (monster) icon.sprite = monster->IconMonsterPath;
    count.text = "x" + ExtensionCurrency::FormatWithCommas(kills.killed);
}

void CountDownHunt(Countdown& countdown, ItemTimer& timer, const ModelApiMonsterDefeat& event,
                   std::function<void()> onChange) {
    CountDownEvent(countdown, timer, event.DateTimeStart, event.DateTimeEnd, std::move(onChange));
}

void MonsterPortrait::Show(int monster, int rowIndex) {
    // The old model is hidden just when the monster changes. OnEnabled passes the same id, so the
    // model is simply shown again.
    if (std::exchange(monsterId, monster) != monster) charVisual->HideCharacter();
    GraphicLoader& graphics = GraphicLoader::Instance();
    // With 4 textures, rows 0 to 3 get slots 0 to 3 and row 4 gets slot 0 again. A slot passed
    // back in by OnEnabled stays the same.
    slot = rowIndex % graphics.renderTextureCount;
    // Id 0 stands for no monster, and clearing the picture keeps another row's texture from
    // showing here.
    imgChar->picture = monsterId != 0 ? graphics.GetRenderTexture(slot) : nullptr;
    charVisual->ShowMonster(monsterId, slot);
}

void MonsterPortrait::SetRevealed(bool isRevealed) {
    // Black at full alpha hides the colours of the picture but keeps its outline.
    imgChar->color = isRevealed ? Color{1, 1, 1, 1} : Color{0, 0, 0, 1};
    objShadow->SetActive(isRevealed);
}

} // namespace game
