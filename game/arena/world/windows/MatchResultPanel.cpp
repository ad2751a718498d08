/*
 * Shows the local player's result and leads out of the arena. `Show` fills in what the data
 * already holds, starts the hero's rendering, and then asks for the rewards by match id.
 * `LoadRewards` ends in `ShowRewards` or `ShowFailure`, or changes nothing if a later `Show` has
 * replaced it. Both ways out go through `LeaveArena`, and the one for a next match goes on from
 * the main menu.
 */
#include "game/arena/world/windows/MatchResultPanel.h"

#include "engine/device/Device.h"
#include "engine/screens/Signals.h"
#include "game/arena/session/match/MatchWindowData.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/BackendRequestException.h"
#include "game/backend/core/Failures.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/RarityData.h"
#include "game/core/GameItemIDHelper.h"
#include "game/core/GameSceneManager.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"
#include "game/presentation/loading/ArenaAssetPreloader.h"
#include "game/session/APIData.h"
#include "game/session/ArenaViewModel.h"
#include "game/ui/WindowSignal.h"
#include "game/ui/lookups/ExtensionUI.h"
#include "game/ui/panels/ToastNew.h"
#include "game/widgets/rewards/ChapterRewardItem.h"

#include <tuple>

using namespace engine;

namespace arena {
namespace {

using Ids = game::GameItemIDHelper;

// Picks the content table by the kind of id. An id of no known kind, or one without a row, gives
// an empty path.
std::string RewardIconPath(int id) {
    const game::ContentManager& content = *game::ContentManager::Instance();
    // The row types differ but each has an `IconPath`, hence the generic lambda. It returns a
    // copy, so the empty string for a missing row is no dangling reference.
    auto iconOf = [](const auto* row) { return row ? row->IconPath : std::string(); };
    if (Ids::IsEquipmentId(id)) return iconOf(content.GetEquipmentData(id));
    if (Ids::IsGameItemId(id) || Ids::IsBoxId(id) || Ids::IsChestId(id) || Ids::IsPackageId(id))
        return iconOf(content.GetGameItem(id));
    return Ids::IsCharacterId(id) ? iconOf(content.GetCharacterData(id)) : "";
}

void FillRewardCell(const game::ArenaRewardItem& reward, game::ChapterRewardItem& cell, int) {
    const int id = Ids::ConvertFromString(reward.id);
    // Each entry of equipment is one piece, whose amount is its rarity.
    const bool isGear = Ids::IsEquipmentId(id);
    // With an amount of 3, equipment gets the frame of rarity 3 and a count of 1, while another
    // item gets no frame and a count of 3.
    const auto* rarity = isGear ? game::RarityService::GetRarityData(reward.amount, false) : nullptr;
    cell.SetData(rarity ? rarity->EquipIconPath : "", RewardIconPath(id), isGear ? 1 : reward.amount, 0,
                 game::RewardUnlockStatus::Unlocked);
}

// The two ways out belong to no object, since the window goes with its scene.

/// False when the player is still in the arena.
Task<bool> LeaveArena() {
    using game::SceneNameType;
    Signals::Send("Window", EnumName(game::WindowSignal::MainMenu));
    game::ArenaAssetPreloader::ReleaseLoadedArenaAssets();
    game::GameSceneManager& scenes = game::GameSceneManager::Instance();
    const game::SceneLoadParameters mainMenu{
        .SceneType = SceneNameType::MainMenu, .ShowLoadingScreen = true, .AutoHideLoadingScreen = true};
    co_await scenes.LoadSceneAsync(std::make_shared<game::SceneLoadParameters>(mainMenu));
    // The wait can end without the main menu being the active scene. The event below is then not
    // sent, and the caller learns that it must not go on.
    if (scenes.CurrentActiveScene != SceneNameType::MainMenu) co_return false;
    game::PostAttributionEvent({.eventName = game::AttributionCustomEvents::END_ARENA_MODE});
    co_return true;
}

Task<> LeaveForNextMatch() {
    if (!co_await LeaveArena()) co_return;
    std::ignore = game::APIManager::Data().ArenaViewModel->FetchArenaConfig(); // there is one play less today
    // Sent only after the main menu is active, since `LeaveArena` has itself asked for the
    // `MainMenu` window before.
    Signals::Send("Window", EnumName(game::WindowSignal::Arena));
}

} // namespace

void MatchResultPanel::OnCreated() {
    // Neither exit captures the panel, so both can run on after it is destroyed. Copying needs
    // `matchId` and is therefore a method.
    buttonMenu->onClick.Add(this, [] { Start(LeaveArena()); });
    buttonFindMatch->onClick.Add(this, [] { Start(LeaveForNextMatch()); });
    buttonCopyMatchId->onClick.Add(this, &MatchResultPanel::CopyMatchId);
}

void MatchResultPanel::Show(const ArenaEndGameWindowData& data) {
    imageTitle->sprite = data.isWin ? victorySprite : defeatSprite;
    victoryTheme->SetActive(data.isWin);
    defeatTheme->SetActive(!data.isWin);
    textTop->SetNumber(data.position);
    // Set before the call below, which reads it once the animator is loaded. A winner gets no
    // flag; each call builds a new hero, so no earlier pose has to be cleared.
    characterRenderer->restingPose = data.isWin ? "" : "beaten";
    Start(characterRenderer->ShowCharacter(data.characterId, data.characterSkinId, data.weaponId));
    // Must follow the call above, which makes the picture before its first wait. The hero appears
    // in it later, when the models have loaded.
    imageCharacter->picture = characterRenderer->OutputTexture();
    matchId = data.matchId;
    textMatchId->text = "Match ID: " + matchId;

    rewardHolder->SetActive(false);
    rewardLoadingObject->SetActive(!matchId.empty());
    textLoadingError->GetObject().SetActive(false);
    // Done even without a match id, so that a load begun by an earlier `Show` is replaced in that
    // case too.
    const CancelToken replaced = loading.Restart();
    if (!matchId.empty()) Start(LoadRewards(replaced));
}

Task<> MatchResultPanel::LoadRewards(CancelToken replaced) {
    try {
        const auto answer = co_await game::APIManager::Data().ArenaViewModel->GetMatchReward(matchId, replaced);
        // An answer can still arrive after a newer `Show`. Throwing here keeps it off the panel,
        // and the handler below then stays silent.
        replaced.ThrowIfCancelled();
        // No answer counts as an empty list, which hides the reward area rather than showing an
        // error.
        ShowRewards(answer ? answer->reward.reward : std::vector<game::ArenaRewardItem>());
    } catch (const std::exception& failure) {
        // Only a real failure of the current load is shown. That includes an exception thrown
        // while the cells are being filled, since `ShowRewards` runs inside the same block.
        if (!replaced.IsCancelled() && !WasCancelled(failure)) ShowFailure(failure);
    }
}

void MatchResultPanel::ShowRewards(const std::vector<game::ArenaRewardItem>& rewards) {
    rewardHolder->SetActive(!rewards.empty());
    game::ExtensionUI::FillData<game::ChapterRewardItem>(*itemHolder, rewards, FillRewardCell);
    rewardLoadingObject->SetActive(false);
}

void MatchResultPanel::ShowFailure(const std::exception& failure) {
    rewardLoadingObject->SetActive(false);
    rewardHolder->SetActive(false);
    // The pointer form of the cast gives null for other exceptions, which then show their own
    // text. A backend failure with status 0 is taken as being offline; one with status 500 shows
    // its message.
    const auto* request = dynamic_cast<const game::BackendRequestException*>(&failure);
    const bool isOffline = request && request->statusCode == 0;
    textLoadingError->text = isOffline ? "Your rewards will arrive once you are online." : EscapeMarkup(failure.what());
    textLoadingError->GetObject().SetActive(true);
    game::Logger::LogException(failure);
}

void MatchResultPanel::CopyMatchId() {
    // The bare id, without the "Match ID: " that stands before it on screen.
    device->SetClipboard(matchId);
    game::ToastNew::Show("Copied match id", 1.5f);
}

} // namespace arena
