#include "game/arena/world/windows/MatchViews.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Loop.h"
#include "game/arena/session/match/MatchWindowData.h"
#include "game/core/events/EventManager.h"

using namespace engine;
using game::EventManager;

namespace arena {
namespace {

// Seconds before the match at which a stage of the intro begins.
constexpr float bettingStageAt = 5;
constexpr float beginStageAt = 1;

} // namespace

void ClientOnlyTemplate::OnCreated() {
    if (!App::Current().IsServer()) Instantiate(*Assets::Load<SceneObject>(path), &GetObject());
}

void ArenaStartGameWindow::OnShown() {
    Start(PlayStages(showing.Restart()));
}

void ArenaStartGameWindow::OnHidden() {
    showing.Cancel();
    ShowStage(nullptr);
}

Task<> ArenaStartGameWindow::PlayStages(CancelToken hidden) {
    const auto data = EventManager::GetData<ArenaStartGameWindowData>(ArenaActionPhase::StartGameData);
    const bool hasBetting = data.gameData.HasBetting();
    float left = data.remainCountdown;

    const float playersUntil = hasBetting ? bettingStageAt : beginStageAt;
    if (left > playersUntil) {
        ShowStage(&userInfosPanel->GetObject());
        userInfosPanel->SetData(hasBetting ? left - bettingStageAt : left, data);
        co_await Delay(left - playersUntil, TimeKind::Scaled, hidden);
        left = playersUntil;
    }
    if (hasBetting && left > beginStageAt) {
        ShowStage(&bettingRewardPanel->GetObject());
        bettingRewardPanel->ShowData(*data.gameData.bettingRewards);
        co_await Delay(left - beginStageAt, TimeKind::Scaled, hidden);
    }
    ShowStage(beginGamePanel.Get());
}

void ArenaStartGameWindow::ShowStage(const SceneObject* stage) {
    if (!userInfosPanel || !bettingRewardPanel || !beginGamePanel) return; // the scene is ending
    for (SceneObject* panel : {&userInfosPanel->GetObject(), &bettingRewardPanel->GetObject(), beginGamePanel.Get()})
        panel->SetActive(panel == stage);
}

void ArenaActionPhaseWindow::OnShown() {
    Apply(EventManager::GetData<ArenaActionPhaseWindowData>(ArenaActionPhase::ActionPhaseData));
    hud->StartListening();
    EventManager::StartListening(ArenaActionPhase::ActionPhaseData, this, &ArenaActionPhaseWindow::Apply);
}

void ArenaActionPhaseWindow::OnHidden() {
    if (hud) hud->StopListening();
    EventManager::StopListening(ArenaActionPhase::ActionPhaseData, this, &ArenaActionPhaseWindow::Apply);
}

void ArenaActionPhaseWindow::Apply(const ArenaActionPhaseWindowData& data) {
    hud->Apply(data);
    hud->ShowAsPlayer();
}

void ArenaEndGameWindow::OnShown() {
    result->Show(EventManager::GetData<ArenaEndGameWindowData>(ArenaActionPhase::EndGameData));
}

} // namespace arena
