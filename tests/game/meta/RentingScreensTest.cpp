#include "engine/ui/UiInput.h"
#include "game/backend/models/HeroModels.h"
#include "game/core/time/ServiceTime.h"
#include "game/meta/heroes/renting/RentingPopupFilter.h"
#include "game/meta/heroes/renting/RentingPopupLease.h"
#include "game/meta/heroes/renting/RentingWindow.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "localserver/Leases.h"
#include "tests/game/backend/BackendRig.h"
#include "tests/game/flow/GameRig.h"

#include <gtest/gtest.h>

using namespace engine;
using namespace game;

namespace {

/// A player with two tokens, in front of the market.
struct RentingScreens : testing::Test, GameRig {
    RentingScreens() {
        play.Step("member");
        play.Tap("btnRenting");
        play.Run(1);
    }
    void Taps(std::initializer_list<const char*> things) {
        for (const char* thing : things) {
            play.Tap(thing);
            play.Run(0.8);
        }
    }
    static const RentingRows& Rows(int tab) { return FindFirst<RentingWindow>()->scrollers.at(tab)->GetData(); }
    static RentingCards& FreeHeroes() { return ApiRenting::Instance().Data().Lease->lease_nfts; }
};

} // namespace

TEST(ApiRenting, AsksInTheServersWords) {
    BackendRig rig(R"({"data": {}})");
    ApiRenting api;
    ModelRentingFilter filter{{111001, 115001}, {0, 4}, {0, 100}, {1, 60}, {1, 5}};
    rig.Wait(api.GetMarket(filter, 1, 50));
    EXPECT_EQ(rig.Last(), "GET /v1/renting?hero_ingame_ids=111001%2C115001&rarities=0%2C4&page=1&limit=50&min_profit=0"
                          "&max_profit=100&min_hero_level=1&max_hero_level=60&min_period_time=1&max_period_time=3650");
    rig.Wait(api.GetLease({.PeriodTime = {2, 6}}));
    EXPECT_EQ(rig.Last(), "GET /v1/renting/lessor?min_profit=0&max_profit=0&min_hero_level=0&max_hero_level=0"
                          "&min_period_time=7&max_period_time=0");
    rig.Wait(api.CancelOffer(7));
    EXPECT_EQ(rig.Last(), "POST /v1/renting/cancel-offer/7");
    rig.Answer("/v1/renting/make-offer-nft", R"({"data": [{"id": 3, "lessor_id": 9, "lessor": null}]})");
    EXPECT_EQ(rig.Wait(api.LeaseIndividual(5, 60, 7, "ab")).at(0).LessorName(), "User 9");
    EXPECT_EQ(rig.Last(), R"(POST /v1/renting/make-offer-nft )"
                          R"({"hero_id":5,"profit_hero_owner":60,"period_time":7,"offer_ids":["ab"]})");
}

TEST(RentingCard, ShowsThePointsAndTheShareOfThePlayersSide) {
    const ModelApiRentingCard card{
        .lessor_earn = 120, .renter_earn = 35, .profit_hero_owner = 70, .profit_hero_renter = 30, .extra_data = {500}};
    const ModelRentingCard leased{RentingCardType::Leased, card}, rented{RentingCardType::Rented, card};
    EXPECT_EQ(leased.GetEarnedPoint().text, "<color=#FFF72D>120</color><color=#81FF6C>/500</color>");
    EXPECT_EQ(leased.GetProfit(), 70);
    EXPECT_EQ(rented.GetEarnedPoint().text, "35");
    EXPECT_EQ(rented.GetProfit(), 30);
    const auto [text, isReached] = ModelRentingCard{RentingCardType::Lease}.GetEarnedPoint();
    EXPECT_EQ(text, "0/0");
    EXPECT_TRUE(isReached);
}

