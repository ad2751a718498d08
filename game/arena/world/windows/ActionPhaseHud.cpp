/*
 * Turns match events into what the player sees during a fight. Data reaches it in two ways: the
 * window hands a whole record to `Apply`, and between `StartListening` and `StopListening` single
 * events go to the private handlers. `isInSpectatorMode` is the state they share: once an event
 * sets it, spectator counts are ignored.
 */
#include "game/arena/world/windows/ActionPhaseHud.h"

#include "engine/core/Log.h"
#include "engine/data/TextFormat.h"
#include "game/arena/core/ArenaEvents.h"
#include "game/arena/session/match/MatchWindowData.h"

namespace arena {

void ActionPhaseHud::Apply(const ArenaActionPhaseWindowData& data) {
    ShowCount(data.zumboAlive);
    // Removed before it is added again below, so that a hero named twice in a row doesn't hold the
    // handler twice.
    if (controllingHero) controllingHero->onUnitTakeDamage.Remove(this, &ActionPhaseHud::OnHeroTakeDamage);
    if (!data.controllingHero) return;
    controllingHero = data.controllingHero;
    Start(virtualInputFilter->RegisterSpellController(controllingHero));
    controllingHero->onUnitTakeDamage.Add(this, &ActionPhaseHud::OnHeroTakeDamage);
}

void ActionPhaseHud::ShowAsPlayer() {
    virtualInputFilter->Active(true);
    buttonResult->GetObject().SetActive(false);
    inspectorModePanel->Hide();
    spectatorCountComponent->SetCount(0);
}

void ActionPhaseHud::StartListening() {
    using enum PvpGameplayEventID;
    Listen(RemainPlayersCountUpdate, this, &ActionPhaseHud::ShowCount);
    Listen(UIShowKillLog, this, &ActionPhaseHud::OnKill);
    Listen(HideController, this, &ActionPhaseHud::OnHideController);
    Listen(ShowInspectorMode, this, &ActionPhaseHud::OnShowInspectorMode);
    Listen(SpectatorCountUpdate, this, &ActionPhaseHud::OnSpectatorCount);
    buttonResult->onClick.Add(this, &ActionPhaseHud::OnResultClicked);
}

void ActionPhaseHud::StopListening() {
    using enum PvpGameplayEventID;
    // The namespace is spelled out because the method of the same name hides the free function
    // here. Each line must match one in `StartListening`.
    arena::StopListening(RemainPlayersCountUpdate, this, &ActionPhaseHud::ShowCount);
    arena::StopListening(UIShowKillLog, this, &ActionPhaseHud::OnKill);
    arena::StopListening(HideController, this, &ActionPhaseHud::OnHideController);
    arena::StopListening(ShowInspectorMode, this, &ActionPhaseHud::OnShowInspectorMode);
    arena::StopListening(SpectatorCountUpdate, this, &ActionPhaseHud::OnSpectatorCount);
    // An empty reference is passed over, so listening can end without the button.
    if (buttonResult) buttonResult->onClick.Remove(this, &ActionPhaseHud::OnResultClicked);
}

void ActionPhaseHud::ShowCount(int zumboAlive) {
    if (logsCount) engine::Log::Info("update zumbo alive: {}", zumboAlive);
    textZumboAlive->text = engine::FormatText(zumboAliveFormat, zumboAlive);
}

void ActionPhaseHud::OnShowInspectorMode(const std::string& watchedName) {
    // From here on `OnSpectatorCount` drops what it gets. The zero below goes straight to the
    // component, and hides a count left from when the player was being watched.
    isInSpectatorMode = true;
    inspectorModePanel->Show(watchedName);
    spectatorCountComponent->SetCount(0);
    buttonResult->GetObject().SetActive(true);
}

void ActionPhaseHud::OnSpectatorCount(int count) {
    if (!isInSpectatorMode) spectatorCountComponent->SetCount(count);
}

void ActionPhaseHud::OnResultClicked() {
    // Opens nothing itself; whoever listens for this event brings up the result.
    Post(PvpGameplayEventID::ForceShowResult);
}

} // namespace arena
