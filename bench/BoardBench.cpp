/*
 * Times how leaderboards in several windows take ten thousand made-up rows. The benchmarks share
 * one course: a rig brings the game to the right window, the setup runs outside the timed loop,
 * and each iteration hands the rows over and runs one frame. The counters report the requests that
 * the boards caused and, except for the campaign, the number of rows in the list. HuntBoard makes
 * the rows for both hunt benchmarks, and BigRunBoard those for races and survivals.
 */
#include "engine/screens/Popup.h"
#include "game/meta/events/EventGameManager.h"
#include "game/meta/events/airdrop/AirdropWindow.h"
#include "game/meta/events/monsters/MonsterDefeatLeaderboardPopup.h"
#include "game/meta/events/monsters/MonsterLeaderboardPopup.h"
#include "game/meta/events/overview/EventPlayGameBoard.h"
#include "game/meta/events/rankings/PersonalLeaderboardWindow.h"
#include "game/meta/events/windows/EventWindows.h"
#include "game/meta/menu/hub/MainMenuWindow.h"
#include "game/session/BaseEventViewModel.h"
#include "game/session/MonsterDefeatViewModel.h"
#include "game/session/PersonalLeaderboardViewModel.h"
#include "tests/game/meta/LobbyRig.h"

#include <benchmark/benchmark.h>

using namespace engine;
using namespace game;

// Boards of 10,000 rows, from the moment that they have come: the action and the frame that lays it out, without
// painting.

namespace {

constexpr int boardLength = 10'000;

// A lobby with a running hunt and a board for it. The hunt is the first in the list, and at(0)
// throws if the server offers none.
struct HuntBoard : LobbyRig {
    HuntBoard() {
        EnterLobby();
        event = APIManager::Data().VmMonsterDefeat->VmListMonsterDefeat->Value().at(0);
        for (int rank = 1; rank <= boardLength; rank++) {
            auto row = std::make_shared<DataEventLeaderboard>();
            row->rank = rank;
            // The player is last. The other rows go round 200 ids, so a player id comes back every
            // 200 rows: ranks 1 and 201 both have 102.
            row->user_id = rank == boardLength ? Info()->id : 101 + rank % 200; // the local server's rivals
            row->user.extra_data = {.avatar_code = "101001", .nickname = fmt::format("Hunter {}", rank)};
            // The score falls from 9,999 to 0, in keeping with the ranks.
            row->extra_data.emplace().monster_defeated =
                std::make_shared<MonsterDefeatExtraData>(MonsterDefeatExtraData{event->MonsterID, boardLength - rank});
            board.leaderboard.push_back(std::move(row));
        }
    }

