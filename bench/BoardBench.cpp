#include "engine/screens/Popup.h"
#include "game/meta/events/monsters/MonsterDefeatLeaderboardPopup.h"
#include "game/meta/events/monsters/MonsterLeaderboardPopup.h"
#include "game/meta/events/rankings/PersonalLeaderboardWindow.h"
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

struct HuntBoard : LobbyRig {
    HuntBoard() {
        EnterLobby();
        event = APIManager::Data().VmMonsterDefeat->VmListMonsterDefeat->Value().at(0);
        for (int rank = 1; rank <= boardLength; rank++) {
            auto row = std::make_shared<DataEventLeaderboard>();
            row->rank = rank;
            row->user_id = rank == boardLength ? Info()->id : 101 + rank % 200; // the local server's rivals
            row->user.extra_data = {.avatar_code = "101001", .nickname = fmt::format("Hunter {}", rank)};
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
    game.play.Run(1);
    const std::size_t before = game.Requests().size();
    for (auto _ : state) {
        screen.ShowBoard(game.board);
        game.play.Frame();
    }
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
    auto open = [&] {
        part.ListData = RankingModelsOf(game.board, *game.event);
        part.ReloadScroll();
        game.play.Frame();
    };
    const std::size_t before = game.Requests().size();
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
    board.listRanks.resize(boardLength, CampaignLeaderboardRecordData(board.listRanks.at(0)));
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

} // namespace
