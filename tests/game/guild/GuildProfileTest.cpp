#include "engine/ui/Button.h"
#include "game/core/UINameType.h"
#include "game/guild/history/GuildHeroGrid.h"
#include "game/ui/SpecialExtensionUI.h"
#include "localserver/ServerSteps.h"
#include "tests/game/flow/GameRig.h"
#include "tests/localserver/GuildBooks.h"

using namespace game;
using localserver::Guild;
using localserver::Wallet;
using localserver::World;

namespace {

/// A member of "The lantern keepers" who holds two of its fractions and looks at the profile.
struct GuildProfile : testing::Test, GameRig {
    GuildProfile() {
        play.frameLength = 0.1;
        play.Step("member");
        me = Info()->id;
        ChangeGuild([this](World& world, const Guild& guild) { AddMember(world, guild, me); });
        ChangeGuild([this](World& world, const Guild& guild) { FractionPurchase(world, guild, me, 2)(); });
        OpenProfile();
    }
    void ChangeGuild(const std::function<void(World&, const Guild&)>& change) {
        server.Between([&](World& world) { change(world, *localserver::FindGuild(world, "g1")); });
    }
    void SetWallet(Wallet::Temper temper) {
        server.Between([&](World& world) { world.EditOrAdd(Wallet{.user_id = me}).temper = temper; });
    }
    localserver::GuildMember Member() {
        localserver::GuildMember member;
        ChangeGuild([&](World&, const Guild& guild) {
            if (guild.Member(me)) member = *guild.Member(me);
        });
        return member;
    }

    void OpenProfile() {
        SpecialExtensionUI::ShowAfWindow(UINameType::GuildWindow);
        play.WaitFor("Profile");
        play.Tap("Profile");
        play.WaitFor("lstShares/share");
        play.Run(0.5);
    }
    void Press(std::string_view what) {
        play.Tap(what);
        play.Run(0.5);
    }
    /// Opens the window of the only holding, and types how many.
    void Ask(const std::string& button, const std::string& amount) {
        Press("lstShares/" + button);
        play.WaitFor("ipfAmount");
        play.Type("ipfAmount", amount);
        play.Run(0.5);
    }
    void ExpectBooks(std::int64_t fractions) {
        localserver::Gwei spent = 0;
        server.Between([&](World& world) { spent = localserver::oneEth - WalletOf(world, me).balance; });
        ExpectBooksAgree(*this, spent, fractions);
        EXPECT_EQ(play.TextOf("lstShares/txtAmount"), std::to_string(fractions));
        EXPECT_EQ(play.TextOf("fractions/txtValue"), std::to_string(fractions));
    }

