#include "engine/core/VirtualClock.h"
#include "engine/services/local/LocalServices.h"
#include "game/backend/core/APIManager.h"
#include "game/core/time/ExtensionTime.h"
#include "game/meta/menu/quests/Prize.h"
#include "game/meta/shop/ads/AdBuffPopup.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/meta/shop/rewards/SpinOnlineGiftWindow.h"
#include "game/session/APIData.h"
#include "game/session/DailyAddBuffViewModel.h"
#include "game/session/OnlineGiftViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "tests/game/meta/LobbyRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

struct LuckyWheel : LobbyRig, testing::Test, Watched {
    LuckyWheel() {
        play.frameLength = 0.1;
        EnterLobby();
    }
    OnlineGiftWheel& Open() {
        play.Step("open LuckySpinsWindow");
        play.Run(1);
        return *FindFirst<OnlineGiftWheel>();
    }
    /// The server's state, as the test wants it seen.
    void Show(const std::function<void(OnlineGiftData&)>& change) {
        auto state = std::make_shared<OnlineGiftData>(*APIManager::Data().OnlineGiftViewModel->onlineGiftData);
        change(*state);
        FindFirst<OnlineGiftWheel>()->ApplySpinStatus(state);
    }
    void TakeRewards() {
        play.WaitFor("Tap to continue");
        play.Tap("RewardCollectedPopup/btnClose");
        play.Run(1);
    }
    bool Says(std::string_view thing, std::string_view words) {
        return play.TextOf(thing).find(words) != std::string::npos;
    }
    long Asked(const std::string& request) { return std::ranges::count(Requests(), request); }
    long Fetches() { return Asked("GET v1/online-gift/today"); }
};

TEST_F(LuckyWheel, StopsOnWhatWasGrantedAndOnlyAWholeAdSkipsTheWait) {
    OnlineGiftWheel& wheel = Open();
    int stop = -1;
    wheel.pickerWheel->onSpinEnd.Add(this, [&](const WheelPiece&) { stop = wheel.pickerWheel->PointedIndex(); });
    play.Tap("btnSpin");
    wheel.spinButton->onClick.Post();
    play.Key("back");
    play.Hides("LuckySpinsWindow/btnClose");
    play.WaitFor("RewardCollectedPopup");
    const auto& shown = FindFirst<RewardCollectedPopup>()->Properties();
    const OnlineGiftItemData slice = APIManager::Data().OnlineGiftViewModel->onlineGiftData->data.at(stop);
    EXPECT_EQ(std::to_string((shown.items.empty() ? shown.equipments : shown.items).at(0).first),
              (slice.item_ids.empty() ? slice.equipment_ids : slice.item_ids).at(0));
    EXPECT_EQ(Asked("POST v1/online-gift/roll"), 1);
    TakeRewards();
    EXPECT_TRUE(Says("txtRemainSpins", "4/5"));

    play.Tap("btnSkipWait");
    play.Tap("btnCloseAd");
    play.Run(3);
    play.Hides("btnSpin");
    play.Tap("btnSkipWait");
    play.WaitFor("btnSpin");
    EXPECT_EQ(Asked("POST v1/online-gift/force-enable-roll"), 1);

    const auto& marketing = localServices->attribution.sent;
    EXPECT_EQ(std::ranges::count(marketing, "home_viewed", &Attribution::Report::category), 1);
}

TEST_F(LuckyWheel, AnAdSkipsTheWaitWheneverTheServerHearsOfIt) {
    Open();
    for (const localserver::Trouble& trouble : {localserver::Trouble{.status = 500}, {.isUnreachable = true}}) {
        play.Tap("btnSpin");
        TakeRewards();
        server.Disturb("v1/online-gift/force-enable-roll", trouble);
        for (const char* promise : {"the ad", "another tap"}) {
            SCOPED_TRACE(promise);
            play.Tap("btnSkipWait");
            play.WaitFor("ConfirmPopup/btnConfirm");
            EXPECT_TRUE(Says("ConfirmPopup", "What you have earned will arrive"));
            play.Run(1);
            play.Tap("ConfirmPopup/btnConfirm");
            play.Run(1);
        }
        server.Recover();
        play.WaitFor("btnSpin", 60);
    }
    EXPECT_EQ(localServices->ads.shown.size(), 2u);
}

TEST_F(LuckyWheel, ShowsWhatWasGrantedWhateverGoesWrongAfterwards) {
    OnlineGiftWheel& wheel = Open();
    server.Disturb("v1/online-gift/roll", {.status = 500});
    play.Tap("btnSpin");
    play.WaitFor("Notice");
    EXPECT_FALSE(wheel.IsBusy());
    play.Run(1);
    play.Key("back");
    play.Run(1);

    server.Recover();
    server.Disturb("v1/my/info", {.status = 500});
    server.Disturb("v1/online-gift/today", {.status = 500});
    Show([](OnlineGiftData& state) { state.data.clear(); }); // no slice to stop on
    play.Tap("btnSpin");
    TakeRewards();
    play.Hides("Notice");

    server.Recover();
    server.Disturb("v1/online-gift/today", {.delay = 3});
    play.Pass(1);
    const long before = Fetches();
    play.Tap("btnSpin");
    play.WaitUntil([&] { return Fetches() > before; });
    Start(APIManager::Data().OnlineGiftViewModel->GetOnlineGiftData()); // supersedes the wheel's own fetch
    TakeRewards();
    play.WaitFor("btnSkipWait");
}

