#include "game/modes/racing/EventRun.h"

#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/backend/models/EventModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/backend/models/RunModels.h"
#include "game/combat/core/equipment/PlayerHero.h"
#include "game/core/UINameType.h"
#include "game/core/time/ExtensionTime.h"
#include "game/hud/BattleWindowProperties.h"
#include "game/modes/run/RunRequests.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/popups/ConfirmPopup.h"

namespace game {
namespace {

engine::Task<int> OwnRank(engine::Task<> report, std::string eventId) {
    co_await report;
    if (eventId.empty()) co_return 0;
    const auto board = co_await Logged(API::APIGame->GetEventLeaderboard(std::move(eventId)));
    const auto own = board && *board ? (*board)->GetMyLeaderboard() : nullptr;
    co_return own ? own->rank : 0;
}

} // namespace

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

void OpenEventResultWindow(const RunResult& result, int playedCharacterId, engine::Task<> report,
                           const BaseEventModel* event) {
    auto properties = std::make_shared<RacingEventGameResultWindowProperties>();
    static_cast<RunResult&>(*properties) = result;
    properties->playedCharacterId = playedCharacterId;
    properties->rank = OwnRank(std::move(report), event ? event->EventID : "");
    SpecialExtensionUI::ShowAfWindow(UINameType::RacingEventGameResultWindow, properties);
}

} // namespace game