    Hunt event;
    ModelApiEventLeaderboard board;
};

void BigBoardOfARunningHunt(benchmark::State& state) {
    HuntBoard game;
    Popup* popup = Popup::Get("MonsterDefeatLeaderboardPopup");
    popup->Show();
    auto& screen = *popup->GetComponent<MonsterDefeatLeaderboardPopup>();
    screen.LoadData(game.event);
    // A second for the popup to open and send its own requests, which are thus not counted below.
    game.play.Run(1);
    const std::size_t before = game.Requests().size();
    for (auto _ : state) {
        screen.ShowBoard(game.board);
        game.play.Frame();
    }
    // Shows that the list really holds the whole board.
    state.counters["rows"] = screen.scroller->scroller->Count();
    state.counters["requests"] = static_cast<double>(game.Requests().size() - before);
}
BENCHMARK(BigBoardOfARunningHunt)->Unit(benchmark::kMillisecond)->Iterations(30);

/// Each of these rows asks for its player's guild.
void BigBoardOfTheHuntWindow(benchmark::State& state) {
    HuntBoard game;
    auto record = std::make_shared<MonsterLeaderboardPopupProperties>();
    record->data = game.event;
    SpecialExtensionUI::ShowAfPopup(UINameType::MonsterLeaderboardPopup, record);
    game.play.Run(1);
    MonsterLeaderboardPart& part = *FindFirst<MonsterLeaderboardPopup>()->leaderboardPart;
    // Turning the board into row models belongs to the measured work, as it is done again for each
    // opening.
    auto open = [&] {
        part.ListData = RankingModelsOf(game.board, *game.event);
        part.ReloadScroll();
        game.play.Frame();
    };
    const std::size_t before = game.Requests().size();
    // One opening outside the timed loop, with a second for its rows to send their requests. The
    // counters are taken here, so they describe the first opening and not the thirty that follow.
    open();
    game.play.Run(1);
    state.counters["requests"] = static_cast<double>(game.Requests().size() - before);
    state.counters["rows in sight"] = static_cast<double>(part.scroller->CellsInSight().size());
    state.counters["rows"] = part.scroller->Count();
    for (auto _ : state) open();
}
BENCHMARK(BigBoardOfTheHuntWindow)->Unit(benchmark::kMillisecond)->Iterations(30);

void BigBoardOfTheCampaign(benchmark::State& state) {
    LobbyRig game;
    game.EnterLobby();
    SpecialExtensionUI::ShowAfWindow(UINameType::PersonalLeaderboardWindow);
    game.play.Run(1);
    CampaignLeaderboardData& board = *APIManager::Data().PersonalLeaderboardViewModel->CampaignLeaderboard;
    // Writes into the view model's own list, since Open below is given no rows. The list is filled
    // up with copies of its first record, so the server must have sent at least one.
    board.listRanks.resize(boardLength, CampaignLeaderboardRecordData(board.listRanks.at(0)));
    // The copies share one rank, so they are numbered from 1 to 10,000. The player then gets the
    // last.
    for (int rank = 0; auto& row : board.listRanks) row.rank = ++rank;
    board.userRank = board.listRanks.back();
    BaseLeaderboardView& view = *FindFirst<PersonalLeaderboardWindow>()->leaderboardCampaign;
    const std::size_t before = game.Requests().size();
    for (auto _ : state) {
        view.Open();
        game.play.Frame();
    }
    state.counters["requests"] = static_cast<double>(game.Requests().size() - before);
}
BENCHMARK(BigBoardOfTheCampaign)->Unit(benchmark::kMillisecond)->Iterations(30);

// Races and survivals

std::string EventIdOf(TypeEventGameName type) {
    // Any type but SURVIVAL is taken for the race.
    const BaseEventViewModel& events = *APIManager::Data().EventViewModel;
    return (type == TypeEventGameName::SURVIVAL ? events.GetSurvival() : events.GetRacing())->EventID;
}

/// Every row has the reward of the first place, which has the most parts.
ModelApiEventLeaderboard BigRunBoard(TypeEventGameName type, int ownId) {
    // Needs the event in the manager with at least one reward, or at(0) below throws.
    const std::vector<DataEventLeaderboardReward> rewards = EventGameManager::Instance().GetPlayEvent(type)->rewards;
    ModelApiEventLeaderboard board;
    for (int rank = 1; rank <= boardLength; rank++) {
        auto row = std::make_shared<DataEventLeaderboard>();
        row->rank = rank;
        // Unlike in the hunt's board, the ids follow the ranks, and the player comes last.
        row->user_id = rank == boardLength ? ownId : rank;
        row->time = 100 + rank;
        row->user.extra_data = {.avatar_code = "101001", .nickname = fmt::format("Runner {}", rank)};
        row->extra_data = {.hero_id = "101001", .finished = true};
        board.leaderboard.push_back(std::move(row));
        board.rewards.push_back(rewards.at(0));
        // The copied reward gets the row's own rank, so that there is one for each rank.
        board.rewards.back().Rank = rank;
    }
    return board;
}

void BigBoardOfARun(benchmark::State& state, TypeEventGameName type) {
    GameRig game;
    game.play.Step("member");
    // Raises the player's weekly count for this event on the server. FetchAll must come after it,
    // so that the game learns of the change.
    localserver::ChangePlayer(game.play, game.server, [id = EventIdOf(type)](auto&, localserver::Account& player) {
        localserver::Counter(player, "event:" + id, localserver::Per::Week)++;
    });
    game.Wait(EventGameManager::FetchAll());
    // Built after the fetch, because the rewards come from the event manager.
    const ModelApiEventLeaderboard board = BigRunBoard(type, game.Info()->id);
    game.play.Tap("btnEvents");
    game.play.Run(1);
    game.play.Tap(type == TypeEventGameName::SURVIVAL ? "tabSurvival" : "tabRace");
    game.play.Run(1);
    EventPlayGameResultPart& part = *FindFirst<EventPlayGameResultPart>();
    const std::size_t before = game.Requests().size();
    for (auto _ : state) {
        part.SetData(type, board);
        game.play.Frame();
    }
    state.counters["rows"] = part.scroller->scroller->Count();
    state.counters["requests"] = static_cast<double>(game.Requests().size() - before);
}
BENCHMARK_CAPTURE(BigBoardOfARun, race, TypeEventGameName::ZUMBO_RACING)->Unit(benchmark::kMillisecond)->Iterations(30);
BENCHMARK_CAPTURE(BigBoardOfARun, survival, TypeEventGameName::SURVIVAL)->Unit(benchmark::kMillisecond)->Iterations(30);

/// The board in an event's own window.
void BigBoardOfTheRunWindow(benchmark::State& state, UINameType window, TypeEventGameName type) {
    GameRig game;
    game.play.Step("member");
    // Built once, before the window opens; the loop hands over the same rows again and again.
    const ModelApiEventLeaderboard board = BigRunBoard(type, game.Info()->id);
    **(type == TypeEventGameName::SURVIVAL ? MainMenuWindow::survivalShowed : MainMenuWindow::racingShowed) = true;
    SpecialExtensionUI::ShowAfWindow(window);
    game.play.Run(1);
    EventLeaderboardPart& part = *FindFirst<EventLeaderboardPart>();
    const std::size_t before = game.Requests().size();
    for (auto _ : state) {
        // Setting the rows and opening the part are timed together, along with the frame.
        part.SetData(board.leaderboard);
        part.Open();
        game.play.Frame();
    }
    state.counters["rows"] = part.scroller->Count();
    state.counters["requests"] = static_cast<double>(game.Requests().size() - before);
}
BENCHMARK_CAPTURE(BigBoardOfTheRunWindow, race, UINameType::RacingEventPopup, TypeEventGameName::ZUMBO_RACING)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(30);
BENCHMARK_CAPTURE(BigBoardOfTheRunWindow, survival, UINameType::SurvivalEventWindow, TypeEventGameName::SURVIVAL)
    ->Unit(benchmark::kMillisecond)
    ->Iterations(30);

void BigBoardOfTheAirdrop(benchmark::State& state) {
    GameRig game;
    // Walks through the airdrop window to its ranking, with pauses for each screen to come up. The
    // list is looked up and used right after these steps.
    for (const char* step : {"member", "tap btnAirdrop", "run 1", "tap btnJoin", "run 2", "tap tabRanking", "run 1"}) {
        game.play.Step(step);
    }
    std::vector<ModelApiAirdropRankingData> rows;
    // Only the rank and the id are set; the other fields keep their defaults.
    for (int rank = 1; rank <= boardLength; rank++) rows.push_back({.rank = rank, .user_id = rank});
    AirdropScrollerRanking& list = *FindFirst<AirdropScrollerRanking>();
    const std::size_t before = game.Requests().size();
    for (auto _ : state) {
        list.SetData(rows);
        game.play.Frame();
    }
    state.counters["rows"] = list.scroller->Count();
    state.counters["requests"] = static_cast<double>(game.Requests().size() - before);
}
BENCHMARK(BigBoardOfTheAirdrop)->Unit(benchmark::kMillisecond)->Iterations(30);

} // namespace