TEST_F(RentingScreens, OwnListingsComeFirstAndCanBeCancelledWithoutTheLeaseTab) {
    Taps({"tabLease", "card1/btnLease", "btnSend", "Confirm", "tabMarket"});
    ApiRenting::Instance().Data().Lease.reset();
    ASSERT_EQ(Rows(0).size(), 6u);
    EXPECT_EQ(Rows(0).front().Cards.at(0).Type, RentingCardType::LeaseOnMarket);
    EXPECT_EQ(Rows(0).back().Cards.size(), 1u);
    warnings.clear();
    Taps({"btnUnlist", "Confirm"});
    EXPECT_EQ(Rows(0).size(), 5u);
    play.Hides("btnUnlist");
    EXPECT_EQ(Mistakes(), "");
}

TEST_F(RentingScreens, AHeroStaysOfferedUntilItsLastOfferIsCancelled) {
    Taps({"tabLease", "card1/btnLease", "toPlayer", "btnSend"});
    play.Shows("Please enter the player's account id.");
    Taps({"Ok"});
    play.Type("ipfRenter", " rival101 ");
    Taps({"btnSend", "Confirm"});
    play.Step("drag listLease 0 -900");
    play.Run(1);
    Taps({"Offer", "toMarket"}); // which is locked
    play.Type("ipfRenter", "rival102");
    Taps({"btnSend", "Confirm"});
    play.Step("drag listLease 0 900");
    play.Run(1);
    for (RentingCardState state : {RentingCardState::Offer, RentingCardState::Available}) {
        Taps({"card1/btnWithdraw", "Confirm"});
        EXPECT_EQ(FreeHeroes().at(0).state, state);
    }
}

TEST_F(RentingScreens, ARentedHeroCanBeChosenAndTheOwnOneFollowsWhenItIsReturned) {
    const auto chosen = [] { return *APIManager::Data().VmListHero->SelectedHero()->HeroData; };
    const int own = chosen().id;
    Taps({"Cell 0/card1/btnRent", "Confirm", "tabRenting", "btnUse"});
    play.Key("back");
    play.Run(1);
    EXPECT_EQ(chosen().state, TypeHeroStatus::rented);
    Taps({"btnRenting", "tabRenting", "btnReturn", "Confirm", "btnBack"});
    EXPECT_EQ(chosen().id, own);
    play.Hides("txtMessage");
}

TEST_F(RentingScreens, ARentedHeroWhoseTimeIsOverStartsNoRun) {
    Taps({"Cell 0/card1/btnRent", "Confirm", "tabRenting", "btnUse"});
    play.Key("back");
    play.Run(1);
    const auto chosen = [] { return APIManager::Data().VmListHero->SelectedHero()->HeroData->state; };
    ASSERT_EQ(chosen(), TypeHeroStatus::rented);
    server.Between([id = Info()->id](localserver::World& world) {
        for (const localserver::Lease& rent : RentsOf(world, id))
            world.Edit(rent).start -= rent.days * localserver::day;
    });
    Taps({"btnBattle", "btnPlay"});
    play.WaitFor("The time of your rented hero is over. Please choose who fights now.");
    EXPECT_EQ(chosen(), TypeHeroStatus::owner);
    EXPECT_EQ(Info()->energy, 100);
}

TEST_F(RentingScreens, TheBackKeyDoesntReturnToTheMarketFromTheLobby) {
    Taps({"Renting/btnBack"});
    play.Key("back");
    play.Run(1);
    play.Shows("btnBattle");
}

TEST_F(RentingScreens, ThePeriodsCloseAtAnyChoice) {
    Taps({"tabLease", "card1/btnLease"});
    for (auto [period, text] : {std::pair{"period5", "Unlimited"}, {"period2", "7 days"}, {"period2", "7 days"}}) {
        Taps({"tglTime", period});
        play.Hides("periods");
        EXPECT_EQ(FindFirst<RentingPopupLease>()->textDay->text, text);
    }
}

