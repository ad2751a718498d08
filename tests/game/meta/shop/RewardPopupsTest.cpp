#include "engine/ui/Screen.h"
#include "game/backend/models/ShopModels.h"
#include "game/meta/shop/holiday/PanelConfirmGoToShop.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "game/meta/shop/rewards/RewardHeroPanel.h"
#include "game/meta/shop/rewards/TrophyRewardPopup.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "localserver/Belongings.h"
#include "tests/game/meta/LobbyRig.h"
#include "tests/game/ui/ScreenRig.h"

using namespace game;

namespace {

struct RewardPopups : LobbyRig, testing::Test {
    RewardPopups() { EnterLobby(); }
    void TapAnywhere() { play.TapAt({540, 1000}); }
};

TEST(RewardContents, SkipIdsThatAreNoNumbersOrHaveNoAmount) {
    const auto contents = RewardCollectedPopupProperties::Of({.HeroIds = {"101002", ""},
                                                              .ItemIds = {"401002", "x", "402001"},
                                                              .ItemAmount = {5, 7},
                                                              .EquipmentIds = {"231001"}});
    EXPECT_EQ(contents.items, (RewardCollectedPopupProperties::Pairs{{401002, 5}}));
    EXPECT_TRUE(contents.equipments.empty());
    EXPECT_EQ(contents.heroes, std::vector{101002});
}

TEST_F(RewardPopups, CloseOnlyAfterTheLastCellAndThenShowWhatElseCame) {
    std::string closed;
    RewardCollectedPopupProperties first({{402001, 1}, {402001, 2}});
    first.OnClose = [&] { closed += "first "; };
    RewardCollectedPopup::Open(first);
    play.Run(0.4);
    RewardCollectedPopupProperties second({{401002, 10}, {401002, 20}});
    second.SetTroph(5);
    second.OnClose = [&] { closed += "second"; };
    RewardCollectedPopup::Open(second);

    play.Run(0.6);
    TapAnywhere();
    EXPECT_EQ(closed, "");
    play.Run(0.4);
    EXPECT_EQ(play.TextOf("RewardCollectedPopup/rewards"), "1 2");
    TapAnywhere();
    EXPECT_EQ(closed, "first ");
    play.Run(1.4);
    EXPECT_EQ(play.TextOf("RewardCollectedPopup/rewards"), "10 20") << "only members of a guild earn trophies";
    TapAnywhere();
    EXPECT_EQ(closed, "first second");
    play.WaitUntilGone("RewardCollectedPopup");
}

TEST_F(RewardPopups, AreFollowedByOneWindowForEachHeroOfABundle) {
    RewardCollectedPopup::SetRewardPopup({.HeroIds = {"101002", "103001"}});
    for (const char* next : {"Bù Nhìn", "Lưu Ly"}) {
        play.Run(3);
        TapAnywhere();
        play.Run(1);
        EXPECT_EQ(play.TextOf("RewardHero/txtName"), next);
    }
    play.Run(3);
    TapAnywhere();
    play.WaitUntilGone("RewardHero");
}

TEST_F(RewardPopups, ShowTrophiesAgainstTheirLimit) {
    for (auto [limit, text] : {std::pair{100, "25/100"}, {-1, "25"}}) {
        bool isClosed = false;
        auto trophies = std::make_shared<TrophyRewardPopupProperties>();
        trophies->trophy = 25;
        trophies->limit = limit;
        trophies->OnClose = [&] { isClosed = true; };
        SpecialExtensionUI::ShowAfWindow(UINameType::TrophyRewardPopup, trophies);
        play.Run(0.7);
        EXPECT_EQ(play.TextOf("textTrophy"), text);
        TapAnywhere();
        EXPECT_FALSE(isClosed);
        play.Run(0.4);
        TapAnywhere();
        EXPECT_TRUE(isClosed);
        play.WaitUntilGone("TrophyRewardPopup");
    }
}

TEST(PanelConfirmGoToShop, IsClosedBeforeItTellsWhatWasChosen) {
    ScreenRig rig;
    auto& layout = *engine::Assets::Load<PanelConfirmGoToShop>("Parts/PanelConfirmGoToShop");
    auto& panel = engine::Instantiate(layout, &engine::Screen::Create("Canvas").GetObject());
    std::string told;
    panel.OnGoToShopClick = [&] { told += panel.IsActive() ? "too early " : "shop "; };
    panel.OnClose = [&] { told += panel.IsActive() ? "too early " : "closed "; };
    for (const char* button : {"btnGoToShop", "btnClose"}) {
        panel.Open();
        rig.play.Run(0.1);
        rig.play.Tap(button);
    }
    panel.Open();
    for (int press = 0; press < 2; ++press) rig.play.Key("back");
    EXPECT_EQ(told, "shop closed closed ");
}

TEST(NewBlockchainHeroes, AreRevealedOneByOneAndOnlyOnce) {
    LobbyRig game;
    auto& play = game.play;
    localserver::ChangePlayer(play, game.server, [](localserver::World& world, localserver::Account& player) {
        localserver::Give(world, player, {{.id = 111001}, {.id = 101002}, {.id = 113001}});
    });
    game.Wait(APIManager::Data().VmListHero->ReloadHeroList());
    game.EnterLobby();
    play.Shows("btnSkipAll");
    const std::string first = play.TextOf("RewardHeroPanel/txtName");

    play.Tap("\"Next\"");
    play.Run(1);
    EXPECT_NE(play.TextOf("RewardHeroPanel/txtName"), first);
    play.Hides("btnSkipAll");
    play.Tap("\"Done\"");
    play.Run(1);
    EXPECT_EQ(play.FindAll("RewardHeroCollectionPanel/card").size(), 2);
    EXPECT_EQ(std::ranges::count(game.Requests(), "POST v1/hero/update-nft-first-time-reward"), 2);

    play.Key("back");
    play.Run(1);
    play.Hides("RewardHeroCollectionPanel");
    RewardHeroPanel::RevealNewHeroes();
    play.Run(1);
    play.Hides("RewardHeroPanel");
    EXPECT_EQ(game.Mistakes(), "");
}

TEST_F(RewardPopups, ASummaryOfHeroesShowsOneAtEachTapAndOnlyThenGoesBack) {
    const auto hero = APIManager::Data().VmListHero->DictCachedHero().begin()->second;
    int endings = 0;
    auto* summary = PanelM::Open<RewardHeroCollectionPanel>();
    summary->Setup({hero, hero}, false);
    summary->OnRewardDone = [&] { ++endings; };
    for (const char* remaining : {"1", "0"}) {
        play.Key("back");
        play.Run(1);
        EXPECT_EQ(play.FindAll("RewardHeroCollectionPanel/card").size(), 1);
        EXPECT_EQ(summary->txtRemaining->text, remaining);
        TapAnywhere();
    }
    play.Run(1);
    EXPECT_EQ(play.FindAll("RewardHeroCollectionPanel/card").size(), 2);
    play.Key("back");
    EXPECT_EQ(endings, 1);
}

} // namespace
