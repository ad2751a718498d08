#include "game/modes/loot/ForestDealer.h"
#include "engine/core/Scenes.h"
#include "game/backend/models/RunModels.h"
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
};

/// A run that comes as far as the first floor with a dealer.
class ForestDealer : public RunRig, public testing::WithParamInterface<Visit> {
public:
    ForestDealer() {
        play.Step("start campaign");
        WaitFor(GameStates::WaitForStart);
    }

    static const DropData& Plan() { return APIManager::Data().GameViewModel->SelectedDungeonGameData->data; }
    /// What the server says the player owns.
    int Gold() {
        const int player = APIManager::Data().GameViewModel->SelectedDungeonGameData->user_id;
        int gold = 0;
        server.Between([&](localserver::World& world) {
            gold = localserver::Owned(*world.FindAccount(player), localserver::goldItem);
        });
        return gold;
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
    const int before = Gold();
    int expected = GetParam().spins ? drop.amount : 0;
    for (const CoinDrop& coins : Plan().coin_drop) expected += coins.floor <= drop.floor ? coins.amount : 0;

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
        EXPECT_EQ(Controller().lootSystem->GetTotalCoinClaim(), drop.amount);
    }

    if (GetParam().isOffline) {
        play.Step("offline"); // and leaves from the cleared floor
    } else {
        APIEventManager::Dispatcher().PostEvent(EventID::GoToNextLevel);
        WaitFor(GameStates::WaitForStart);
        EXPECT_FALSE(FindFirst<ForesetDealerView>());
    }
    Controller().ForceExit();
    play.WaitFor("MainMenuWindow", 30);
    if (GetParam().isOffline) {
        EXPECT_EQ(Gold(), before);
        play.Step("online");
        for (int entry = 0; entry < 2; ++entry) {
            const Task<bool> sending = SendWaiting(); // as on the way into the lobby
            play.WaitUntil([&] { return !sending.IsRunning(); });
        }
    }
    EXPECT_EQ(Gold() - before, expected);
}

INSTANTIATE_TEST_SUITE_P(, ForestDealer,
                         testing::Values(Visit{"spins", true, false}, Visit{"spinsOffline", true, true},
                                         Visit{"walksPast", false, false}),
                         [](const auto& info) { return std::string(info.param.name); });