TEST_F(RentingScreens, TheShareStaysAWholePercentage) {
    Taps({"tabLease", "card1/btnLease"});
    const RentingPopupLease& popup = *FindFirst<RentingPopupLease>();
    const char* const cases[][3]{
        {"150", "100%", "0%"}, {"-5", "0%", "100%"}, {"25%", "25%", "75%"}, {"2x5%", "25%", "75%"}, {"", "60%", "40%"}};
    for (const auto& [typed, owner, renter] : cases) {
        popup.inputOwnerPercent->SetText(typed);
        EXPECT_EQ(popup.inputOwnerPercent->GetText(), owner);
        EXPECT_EQ(popup.textRenterPercent->text, renter);
    }
    play.Tap("ipfShare");
    for (int i = 0; i < 3; i++) play.Key("backspace");
    for (const char* digit : {"4", "5"}) uiInput->Feed(TextEvent{digit});
    play.Frame();
    EXPECT_EQ(popup.inputOwnerPercent->GetText(), "45%");
}

TEST_F(RentingScreens, TheFilterNarrowsTheListUntilTheWindowIsLeft) {
    Taps({"btnFilter", "HeroFox"});
    EXPECT_EQ(play.TextOf("HeroFox"), "Cửu Vĩ");
    const auto isAllTicked = [] { return FindFirst<RentingPopupFilter>()->filterHero->checkboxes[0]->Toggle().IsOn(); };
    EXPECT_FALSE(isAllTicked());
    Taps({"HeroFox"});
    EXPECT_TRUE(isAllTicked());
    Taps({"HeroAll", "HeroLy", "btnApply"});
    ASSERT_EQ(Rows(0).size(), 1u);
    for (const ModelRentingCard& card : Rows(0)[0].Cards) EXPECT_EQ(card.Card.hero.ingame_id, 113001);
    Taps({"tabRenting", "btnBack", "btnRenting"});
    play.Shows("listMarket");
    EXPECT_EQ(Rows(0).size(), 5u);
}

TEST_F(RentingScreens, AFailedLoadCanBeTriedAgainAndAnOlderLoadNeverWins) {
    for (const char* retry : {"listLease/btnRetry", "tabLease"}) {
        server.Disturb("v1/renting", {.status = 500});
        Taps({"tabLease"});
        play.Shows("Error");
        Taps({"Ok"});
        play.Hides("waiting");
        server.Recover();
        Taps({retry});
        play.Shows("Available heroes");
        play.Hides("notice");
    }

    server.Disturb("v1/renting", {.delay = 10});
    Taps({"tabMarket"});
    server.Recover();
    Taps({"btnFilter", "HeroAll", "HeroLy", "btnApply"});
    play.Run(10);
    EXPECT_EQ(Rows(0).size(), 1u);
    EXPECT_EQ(ApiRenting::Instance().Data().Market->market_list.size(), 3u);
}

TEST_F(RentingScreens, AReusedCardKeepsNothingOfTheLastAndCountsDownFromFarAhead) {
    RentingCardGeneric& card = *FindFirst<RentingCardGeneric>();
    const auto& overlay = dynamic_cast<const RentingCardRented&>(*card.rentingCards.at(1));
    const std::int64_t now = ServiceTime::CurrentUnixTime();
    ModelApiRentingCard odd{.period_time = 2,
                            .lease_start_time = now - 86400 + 7385,
                            .lessor_guild = ModelApiGuildInfo{.name = "<b>Lantern keepers"},
                            .lessor = {.nickname = "<size=99>x"}};
    card.SetData({RentingCardType::Rented, odd});
    EXPECT_EQ(overlay.progress->textTime->text, "1d 2h");
    EXPECT_EQ(overlay.textName->Label(), "<size=99>x");
    EXPECT_EQ(card.rentingInfo->textGuildName->Label(), "<b>Lantern…");
    EXPECT_FALSE(card.rentingInfo->cardHero->imageAvatar->IsActive());

    odd.period_time = 36500;
    card.SetData({RentingCardType::Rented, odd});
    EXPECT_EQ(overlay.progress->textTime->text, "Unlimited");
    card.SetData({RentingCardType::Rent, odd});
    EXPECT_EQ(card.rentingInfo->textPassiveName->text, "");
}
