/*
 * Plays the client's part of an arena match: it turns what arrives from the server into windows,
 * camera moves and posted events. `OnReceivedLocalPlayer` stores the set-up and the own hero,
 * waits for players and heroes, and then reports ready. `DoSyncGameState` brings a client up to
 * the current phase from a snapshot, while the other handlers follow single events. Being out
 * leads through `DoPlayerFinished` to watching others, or through `ForceShowResult` to the result.
 * Much of this rests on `localUserId`, `gameplayData` and `localFinishedRank`, so the local player
 * has to be received first.
 */
#include "game/arena/session/match/ArenaPvpGameplayController.h"
#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Scenes.h"
#include "engine/network/Network.h"
#include "engine/screens/Signals.h"
#include "engine/screens/View.h"
#include "game/arena/entities/components/BushVisionHandler.h"
#include "game/arena/session/core/EntityManager.h"
#include "game/arena/session/match/MatchWindowData.h"
#include "game/arena/session/room/ClientEntry.h"
#include "game/arena/world/overhead/BarHandlers.h"
#include "game/core/events/EventManager.h"
#include "game/ui/WindowSignal.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/ui/views/LoadingWindow.h"

#include <algorithm>

using namespace engine;
using game::WindowSignal;

namespace arena {
namespace {

constexpr int runnerUp = 2;               // the match is over with the finish of this rank
constexpr double secondsAfterDeath = 1.5; // for which the view stays, until it moves on or the result opens

// Ties together what `RequestWindow` needs for one window: the key its data is emitted under, the
// signal to send and the name to post. Only `endWindow` leaves the loading bar as it is.
struct MatchWindow {
    ArenaActionPhase dataKey;
    WindowSignal signal;
    const char* name;
    bool hidesLoadingBar = true;
};
constexpr MatchWindow startWindow{ArenaActionPhase::StartGameData, WindowSignal::ArenaStartGame, "StartGameWindow"};
constexpr MatchWindow actionPhaseWindow{ArenaActionPhase::ActionPhaseData, WindowSignal::ArenaActionPhase,
                                        "ActionPhaseWindow"};
constexpr MatchWindow endWindow{ArenaActionPhase::EndGameData, WindowSignal::ArenaEndGame, "EndGameWindow", false};

// Hands the data over twice, as an event under the window's key and inside the properties posted
// with `OpenWindow`. The event goes out first, so the data is there before anything reacts to the
// signal. `Properties` must derive from `Data`.
template <class Properties, class Data>
void RequestWindow(const MatchWindow& window, const Data& data) {
    game::EventManager::EmitEvent(window.dataKey, data);
    if (window.hidesLoadingBar) game::ControllerPopup::HideLoadingProcessBar();
    Signals::Send("Window", EnumName(window.signal));
    auto properties = std::make_shared<Properties>();
    // Assigns only the base part; fields that `Properties` adds keep their defaults.
    static_cast<Data&>(*properties) = data;
    Post(PvpGameplayEventID::OpenWindow, OpenWindowEventData{window.name, std::move(properties)});
}

/// For a player who gets neither the intro nor the controls, which would take their place.
void HideLoadingScreens() {
    game::ControllerPopup::HideLoadingProcessBar();
    if (const auto* picture = FindFirst<game::LoadingWindow>()) picture->GetComponent<View>()->Hide();
}

/// -1 when the user is not in it.
int PlaceIn(const std::vector<int>& userIds, int userId) {
    // The index counts from 0: in {7, 4, 9} user 4 is at 1. Callers turn it into a rank
    // themselves, because some lists start with the first one out and others with the best.
    const auto found = std::ranges::find(userIds, userId);
    return found == userIds.end() ? -1 : static_cast<int>(found - userIds.begin());
}

} // namespace

// Joining

Task<> ArenaPvpGameplayController::OnReceivedLocalPlayer(Ref<ArenaNetworkPlayer> player, Ref<ArenaHero> playerHero,
                                                         ArenaSoleGameplayData setUp) {
    const bool isOurs = player && player->IsOwner();
    Log::Info("client receive player join {}", isOurs);
    // Arrivals of other players end here, and so does a player that no longer exists.
    if (!isOurs) co_return;
    // Stored before anything else, since the name bars and all later windows look up their seats
    // in it.
    gameplayData = std::move(setUp);
    LocalPlayer = player;
    localUserId = player->PlayerID;
    SetLocalHero(playerHero.Get());
    // The name bars need the heroes in `UserHeroes`, and the server shouldn't hear that this
    // player is ready before they are there.
    co_await SyncData(player->Owner());
    SyncPlayersNameBar();
    // Asked after the wait, during which the client may have been stopped.
    if (IsClient()) ServerRpcRequestPlayerReady(player);
}

void ArenaPvpGameplayController::OnLocalHeroSet() {
    CoreGameplayGameController::OnLocalHeroSet();
    // False marks the own hero and true everybody else, here as in `ShowHeadBars` and
    // `SyncPlayersNameBar`.
    if (auto* bar = localHero ? localHero->GetComponent<CharacterHpBarHandler>() : nullptr) bar->SetColor(false);
    Start(ShowHeadBars());
}

Task<> ArenaPvpGameplayController::ShowHeadBars() {
    const std::vector<ArenaEntity*> present = FindAll<ArenaEntity>();
    // Entities can vanish while `IsDeadAsync` is awaited for another one. The raw pointers are
    // therefore copied into `Ref`s, which are tested at the start of each turn.
    for (const Ref<ArenaEntity>& entity : std::vector<Ref<ArenaEntity>>(present.begin(), present.end())) {
        if (!entity || !entity->AsAttackable()) continue;
        if (auto* bar = entity->GetComponent<CharacterHpBarHandler>()) bar->SetColor(entity != localHero);
        const Ref<ArenaCharacter> character = dynamic_cast<ArenaCharacter*>(entity.Get());
        if (!character) continue;
        const bool isDead = co_await character->IsDeadAsync();
        character->ActiveHeadUI(!isDead && !character->IsShowBushGraphic()); // a bar would give away who hides
    }
}

Task<> ArenaPvpGameplayController::SyncData(ConnectionId connection) {
    // Shared, because the managers keep the callbacks.
    auto hasPlayers = std::make_shared<bool>(), hasHeroes = std::make_shared<bool>();
    playerManager->SyncData(connection, [hasPlayers] { *hasPlayers = true; });
    EntityManager().SyncData(connection, [hasHeroes] { *hasHeroes = true; });
    // The two answers may come in either order. The wait has no time limit, so the ready message
    // depends on both.
    co_await Until([&] { return *hasPlayers && *hasHeroes; });
    Log::Info("sync done");
}

void ArenaPvpGameplayController::SyncPlayersNameBar() {
    for (const auto& [userId, character] : EntityManager().UserHeroes) {
        auto* bar = character ? character->GetComponent<CharacterNameBarHandler>() : nullptr;
        const ArenaSolePlayerData* seat = gameplayData.SeatOf(userId);
        // A hero without a bar or a seat is skipped, and the others still get their names.
        if (!bar || !seat) continue;
        bar->SetName(seat->name);
        bar->SetColor(character != localHero);
    }
}

void ArenaPvpGameplayController::DoSyncGameState(GameControllerSyncData data) {
    currentState = static_cast<GameState>(data.currentState);
    // Done for every state, before the switch, so the count is right even in states that need
    // nothing else.
    DoUpdatePlayerCount(data.remainAliveZumbo);
    switch (currentState) {
    case GameState::SuccessfulEnded: return ClientEntry::ReturnToMainMenu();
    case GameState::BeginPlay: return DoShowStartGameIntro(data.currentStartCountdown, data.serverSyncTime);
    case GameState::Playing: return DoSyncPlayingPhase(data);
    default: return;
    }
}

void ArenaPvpGameplayController::DoSyncPlayingPhase(const GameControllerSyncData& data) {
    // Without a local player there is no seat to restore yet.
    if (!localUserId) return;
    // `finishedPlayers` is in the order of going out, so the first entry has the worst rank.
    const int outBefore = PlaceIn(data.finishedPlayers, *localUserId);
    // Who knew of being out before the connection broke may be looking at the result.
    if (localFinishedRank > 0)
        HideLoadingScreens();
    else
        ShowActionPhaseWindow(data.remainAliveZumbo);
    // Still in the match: the view returns to the own hero and nothing about a finish is replayed.
    if (outBefore < 0) return cameraController->FocusTarget(&localHero->GetObject(), false);
    // With 10 players, the first one out has index 0 and rank 10, and the one at index 8 has rank
    // 2.
    const int rank = static_cast<int>(gameplayData.players.size()) - outBefore;
    // The snapshot names no killer, hence false and -1.
    Start(DoPlayerFinished(*localUserId, rank, false, -1));
    // Once everybody is ranked, the last notices and the end broadcast may have gone out already.
    const bool isOver = data.finishedPlayers.size() == gameplayData.players.size();
    if (isOver) SetGameEnd();
    // The delay in `ForceShowResult` gives `DoPlayerFinished` time to store the rank that the
    // window shows.
    if (isOver || rank <= runnerUp) Start(ForceShowResult());
}

// The match

/// The countdown is shown as it was sent, since the two clocks may differ.
void ArenaPvpGameplayController::DoShowStartGameIntro(float countdown, std::int64_t startTimeServer) {
    if (!LocalPlayer) return; // the snapshot will catch it up
    RequestWindow<StartGameWindowProperties>(startWindow,
                                             ArenaStartGameWindowData{countdown, *localUserId, gameplayData});
}

void ArenaPvpGameplayController::DoClientStartGame() {
    if (!LocalPlayer) return;
    // At the start everyone is alive, so the number of users serves as the count.
    ShowActionPhaseWindow(static_cast<int>(gameplayData.userIds.size()));
    cameraController->FocusTarget(&localHero->GetObject(), true);
}

void ArenaPvpGameplayController::ShowActionPhaseWindow(int remainZumboAlive) {
    RequestWindow<ActionPhaseWindowProperties>(actionPhaseWindow,
                                               ArenaActionPhaseWindowData{remainZumboAlive, localHero});
}

void ArenaPvpGameplayController::DoUpdatePlayerCount(int count) {
    Post(PvpGameplayEventID::RemainPlayersCountUpdate, count);
}

void ArenaPvpGameplayController::DoShowKillLog(int userSuspectId, int userVictimId) {
    const ArenaSolePlayerData* suspect = gameplayData.SeatOf(userSuspectId);
    const ArenaSolePlayerData* victim = gameplayData.SeatOf(userVictimId);
    // Both names and heroes come from the seats, so a kill by or of someone without one isn't
    // listed.
    if (!suspect || !victim) return;
    Post(PvpGameplayEventID::UIShowKillLog, ShowKillLogData{.heroSuspectId = suspect->hero.ingame_id,
                                                            .heroVictimId = victim->hero.ingame_id,
                                                            .suspectUserName = suspect->name,
                                                            .victimUserName = victim->name,
                                                            .heroSuspectWeaponId = suspect->weapon.ingame_id,
                                                            .isSuspectRedTeam = userSuspectId != localUserId,
                                                            .isVictimRedTeam = userVictimId != localUserId});
}

void ArenaPvpGameplayController::OnEntityBushVisionChange(BushVisionHandler* vision) {
    Log::Debug("Bush vision change on object: {}", vision->GetObject().Name());
    ArenaEntity& owner = *vision->OwnerEntity();
    // Leaving the bush needs no check of who is looking. On entering, the graphic depends on
    // whether this client may see inside, and `DoInspect` calls this again when the watched hero
    // changes.
    if (!vision->IsInBush()) return owner.HideBushGraphic();
    owner.ShowBushGraphic(GetShowBushGraphicCondition(*vision, localHero == &owner));
}

bool ArenaPvpGameplayController::GetShowBushGraphicCondition(const BushVisionHandler& vision,
                                                             bool isLocalPlayer) const {
    // Any one of three reasons is enough: it is the own hero, it is the one being watched, or the
    // own hero can see it. The watched one counts only in spectator mode.
    const bool isWatched = isSpectatorMode && localInspectCharacter == vision.OwnerEntity();
    return isLocalPlayer || isWatched || (localHero && vision.CanBeSeen(*localHero));
}

// Being out

void ArenaPvpGameplayController::OnFinishNotice(int userId, int rank, bool haveKiller, int killerId) {
    // A killer stands in the list of kills.
    if (userId == localUserId && rank > 1 && !haveKiller) game::ToastNew::Show("You have fallen in the mist", 3);
    // Started for every user and not just the local one, because the hero who went out may be the
    // one being watched.
    Start(DoPlayerFinished(userId, rank, haveKiller, killerId));
    // Once rank 2 is given, only the winner is left, so the result opens for everyone, whoever the
    // notice is about.
    if (rank <= runnerUp) Start(ForceShowResult());
}

// Handles two cases: the watched hero is out and the view must move on, or the local user is out.
// Other finishes are ignored. With rank 5 the user loses the controls and asks to watch someone
// after the delay; with rank 2 or 1 it stops after storing the rank, since the result opens
// instead.
Task<> ArenaPvpGameplayController::DoPlayerFinished(int userId, int rank, bool haveKiller, int killerId) {
    const ArenaHero* hero = EntityManager().GetUserHero(userId);
    // Decided before the delay, because the watched hero may have changed by the time it is over.
    const bool wasWatched = hero && isSpectatorMode && localInspectCharacter == hero;
    if (!wasWatched) {
        if (userId != localUserId) co_return;
        Post(PvpGameplayEventID::HideController);
        localFinishedRank = rank;
        if (rank <= runnerUp) co_return;
    }
    co_await Delay(secondsAfterDeath);
    // Only asks for somebody to watch; the view itself is moved in `DoInspect`.
    if (IsClient()) ServerRpcRequestSpectator(LocalConnection(), haveKiller, killerId);
    isSpectatorMode = true;
}

void ArenaPvpGameplayController::DoUpdateSpectatorCount(int amount) {
    Post(PvpGameplayEventID::SpectatorCountUpdate, amount);
}

void ArenaPvpGameplayController::DoInspect(Ref<ArenaCharacter> character) {
    // With nobody to watch, the view stays where it is.
    if (!character) return;
    isSpectatorMode = true;
    // Must be set before the loop, since `GetShowBushGraphicCondition` compares each hero with it.
    localInspectCharacter = character;
    // Now it sees into the bush of this one, and no longer into that of the one before.
    for (const auto& [userId, hero] : EntityManager().UserHeroes) {
        BushVisionHandler* vision = hero ? hero->BushVision() : nullptr;
        if (vision && vision->IsInBush()) OnEntityBushVisionChange(vision);
    }
    cameraController->FocusTarget(&character->GetObject(), false);
    // The listener may be missing from the scene; then only the camera moves.
    if (auto* ears = FindFirst<PvpGameplayAudioListenerController>()) ears->FollowTarget(&character->GetObject());
    Post(PvpGameplayEventID::ShowInspectorMode, character->GetObject().Name());
}

void ArenaPvpGameplayController::DoLearnFinalOrder(const std::vector<int>& playerPositions) {
    // The best comes first here, so index 0 gives rank 1. A user who isn't listed gets -1 + 1 = 0,
    // the value that stands for no rank.
    if (localUserId) localFinishedRank = PlaceIn(playerPositions, *localUserId) + 1;
}

/// For one who comes after the end, when the room is about to close. The winner is first by then.
void ArenaPvpGameplayController::DoShowResult(std::vector<int> playerPositions) {
    SetGameEnd();
    const int place = localUserId ? PlaceIn(playerPositions, *localUserId) : -1;
    // Someone who didn't take part, or whose player never arrived, has no result to see.
    if (place < 0) return ClientEntry::ReturnToMainMenu();
    HideLoadingScreens();
    // After a forced stop the living are not listed, and the best positions stay free.
    const auto unlisted = static_cast<int>(std::ssize(gameplayData.players) - std::ssize(playerPositions));
    // With 10 players and 8 listed, 2 positions stay free, so the first in the list becomes 2 + 0
    // + 1 = 3. When all are listed, nothing is added and the first one wins.
    const int position = unlisted + place + 1;
    Start(DoPlayerFinished(*localUserId, position, position < runnerUp, -1));
    Start(ForceShowResult());
}

Task<> ArenaPvpGameplayController::ForceShowResult() {
    // The rank is read only after the delay, so a notice or final order that arrives meanwhile
    // still counts.
    co_await Delay(secondsAfterDeath);
    OnForceShowResult();
}

// Builds the window from the stored seat and rank alone, without the hero in the scene, which may
// be gone by now. A user without a seat gets no result.
void ArenaPvpGameplayController::OnForceShowResult() {
    const ArenaSolePlayerData* seat = localUserId ? gameplayData.SeatOf(*localUserId) : nullptr;
    if (!seat) return;
    RequestWindow<EndGameWindowProperties>(endWindow, ArenaEndGameWindowData{.characterId = seat->hero.ingame_id,
                                                                             .characterSkinId = seat->skinId,
                                                                             .weaponId = seat->weapon.ingame_id,
                                                                             .isWin = localFinishedRank == 1,
                                                                             .position = localFinishedRank,
                                                                             .matchId = gameplayData.gameId});
}

// Opens no window itself; the result comes from `ForceShowResult`, which a finish notice or a
// snapshot starts.
void ArenaPvpGameplayController::DoClientEndGame() {
    SetGameEnd();         // first, or the entry would connect again
    HideLoadingScreens(); // of one whose snapshot was still under way
    network->StopClient();
}

} // namespace arena
