#include "game/modes/racing/EventRun.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/models/EventModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/backend/models/RunModels.h"
#include "game/combat/core/equipment/PlayerHero.h"
#include "game/core/time/ExtensionTime.h"
#include "game/hud/BattleWindowProperties.h"
#include "game/modes/run/RunRequests.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ConfirmPopup.h"

namespace game {

bool ShowIfEventHasEnded(const BaseEventModel* event) {
    if (event && ExtensionTime::GetUtcNowTimestamp() <= event->DateTimeEnd) return false;
    SpecialExtensionUI::ShowConfirm(
        {.message = "The event has ended. Actions taken now won't be counted towards leaderboard."});
    return true;
}

engine::Task<> ReportEventRun(int highestFloor, float seconds, bool isWin) {
    const auto games = APIManager::Data().GameViewModel;
    if (!games->SelectedDungeonGameData) co_return;
    const auto hero = PlayerHero::Selected();
    const DungeonEventData run{.time = ToReportedNumber(seconds),
                               .floor = highestFloor,
                               .hero_id = std::to_string(hero ? hero->ingame_id : 0)};
    co_await games->PostEndGameEvent(games->SelectedDungeonGameData->id, highestFloor, run, isWin);
}

void OpenEventResultWindow(const RunResult& result, int playedCharacterId) {
    auto properties = std::make_shared<RacingEventGameResultWindowProperties>();
    static_cast<RunResult&>(*properties) = result;
    properties->playedCharacterId = playedCharacterId;
    SpecialExtensionUI::ShowAfWindow(UINameType::RacingEventGameResultWindow, properties);
}

} // namespace game
