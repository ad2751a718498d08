#include "game/modes/loot/ForestDealer.h"
#include "engine/core/Scenes.h"
#include "game/backend/models/RunModels.h"
#include "game/content/rows/GameItem.h"
#include "game/core/events/APIEventManager.h"
#include "game/modes/loot/LootSystem.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/SendWaiting.h"
#include "localserver/Belongings.h"
#include "localserver/World.h"
#include "tests/game/modes/RunRig.h"

using namespace engine;
using namespace game;

namespace {

struct Visit {
    const char* name;
    bool spins;
    bool isOffline;
    int seed; // so that the wheel pays gems as well as gold
};

/// A run that comes as far as the first floor with a dealer.
class ForestDealer : public RunRig, public testing::WithParamInterface<Visit> {
public:
    ForestDealer() {
        play.Step("seed " + std::to_string(GetParam().seed));
        play.Step("start campaign");
        WaitFor(GameStates::WaitForStart);
    }

    static const DropData& Plan() { return APIManager::Data().GameViewModel->SelectedDungeonGameData->data; }
    /// What the server says the player owns.
    int Owned(int item) {
        const int player = APIManager::Data().GameViewModel->SelectedDungeonGameData->user_id;
        int amount = 0;
        server.Between(
            [&](localserver::World& world) { amount = localserver::Owned(*world.FindAccount(player), item); });
        return amount;
    }
    void ClearFloor(int floor) {
        if (floor != Player().CurrentDungeonFloor) {
            Controller().GotoFloor(floor);
            WaitFor(GameStates::Initialize);
            WaitFor(GameStates::WaitForStart);
        }
        Controller().ChangeState(GameStates::Start);
        Hero().GodMode = true;
        Controller().LevelCleared(true);
        while (State() != GameStates::LevelCleared) Choose("card1");
    }
};

} // namespace

TEST_P(ForestDealer, PaysThePlannedPrizeOnceToWhoeverSpins) {
    ASSERT_FALSE(Plan().dealer_drop.empty());
    const DealerDrop drop = Plan().dealer_drop.front();
    const int prize = localserver::ContentId(drop.item_id);
    const int before = Owned(prize);
    int expected = GetParam().spins ? drop.amount : 0;
    for (const CoinDrop& coins : Plan().coin_drop) {
        if (coins.item_id == drop.item_id && coins.floor <= drop.floor) expected += coins.amount;
    }

    EXPECT_FALSE(FindFirst<ForesetDealerView>());
    ClearFloor(drop.floor);
    const auto* stand = FindFirst<ForesetDealerView>();
    ASSERT_TRUE(stand);
    const glm::vec3 place = stand->GetTransform().Position();
    play.Run(1);
    play.Hides("btnSpin");
    for (int visit = 0; visit < 2 && GetParam().spins; ++visit) {
        Hero().TeleportTo(place);
        play.Run(1);
        if (visit == 0) {
            Choose("btnSpin");
            play.WaitFor("InGameWindow", 5);
        }
        play.Hides("btnSpin");
        EXPECT_EQ(State(), GameStates::LevelCleared);
        const auto& won = Controller().lootSystem->CollectedGameItemDatas;
        ASSERT_EQ(won.size(), 1);
        EXPECT_EQ(won[0].item->ID, prize);
        EXPECT_EQ(won[0].count, drop.amount);
    }

    if (GetParam().isOffline) {
        play.Step("offline"); // and leaves from the cleared floor
    } else {
        const int collected = Controller().lootSystem->GetTotalCoinClaim();
        APIEventManager::Dispatcher().PostEvent(EventID::GoToNextLevel);
        WaitFor(GameStates::WaitForStart);
        EXPECT_EQ(Controller().lootSystem->GetTotalCoinClaim(), collected) << "it comes along to the next floor";
        EXPECT_FALSE(FindFirst<ForesetDealerView>());
    }
    Controller().ForceExit();
    play.WaitFor("MainMenuWindow", 30);
    if (GetParam().isOffline) {
        EXPECT_EQ(Owned(prize), before);
        play.Step("online");
        for (int entry = 0; entry < 2; ++entry) {
            const Task<bool> sending = SendWaiting(); // as on the way into the lobby
            play.WaitUntil([&] { return !sending.IsRunning(); });
        }
    }
    EXPECT_EQ(Owned(prize) - before, expected);
}

INSTANTIATE_TEST_SUITE_P(, ForestDealer,
                         testing::Values(Visit{"spins", true, false, 1}, Visit{"spinsOffline", true, true, 2},
                                         Visit{"walksPast", false, false, 1}),
                         [](const auto& info) { return std::string(info.param.name); });