TEST_F(LuckyWheel, SaysSoWithoutPrizesAndAsksForThemAgain) {
    server.Disturb("v1/online-gift/today", {.hasEmptyLists = true});
    Open();
    play.Shows("The prizes could not be loaded");
    server.Recover();
    play.Tap("btnRetry");
    play.WaitFor("slices");
    play.Hides("The prizes could not be loaded");
}

TEST_F(LuckyWheel, CountsDownAndRefetchesWithoutFlooding) {
    Open();
    Show([](OnlineGiftData& state) { state.claimed_count = state.max_roll_per_day; });
    EXPECT_TRUE(Says("txtStatus", "come back tomorrow") && Says("txtStatus", "13:59:"));
    EXPECT_EQ(play.TextOf("btnSpin"), "Out of spins");
    play.Hides("btnSkipWait");
    for (auto [wait, text] : {std::pair{3725, "01:02:05"}, {90061, "1d 1h"}, {1, "00:00:01"}}) {
        Show([wait = wait](OnlineGiftData& state) { state.can_roll = false, state.next_roll = wait; });
        EXPECT_TRUE(Says("txtStatus", text)) << text;
    }

    server.Disturb("v1/online-gift/today", {.isUnreachable = true});
    const long before = Fetches();
    play.Run(3);
    play.Key("back"); // the one popup
    play.Run(20);
    EXPECT_EQ(Fetches() - before, 3) << "at once, after 5 s and after 10 more";
    play.Hides("Notice");
    server.Recover();
    play.WaitFor("btnSpin", 25);
}

TEST_F(LuckyWheel, MakesSlicesAndPrizesOfWhatTheServerNames) {
    const auto pieces = OnlineGiftWheel::ConvertItems({
        {.item_ids = {"402001"}, .item_values = {9}, .hero_id = "101001"},
        {.item_ids = {""}, .equipment_ids = {"251001"}, .equipment_values = {2}, .equipment_rarities = {3}},
        {.item_ids = {"499999"}},
    });
    EXPECT_TRUE(pieces[0].amount == 1 && !pieces[0].icon.empty() && pieces[0].RarityIcon.empty());
    EXPECT_TRUE(pieces[1].amount == 2 && !pieces[1].label.empty() && !pieces[1].RarityIcon.empty());
    EXPECT_TRUE(pieces[2].amount == 0 && pieces[2].icon.empty() && pieces[2].label.empty());

    const Prizes prizes = PrizesIn({{.id = "402001", .amount = 100}, {.id = "210003"}, {.id = "100002"}});
    EXPECT_TRUE(prizes[0].kind == TypeResource::NormalItem && prizes[0].amount == 100);
    EXPECT_TRUE(prizes[1].kind == TypeResource::Equipment && prizes[1].rarity == 1);
    EXPECT_EQ(prizes[2].kind, TypeResource::Hero);
}

using AdBuffRows = LuckyWheel;

TEST_F(AdBuffRows, ARowOffersItsAdUnlessTheBuffRunsOrTheTurnsAreUsedUp) {
    play.Step("open AdBuffPopup");
    play.Run(1);
    AdBuffPopup& popup = *FindFirst<AdBuffPopup>();
    auto& buffs = popup.Properties().dailyAddBuffs;
    ASSERT_EQ(buffs.size(), 4u);
    buffs[0].CurrentClaim = buffs[0].Limit;
    buffs[1].AffectAt = ExtensionTime::GetUtcNowTimestamp() - buffs[1].EffectTime + 125;
    buffs[2].AdItemName = "revive";
    popup.OnPropertiesSet();

    EXPECT_TRUE(Says("lstBuffs[0]", "Out of turn") && Says("lstBuffs[0]", "0/5"));
    EXPECT_EQ(play.TextOf("lstBuffs[1]/running"), "2m 5s");
    play.Hides("lstBuffs[0]/btnWatch");
    play.Hides("lstBuffs[1]/btnWatch");
    play.Pass(0.04);
    play.Run(1);
    play.Shows("lstBuffs[1]/btnWatch");
    play.Tap("lstBuffs[2]/btnWatch");
    play.Shows("A stand-in for an ad");
}

TEST(AdBuffs, InForceHaveAChipInTheLobby) {
    LobbyRig game;
    auto& clock = static_cast<VirtualClock&>(game.app.GetClock());
    clock.Set(DateTime(std::chrono::seconds(APIManager::Data().DailyAdBuffViewModel->FetchDailyAdBuff()[3].AffectAt)));
    game.EnterLobby();
    game.play.Shows("chip");
}

} // namespace
