#include "game/guild/hub/GuildWindow.h"
#include "game/core/UINameType.h"
#include "game/core/events/UpdateGuildEventData.h"
#include "game/guild/hub/WalletAction.h"
#include "game/ui/SpecialExtensionUI.h"
#include "localserver/Guilds.h"
#include "tests/game/flow/GameRig.h"

using namespace game;

namespace {

/// A member of "The lantern keepers".
struct GuildHub : testing::Test, GameRig {
    GuildHub() {
        play.frameLength = 0.1;
        play.Step("member");
        ChangeGuild(localserver::AddMember, localserver::plainMember);
        Open();
    }
    void ChangeGuild(auto change, auto... arguments) {
        localserver::ChangePlayer(play, server, [&](localserver::World& world, localserver::Account& account) {
            change(world, *localserver::FindGuild(world, "g1"), account.Id(), arguments...);
        });
    }
    void Open() {
        SpecialExtensionUI::ShowAfWindow(UINameType::GuildWindow);
        play.WaitFor("GuildWindow");
        play.Run(1);
        window = engine::FindFirst<GuildWindow>();
    }
    std::string ShownTab() {
        std::string shown;
        for (const char* panel : {"browser", "profile", "office", "history"}) {
            if (play.IsShown("body/" + std::string(panel))) shown += panel;
        }
        const int marked = window->tabBar->CurrentSelectTabIndex();
        return shown + " below " + play.TextOf(fmt::format("TabBarItem[{}]", marked));
    }

    engine::Ref<GuildWindow> window;
};

TEST_F(GuildHub, KeepsTheTabUntilItIsNoLongerOffered) {
    EXPECT_EQ(ShownTab(), "browser below Guilds");
    play.Tap("Office");
    play.Run(1);
    EXPECT_EQ(ShownTab(), "office below Office");
    play.Key("back");
    play.Run(1);
    Open();
    EXPECT_EQ(ShownTab(), "office below Office");

    play.Key("back");
    play.Run(1);
    ChangeGuild(localserver::KickMember, "");
    Open();
    EXPECT_EQ(ShownTab(), "profile below Profile");
    play.Hides("Office");
}

TEST_F(GuildHub, WhoWasJustKickedEndsOnTheProfile) {
    ChangeGuild(localserver::KickMember, "");
    play.Tap("Office");
    play.WaitFor("You have been kicked from this guild");
    EXPECT_EQ(ShownTab(), "browser below Guilds");
    play.Run(0.5);
    play.Tap("btnConfirm");
    play.Run(2);
    EXPECT_EQ(ShownTab(), "profile below Profile");
    play.Hides("Office");
}

TEST_F(GuildHub, TheTabThatWasTappedLastIsShown) {
    server.Disturb("v1/my/info", {.delay = 2}); // it tells whether the player was kicked
    play.Tap("History");
    play.Run(0.5);
    play.Tap("Profile");
    play.Run(4);
    EXPECT_EQ(ShownTab(), "profile below Profile");
}

TEST_F(GuildHub, NoticesAGuildThatWasLeftOrJoinedMeanwhile) { // by a wallet that signed after the cancel button
    ChangeGuild(localserver::RemoveMember);
    play.Tap("Office");
    play.Run(2);
    EXPECT_EQ(ShownTab(), "profile below Profile");
    play.Hides("Office");

    ChangeGuild(localserver::AddMember, localserver::plainMember);
    play.Tap("Guilds");
    play.Run(1);
    play.Tap("Profile");
    play.WaitFor("Office");
}

TEST_F(GuildHub, AFailedRefreshLeavesTheGuildInPlace) {
    server.Disturb("quorrent", {.status = 500});
    PostGuildUpdate(UpdateGuildEventData::LEVEL_UP_GUILD);
    play.Run(2);
    play.Shows("Office");
    EXPECT_TRUE(engine::playSteps->whatBlocks().empty()) << engine::playSteps->whatBlocks();
}

TEST_F(GuildHub, TheMembersListJoinsWhatThreeServicesKnow) {
    const auto members = Wait(window->GetGuildMembers("", true));
    const auto master = std::ranges::find_if(members, &GuildMemberViewData::IsMaster);
    ASSERT_NE(master, members.end());
    EXPECT_FALSE(master->quorrent_id.empty());
    const auto own = std::ranges::find(members, Info()->id, &GuildMemberViewData::user_id);
    ASSERT_NE(own, members.end());
    EXPECT_TRUE(own->isOnline);
}

} // namespace