    int me = 0;
};

TEST_F(GuildProfile, TradesFractionsAtTheQuotedPrice) {
    ExpectBooks(2);
    Ask("btnBuy", "3");
    const double quoted = std::stod(play.TextOf("price/txtOld"));
    localserver::Gwei due = 0;
    ChangeGuild([&](World& world, const Guild& guild) { due = PriceToBuy(world, guild, 3); });
    EXPECT_DOUBLE_EQ(quoted, localserver::InEth(due));
    Press("btnConfirm");
    play.Shows("Sign the trade in your wallet");
    play.Run(5);
    ExpectBooks(5);

    Ask("btnSell", "6");
    Press("btnConfirm");
    play.Shows("Insufficient balance, you do not have enough Fractions in your wallet.");
    play.Type("ipfAmount", "4");
    Press("btnConfirm");
    play.Run(5);
    ExpectBooks(1);
}

TEST_F(GuildProfile, BuysNothingAtAnotherPriceThanTheQuoted) {
    Ask("btnBuy", "3");
    ChangeGuild([](World& world, const Guild& guild) { FractionPurchase(world, guild, guild.info.owner_id, 1)(); });
    Press("btnConfirm");
    play.WaitFor("The price has changed. Please look at it again.");
    Press("ConfirmPopup/btnConfirm");
    ExpectBooks(2);

    Ask("btnBuy", "3");
    ChangeGuild([](World& world, const Guild& guild) { FractionPurchase(world, guild, guild.info.owner_id, 1)(); });
    Press("At any price");
    Press("btnConfirm");
    play.Run(5);
    ExpectBooks(5);
}

TEST_F(GuildProfile, ASlowQuoteIsWaitedForAndALateOneIsPassedOver) {
    Press("lstShares/btnBuy");
    play.WaitFor("ipfAmount");
    server.Disturb("quorrent/v1/guilds/share-price", {.delay = 2});
    play.Type("ipfAmount", "9");
    server.Recover();
    play.Type("ipfAmount", "1");
    play.Run(1);
    const std::string price = play.TextOf("price/txtOld");
    play.Run(3);
    EXPECT_EQ(play.TextOf("price/txtOld"), price);

    server.Disturb("quorrent/v1/guilds/share-price", {.delay = 2});
    play.Type("ipfAmount", "4");
    play.Tap("btnConfirm");
    play.Run(8);
    ExpectBooks(6);
}

TEST_F(GuildProfile, AWalletThatStaysSilentOrRefusesBuysNothing) {
    SetWallet(Wallet::Temper::silent);
    Ask("btnBuy", "1");
    play.Tap("btnConfirm");
    play.Run(100);
    play.Shows("Sign the trade in your wallet");
    for (const char* button : {"lstShares/btnBuy", "lstShares/btnSell", "seat/btnSell", "seat/btnBuy"}) {
        EXPECT_FALSE(play.Find(button).GetComponent<engine::Button>()->interactable) << button;
    }
    Press("btnCancelWallet");
    play.Hides("ConfirmPopup");
    play.Hides("Sign the trade in your wallet");
    ExpectBooks(2);

    SetWallet(Wallet::Temper::refuses);
    Ask("btnSell", "1");
    Press("btnConfirm");
    play.WaitFor("ConfirmPopup");
    Press("ConfirmPopup/btnConfirm");
    ExpectBooks(2);
}

TEST_F(GuildProfile, ATradeOutlastsALostConnection) {
    Ask("btnBuy", "1");
    Press("btnConfirm");
    server.Disturb("", {.isUnreachable = true});
    play.Run(5);
    play.Shows("Sign the trade in your wallet");
    server.Recover();
    play.Run(5);
    ExpectBooks(3);
}

TEST_F(GuildProfile, ASecondTapOnAnOrderIsIgnored) {
    Ask("btnBuy", "1");
    auto& confirm = *play.Find("btnConfirm").GetComponent<engine::Button>();
    confirm.onClick.Post();
    confirm.onClick.Post();
    play.Run(1);
    confirm.onClick.Post();
    play.Run(6);
    ExpectBooks(3);
}

TEST_F(GuildProfile, ASeatIsListedRepricedAndWithdrawn) {
    const std::string guildPrice = play.TextOf("seat/txtPrice");
    Press("seat/btnSell");
    play.Shows("Selling your Guild seat means losing all your trophies.\nAre you sure to lose all trophies?");
    Press("Sell");
    play.WaitFor("ipfPrice");
    EXPECT_EQ(play.TextOf("price/txtPrice"), guildPrice);
    play.Type("ipfPrice", "0.0004");
    Press("btnConfirm");
    play.Shows("Seat price cannot be lower than 0.0005 ETH");
    EXPECT_EQ(play.TextOf("price/txtPrice"), guildPrice);
    play.Type("ipfPrice", "0.9");
    Press("btnConfirm");
    play.Shows("Selling Seats is considered quitting the Guild, do you agree?");
    Press("ConfirmPopup/btnConfirm");
    play.Run(2);
    EXPECT_EQ(Member().asked_price, 900'000'000);

    EXPECT_EQ(play.TextOf("sale/txtPrice"), "0.9 ETH");
    play.Hides("Office");
    Press("sale/btnSell");
    play.WaitFor("Edit Seat Price");
    play.Type("ipfPrice", "0.8");
    Press("btnConfirm");
    play.Run(2);
    EXPECT_EQ(Member().asked_price, 800'000'000);
    EXPECT_EQ(play.TextOf("sale/txtPrice"), "0.8 ETH");

    Press("sale/btnBuy");
    play.Run(2);
    EXPECT_FALSE(Member().IsSelling());
    EXPECT_EQ(play.TextOf("seat/txtPrice"), guildPrice);
    play.Shows("Office");
    ExpectBooks(2);
}

TEST_F(GuildProfile, KeepsItsReaderWhenSomebodyJoinsAndBeginsAnewAtEachOpening) {
    Press("profile/TabBarItem[1]");
    play.Hides("lstShares");
    const std::string request = "GET v1/my/info";
    const auto asked = std::ranges::count(Requests(), request);
    ChangeGuild([](World& world, const Guild& guild) { AddMember(world, guild, 150); });
    play.Run(25);
    EXPECT_GT(std::ranges::count(Requests(), request), asked) << "it has read anew";
    play.Hides("lstShares");
    Press("Office");
    Press("Profile");
    play.WaitFor("lstShares/share");
}

TEST_F(GuildProfile, ASellerLearnsThatSomebodyHasTakenTheSeat) {
    ChangeGuild([this](World& world, const Guild& guild) { ListSeat(world, guild, me, localserver::oneEth); });
    Press("Guilds");
    Press("Profile");
    play.WaitFor("Cancel sale");
    ChangeGuild([this](World& world, const Guild& guild) { RemoveMember(world, guild, me); }); // as the purchase does
    play.Run(25);
    play.Hides("Cancel sale");
}

TEST_F(GuildProfile, WhoWasKickedCanOnlyBurnTheSeat) {
    ChangeGuild([this](World& world, const Guild& guild) { KickMember(world, guild, me); });
    play.Key("back");
    play.Run(1);
    OpenProfile();
    play.Hides("seat/btnSell");
    Press("seat/btnBuy");
    Press("Burn");
    play.Run(2);
    EXPECT_EQ(Member().user_id, 0);
    play.Hides("seat");
    EXPECT_EQ(play.TextOf("role/txtValue"), "Not join guild yet");
}

TEST_F(GuildProfile, AMasterKeepsTheSeatAndOneFraction) {
    ChangeGuild([this](World& world, const Guild& guild) { MakeMaster(world, guild, me); });
    play.Key("back");
    play.Run(1);
    OpenProfile();
    play.Hides("seat");
    Ask("btnSell", "2");
    Press("btnConfirm");
    play.Shows("You cannot sell all of your Fractions if you are owner of this guild.");
    Press("ConfirmPopup/btnConfirm");
    play.Type("ipfAmount", "1");
    Press("btnConfirm");
    play.Run(5);
    ExpectBooks(1);
}

TEST_F(GuildProfile, RentedHeroesAreSamples) {
    Press("Rented heroes");
    EXPECT_EQ(engine::FindFirst<GuildRentNftScrollView>()->Count(), 50);
    Press("rented/hero[2]");
    play.Run(0.5);
    play.Shows("Character Name");
    play.Shows("Lv.5");
}

TEST_F(GuildProfile, AFailureIsShownAndLeavesNoSpinner) {
    server.Disturb("quorrent/v1/guilds/share", {.status = 500});
    play.Tap("Guilds");
    play.Run(0.5);
    play.Tap("Profile");
    play.WaitFor("ConfirmPopup");
    play.Hides("loading");
    play.Shows("lstShares/share");
}

} // namespace
