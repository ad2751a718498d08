#include "game/guild/browser/GuildBrowser.h"
#include "engine/ui/Dropdown.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/events/TrackingEventID.h"
#include "game/core/events/WindowEventData.h"
#include "game/guild/hub/GuildForms.h"
#include "game/guild/trading/GuildTradeProperties.h"
#include "game/meta/menu/hub/MainMenuUiManager.h"
#include "localserver/GuildMarket.h"
#include "localserver/World.h"
#include "tests/game/flow/GameRig.h"

using namespace game;

namespace {

/// What the browser tells others.
struct Heard : engine::Watched {
    Heard() {
        APIEventManager::Dispatcher().RegisterListener(EventID::OpenWindow, this, &Heard::OnOpenWindow);
        APIEventManager::TrackingDispatcher().RegisterListener(TrackingEventID::AttributionEvent, this,
                                                               &Heard::OnAttribution);
    }
    void OnOpenWindow(const OpenWindowEventData& request) { opened = request; }
    void OnAttribution(const BaseAttributionEventData& event) { told.push_back(event.eventName); }

    OpenWindowEventData opened;
    std::vector<std::string> told;
};

/// A member of no guild, who looks at all of them.
struct GuildBrowsing : testing::Test, GameRig {
    GuildBrowsing() {
        play.frameLength = 0.1;
        play.Step("member");
        play.Tap("btnGuild");
        play.WaitFor("card/txtName");
        browser = engine::FindFirst<GuildBrowser>();
        heard.emplace();
    }

