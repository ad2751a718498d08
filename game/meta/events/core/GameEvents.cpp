/*
 * Sets up live events in one of two ways and finds the rank rewards that are due. A running event
 * stores its record in Begin and then checks for a result, while an event of the week turns its
 * records into a calendar row. A check is a task that ends early when there is nothing to give,
 * and otherwise passes a popup to RankRewardQueue through OfferRankReward. Claiming that reward
 * posts OnEventFetched. Checks of races and surveys of survival share lastRunCheck, so that their
 * popups keep the order in which the checks began.
 */
#include "game/meta/events/core/GameEvents.h"

#include "engine/core/Loop.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/time/ExtensionTime.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/meta/events/results/EventPlayGameResult.h"
#include "game/meta/events/results/MonsterDefeatRewardController.h"
#include "game/meta/events/results/RankRewardQueue.h"
#include "game/session/APIData.h"
#include "game/session/MonsterDefeatViewModel.h"
#include "game/session/SpecialExtensionGame.h"
#include "game/ui/lookups/Localization.h"

#include <algorithm>
#include <set>

using namespace engine;
using std::chrono::sys_days;

namespace game {
namespace {

constexpr float resultDelay = 0.5f; // seconds
const PerApp<Event<>> onEventFetched;
const PerApp<Task<>> lastRunCheck; // of a race's or a survival's result

sys_days DayOf(DateTime moment) {
    return std::chrono::floor<std::chrono::days>(moment);
}

// Fills in the titles that the kinds of events have in common, then queues the popup under the
// event's id. Without a queue the offer is dropped, and a later check has to make it again.
void OfferRankReward(const std::string& eventId, TypeEventGameName type,
                     std::shared_ptr<EventLeaderboardRewardPopupPropertyData> titles,
                     std::shared_ptr<IEventLeaderboardRewardPopupController> controller) {
    titles->Title = ExtensionString::ToUpper(SpecialExtensionGame::GetEventName(type));
    titles->Subtitle = Localization::Get(TextId::Common_LbRankingReward);
    titles->TableTitle = Localization::Get(TextId::Common_Leaderboard);
    auto record = std::make_shared<EventLeaderboardRewardPopupProperties>();
    record->properties = std::move(titles);
    record->controller = std::move(controller);
    record->onRewardClaimed = [] { AGameEvent::OnEventFetched().Post(); };
    if (RankRewardQueue* queue = RankRewardQueue::Instance()) queue->Offer(eventId, std::move(record));
}

} // namespace

CalendarWeek CalendarWeek::Current() {
    // A negative clock reading counts as 0, so the week is never computed from a time before the
    // Unix epoch.
    const std::int64_t now = std::max<std::int64_t>(ServiceTime::CurrentUnixTime(), 0);
    return {DayOf(ExtensionTime::TimeSecondsToLocalDateTime(now))};
}

Event<>& AGameEvent::OnEventFetched() {
    return *onEventFetched;
}

void AGameEvent::Begin(Record record) {
    Data = std::move(record);
    const TutorialSystem* tutorials = TutorialSystem::TryInstance();
    // A missing tutorial system counts as no tutorial, so the result is checked then too.
    if (!tutorials || !tutorials->isShowingTutorial) CheckResult();
}

// Calendar rows

DataItemEventCalendar AGameEvent::Block(sys_days start, int dayLength) const {
    return {.dayLength = dayLength, .dayStart = ToCivil(start).day, .type = type, .startDate = start};
}

void AGameEvent::ParseEventCalendar(std::vector<Record> records) {
    // Drops the records that lie wholly outside the week. For a week from the 3rd to the 9th, an
    // event from the 1st to the 4th stays and one that ended on the 2nd goes. One that ends on the
    // 3rd at midnight stays in ListData but adds no column below.
    std::erase_if(records, [this](const Record& record) {
        return DayOf(record->EndDate()) < week.First() || DayOf(record->StartDate()) > week.Last();
    });
    std::ranges::stable_sort(records, {}, [](const Record& record) {
        return std::pair(DayOf(record->StartDate()), DayOf(record->EndDate()));
    });
    ListData = std::move(records);

    // A set merges events that overlap and keeps the columns sorted. Events from Monday to
    // Wednesday and from Tuesday to Thursday give 0, 1, 2, 3, which is one block of length 4.
    std::set<int> columns;
    for (const Record& record : ListData) {
        // An event that ends at midnight isn't played on the next day.
        const sys_days last = std::min(DayOf(record->EndDate() - std::chrono::seconds(1)), week.Last());
        sys_days day = std::max(DayOf(record->StartDate()), week.First());
        for (; day <= last; day += std::chrono::days(1)) columns.insert(week.ColumnOf(day));
    }
    // Without a playable day the optional row stays unset, which differs from a row without
    // blocks.
    if (columns.empty()) return;
    DataRowCalendar = {.type = type};
    for (const auto& [column, length] : ExtensionTime::FindContinuousDayDict({columns.begin(), columns.end()})) {
        DataRowCalendar->listData.push_back(Block(week.First() + std::chrono::days(column), length));
    }
}

// The records are ignored and ListData stays empty, since the block covers the seven days in any
// case.
void GameEventLuckySpin::ParseEventCalendar(std::vector<Record>) {
    DataRowCalendar = {.type = type, .listData = {Block(week.First(), CalendarWeek::length)}};
}

// Results

void GameEventPlayGame::CheckResult() {
    *lastRunCheck = OfferResult();
    Start(Logged(*lastRunCheck));
}

Task<> GameEventPlayGame::OfferResult() {
    // Must be read before this check itself is stored in lastRunCheck, or the wait below would be
    // for its own end.
    const Task<> earlierCheck = *lastRunCheck;
    const auto event = std::dynamic_pointer_cast<BaseEventModel>(Data);
    // A null record, or one of another model, fails the cast and has no result to offer.
    if (!event || !event->IsEndAndNotStillClaim()) co_return;
    const auto board = co_await API::APIGame->GetEventLeaderboard(event->EventID);
    const auto own = board ? board->GetMyLeaderboard() : nullptr;
    if (!own || !own->extra_data || !own->extra_data->finished) co_return;
    // Fetch and delay overlap with those of an earlier check, and just the offer waits. If two
    // checks start together and their boards take 2 s and 1 s, the second is ready at 1.5 s but
    // follows the first, which is ready at 2.5 s.
    co_await Delay(resultDelay);
    // Results are offered in the order of their checks, whichever board arrives first.
    co_await Until([&] { return !earlierCheck.IsRunning(); });

    auto titles = std::make_shared<EventLeaderboardRewardPopupPropertyData>();
    titles->TypeEvent = type;
    auto controller = std::make_shared<EventPlayGameResultPopupController>();
    controller->data = event;
    OfferRankReward(event->EventID, type, titles, controller);
}

void GameEventMonsterDefeat::CheckResult() {
    // Not stored in lastRunCheck, so this check neither waits for a race or survival nor holds one
    // up.
    Start(Logged(OfferResult()));
}

Task<> GameEventMonsterDefeat::OfferResult() {
    // A copy of the session's list, so that `ended` stays valid during the delay even if the list
    // is fetched anew. One check offers the first ended event it finds, not several.
    const auto hunts = APIManager::Data().VmMonsterDefeat->VmListMonsterDefeat->Value();
    const auto ended = std::ranges::find_if(hunts, &ModelApiMonsterDefeat::IsEndAndNotStillClaim);
    if (ended == hunts.end()) co_return;
    co_await Delay(resultDelay);

    auto titles = std::make_shared<MonsterDefeatEventGuildLeaderboardRewardPopupProperties>();
    titles->data = *ended;
    OfferRankReward((*ended)->EventID, type, titles,
                    std::make_shared<MonsterDefeatEventGuildLeaderboardRewardPopupController>());
}

} // namespace game
