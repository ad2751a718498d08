#include "game/hud/results/ModeResultWindows.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/EventModels.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/core/GameSceneManager.h"
#include "game/core/SceneLoadParameters.h"
#include "game/hud/RunTimeText.h"
#include "game/session/APIData.h"
#include "game/session/BaseEventViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/lookups/ControllerSprite.h"

namespace game {
void AdventureGameResultWindow::AddListeners() {
    GameResultWindow::AddListeners();
    buttonNext->onClick.Add(this, [this] { CloseAndCall(*this, Properties().nextCallback); });
}

void AdventureGameResultWindow::OnPropertiesSet() {
    buttonNext->GetObject().SetActive(Properties().showNextButton);
    buttonRetry->GetObject().SetActive(Properties().isShowRetryButton);
    textRetryButton->text = Properties().retryIsPlayAgain ? playAgainText : retryText;
    GameResultWindow::OnPropertiesSet();
}

void AdventureV2GameResultWindow::OnPropertiesSet() {
    GameResultWindow::OnPropertiesSet();
    const auto* challenge = dynamic_cast<const AdventureV2GameResultWindowProperties*>(&Properties());
    if (!challenge) return;
    txtChallenge->SetNumber(challenge->challengeId);
    rankComponent->SetRank(challenge->rank);
    if (challenge->isOutOfTime) textGameResult->text = "Time's up";
}

void HeroResultWindow::AddListeners() {
    GameResultWindow::AddListeners();
    btnOk->onClick.Add(this, &HeroResultWindow::OkClicked);
}

void HeroResultWindow::OnPropertiesSet() {
    if (const CharacterData* hero = ContentManager::Instance()->GetCharacterData(Properties().playedCharacterId)) {
        txtCharname->text = hero->CharacterName;
        icnAvatar->sprite = ControllerSprite::Get(hero->GetAvatarName(false));
    }
    GameResultWindow::OnPropertiesSet();
    for (const auto& button : {buttonUpgradeHero, buttonHome, buttonRetry}) button->GetObject().SetActive(false);
    btnOk->GetObject().SetActive(true);
}

void HeroResultWindow::OkClicked() {
    GameSceneManager::Instance().LoadScene(std::make_shared<SceneLoadParameters>(SceneLoadParameters{
        .SceneType = SceneNameType::MainMenu, .ShowLoadingScreen = true, .AutoHideLoadingScreen = true}));
}

void BossGuildGameResultWindow::OnPropertiesSet() {
    HeroResultWindow::OnPropertiesSet();
    txtDamageDealt->text = DamageText();
}

void RacingEventGameResultWindow::OnPropertiesSet() {
    HeroResultWindow::OnPropertiesSet();
    const auto* event = dynamic_cast<const RacingEventGameResultWindowProperties*>(&Properties());
    engine::Start(FollowRank(event ? event->rank : std::nullopt));
    txtResult->text = DidGameWin() ? strWinBattle : strLoseBattle;
    txtResult->color = ResultColor();
    txtTime->text = RunTimeText(Properties().time);
}

engine::Task<> RacingEventGameResultWindow::FollowRank(std::optional<engine::Task<int>> rank) {
    ShowRank(0);
    if (rank) ShowRank(co_await *rank);
}

void RacingEventGameResultWindow::ShowRank(int rank) {
    if (!txtRank || !icnRank) return;
    const bool hasCup = rank >= 1 && rank <= std::ssize(sprRanks);
    icnRank->GetObject().SetActive(hasCup);
    txtRank->GetObject().SetActive(!hasCup);
    if (hasCup) icnRank->sprite = sprRanks[rank - 1];
    txtRank->text = rank < 1 ? "..." : std::to_string(rank);
}

} // namespace game