    int CountRequests(const std::string& path) {
        play.Run(0.5);
        const auto all = Requests();
        return static_cast<int>(
            std::ranges::count_if(all, [&](const std::string& each) { return each.find(path) != std::string::npos; }));
    }
    void Choose(const std::string& guild) {
        play.Type("ipfGuild", guild);
        play.Key("enter");
        play.WaitUntil([&] { return ChosenGuild() == guild; });
    }
    /// Waits until this window is asked for, closes it, and gives its record.
    template <class Properties>
    Properties Offered(UINameType window) {
        play.WaitUntil([&] { return heard->opened.windowType == window; });
        play.Run(0.5);
        if (auto* shown = engine::FindFirst<MainMenuUiManager>()->GetWindow(window)) shown->UI_Close();
        play.Run(0.5);
        return dynamic_cast<Properties&>(*heard->opened.properties);
    }
    void SetWallet(localserver::Wallet::Temper temper) {
        server.Between([temper, user = Info()->id](localserver::World& world) {
            world.EditOrAdd(localserver::Wallet{.user_id = user}).temper = temper;
        });
    }
    std::string ChosenGuild() { return play.IsShown("card/txtName") ? play.TextOf("card/txtName") : ""; }
    engine::Ref<GuildBrowser> browser;
    std::optional<Heard> heard;
};

TEST(GuildBrowser, OffersNothingWhileNoGuildCouldBeRead) {
    GameRig game;
    game.play.Step("member");
    game.server.Disturb("quorrent/v1/leader-boards", {.status = 500});
    game.play.Tap("btnGuild");
    game.play.WaitFor("The guilds can't be shown");
    game.play.Hides("btnBuySeat");
    game.play.Hides("btnInfo");
}

TEST_F(GuildBrowsing, SearchesOnceForWhatIsTypedInOneGo) {
    const std::string search = "v1/guild-score";
    const int before = CountRequests(search);
    for (const char* typed : {"l", "lo", "lot"}) {
        browser->inputFilterName->SetText(typed);
        play.Run(0.3);
    }
    EXPECT_EQ(CountRequests(search), before + 1);
    EXPECT_EQ(ChosenGuild(), "Lotus pond");
    browser->inputFilterName->onEndEdit.Post("lot"); // the same again
    EXPECT_EQ(CountRequests(search), before + 1);

    server.Disturb("quorrent/v1/guild-score", {.status = 500});
    play.Type("ipfGuild", "Stray cats");
    play.Key("enter");
    play.WaitFor("ConfirmPopup");
    play.Run(0.5);
    play.Tap("btnConfirm");
    play.Run(0.5);
    server.Recover();
    Choose("Stray cats");
    play.Type("ipfGuild", "nobody has this");
    play.WaitFor("No guild has this name");
    play.Hides("card");
}

TEST_F(GuildBrowsing, ReadsFurtherPagesWithTheLoadedListsFilter) {
    auto& list = *browser->guildBrowserScrollView;
    ASSERT_EQ(list.Count(), GuildBrowser::pageSize);
    server.Disturb("quorrent/v1/guild-score", {.status = 500});
    list.JumpTo(list.Count() - 1);
    play.WaitFor("ConfirmPopup");
    server.Recover();
    play.Tap("btnConfirm");
    list.JumpTo(0);
    play.Run(0.3);
    browser->inputFilterName->SetTextSilently("typed, not searched for yet");
    list.JumpTo(list.Count() - 1);
    play.WaitUntil([&] { return list.Count() == 30; });
    play.Run(0.3);
    list.JumpTo(29);
    play.Run(1);
    play.Tap("Small fry");
    play.WaitUntil([&] { return ChosenGuild() == "Small fry"; });
}

TEST_F(GuildBrowsing, ShowsTheGuildThatWasTappedLast) {
    server.Disturb("quorrent/v1/guilds/share-price/share-g2", {.delay = 3});
    play.Tap("guild[0]");
    play.Run(0.2);
    play.Tap("guild[1]");
    play.WaitUntil([&] { return ChosenGuild() == "Night owls"; });
    play.Run(4);
    EXPECT_EQ(ChosenGuild(), "Night owls");
}

TEST_F(GuildBrowsing, TheWayInLeadsFromARequestToASeat) {
    Choose("Ember foxes");
    play.Tap("btnAskToJoin");
    play.WaitFor("Waiting for the master's answer");
    play.WaitFor("btnBuySeat", 30); // the master accepts
    play.Tap("btnBuySeat");
    const auto offer = Offered<GuildBuySeatWindowProperties>(UINameType::GuildBuySeatWindow);
    Choose("Stray cats"); // the seat is still one of the other guild
    offer.onConfirmAction();
    play.WaitFor("You have successfully joined a guild");
    play.WaitFor("Office");
    EXPECT_EQ(SdkGuildHelper::GetMyGuild()->name, "Ember foxes");
    EXPECT_EQ(heard->told, (std::vector<std::string>{"first_join_guild", "all_join_guild"}));
    play.WaitFor("own");
    play.Hides("btnCreate");
}

TEST_F(GuildBrowsing, AFounderGetsAnOffice) {
    play.Tap("btnCreate");
    const auto form = Offered<CreateGuildWindowProperties>(UINameType::CreateGuildWindow);
    form.onSubmitCreateGuild({.guildName = "Pond <b>skaters",
                              .seatPrice = form.guildSeatPrice,
                              .avatar = "guild_icon_duck",
                              .masterEarning = static_cast<float>(form.guildMasterEarning),
                              .fractionEarning = static_cast<float>(form.guildFractionOwnerEarnings)});
    play.WaitFor("You have successfully created a guild");
    play.WaitFor("Office");
    Choose("Pond <b>skaters");
    play.Shows("40 %"); // for the seats
}

TEST_F(GuildBrowsing, ACancelledFoundingIsSignedWhenAskedForAgain) {
    play.Tap("btnCreate");
    const auto form = Offered<CreateGuildWindowProperties>(UINameType::CreateGuildWindow);
    const CreateGuildForm guild{
        .guildName = "Pond skaters", .seatPrice = 1, .masterEarning = 10, .fractionEarning = 50};
    SetWallet(localserver::Wallet::Temper::silent);
    form.onSubmitCreateGuild(guild);
    play.Run(3);
    play.Tap("btnCancel");
    SetWallet(localserver::Wallet::Temper::signs);
    play.Run(5);
    play.Hides("Office");

    form.onSubmitCreateGuild(guild);
    play.WaitFor("Office");
    play.Hides("ConfirmPopup");
}

TEST_F(GuildBrowsing, FractionsAreBoughtOnlyWithASignature) {
    using Temper = localserver::Wallet::Temper;
    Choose("Stray cats");
    play.Tap("btnBuyFractions");
    const auto offer = Offered<GuildSellBuyFractionWindowProperties>(UINameType::SellBuyFractionWindow);
    const auto price = [&] { return play.TextOf("btnBuyFractions/txtPrice"); };
    const std::string before = price();
    const auto buy = [&](Temper temper) {
        SetWallet(temper);
        offer.onConfirmAction(2, offer.priceIndex, true);
    };
    buy(Temper::refuses);
    play.WaitFor("ConfirmPopup");
    play.Run(0.5);
    play.Tap("btnConfirm");
    play.Run(1);
    buy(Temper::silent);
    play.Run(90); // the player may take any time
    play.Tap("btnCancel");
    play.Run(1);
    play.Hides("ConfirmPopup");
    EXPECT_EQ(price(), before);

    buy(Temper::signs);
    play.Run(5);
    EXPECT_NE(price(), before);
    play.Shows("5 Fractions");
}

TEST_F(GuildBrowsing, SaysWhyThereIsNoWayIn) {
    struct Case {
        std::optional<UserJoinGuildStatus> request;
        int members;
        std::string shown;
    };
    const auto rejected = [](std::int64_t seconds) {
        return UserJoinGuildStatus{.status = "rejected", .remain_time = seconds};
    };
    for (const Case& each : {
             Case{{}, 20, "This guild is full, you cannot buy seats"},
             Case{{}, 19, "btnAskToJoin"},
             Case{UserJoinGuildStatus{.status = "pending"}, 3, "asked"},
             Case{UserJoinGuildStatus{.status = "accepted"}, 3, "btnBuySeat"},
             Case{rejected(90'000), 3, "1d 1h"},
             Case{rejected(3'601), 3, "01:00:00"},
             Case{rejected(0), 3, "btnAskToJoin"},
         }) {
        const engine::Completion<GuildBrowserDetailData> read;
        browser->guildBrowserDetail->SetData(read.Result());
        read.Set(GuildBrowserDetailData{.guild = {.guildMember = each.members, .guildMaxMember = 20},
                                        .gameServerGuildInfo = std::make_shared<GameServerGuildInfo>(),
                                        .joinRequest = each.request});
        play.WaitFor(each.shown, 2);
        int ways = 0;
        for (const char* way : {"btnAskToJoin", "btnBuySeat", "asked", "rejected", "closed"}) ways += play.IsShown(way);
        EXPECT_EQ(ways, 1) << each.shown;
    }
}

} // namespace
