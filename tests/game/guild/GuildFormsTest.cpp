#include "engine/ui/Button.h"
#include "game/core/UINameType.h"
#include "game/core/time/ServiceTime.h"
#include "game/guild/hub/GuildFormWindows.h"
#include "game/ui/SpecialExtensionUI.h"
#include "tests/game/meta/LobbyRig.h"

using namespace game;

namespace {

/// A guild's form over the lobby, filled in with what can be accepted.
struct GuildForms : testing::Test, LobbyRig {
    GuildForms() { EnterLobby(); }

    template <class Properties>
    static std::shared_ptr<Properties> Filled() {
        auto guild = std::make_shared<Properties>();
        guild->guildName = "Pond skaters";
        guild->avatarCode = "guild_icon_of_old";
        guild->guildMasterEarning = 10;
        guild->guildFractionOwnerEarnings = 50;
        guild->guildSeatPrice = 0.001;
        return guild;
    }
    void Open(UINameType name, std::shared_ptr<engine::WindowProperties> properties) {
        SpecialExtensionUI::ShowAfPopup(name, std::move(properties));
        play.Run(1);
    }
    void OpenFounding() {
        auto guild = Filled<CreateGuildWindowProperties>();
        guild->onSubmitCreateGuild = [this](const CreateGuildForm& form) { submitted.push_back(form); };
        Open(UINameType::CreateGuildWindow, guild);
    }
    void OpenSettings(const std::function<void(GuildSettingWindowProperties&)>& change) {
        auto guild = Filled<GuildSettingWindowProperties>();
        guild->onDisbandGuild = [this] { disbanded++; };
        guild->onSubmitUpdateGuildOnChain = [this](const UpdateGuildForm& form) { submitted.push_back(form); };
        change(*guild);
        Open(UINameType::GuildSettingWindow, guild);
    }
    bool IsEditable(const std::string& field) {
        return play.Find(field).GetComponent<engine::InputField>()->interactable;
    }

    std::vector<CreateGuildForm> submitted;
    int disbanded = 0;
};

TEST_F(GuildForms, RefuseWhatCanBeNoGuild) {
    struct Case {
        std::string field, typed, notice;
    };
    const Case cases[]{
        {"ipfName", " ", "Guild name cannot be empty"},
        {"ipfName", "Pónds", "Guild name must have 6 to 25 characters"},
        {"price/ipfPrice", "0.0004", "Seat price cannot be lower than  0.0005 ETH"},
        {"price/ipfPrice", "", "Seat price cannot be lower than  0.0005 ETH"},
        {"master/ipfPercent", "9.99", "Guild Master Earning must greater than 10% and less than 80%"},
        {"fractions/ipfPercent", "80.01", "Fraction Owners must greater than 10% and less than 80%"},
        {"fractions/ipfPercent", "-", "Fraction Owners must greater than 10% and less than 80%"},
        {"fractions/ipfPercent", "", "This input cannot be empty"},
        {"fractions/ipfPercent", "80", "Total guild earnings cannot be over 100%"},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.field + " " + each.typed);
        OpenFounding();
        play.Type("master/ipfPercent", "11");
        play.Type(each.field, each.typed);
        play.Tap("btnCreate");
        play.Run(0.3);
        EXPECT_TRUE(play.IsShown(each.notice));
        EXPECT_TRUE(submitted.empty());
        play.Tap("window/btnClose");
        play.Run(2);
    }
}

TEST_F(GuildForms, HandOverWhatWasTypedOnce) {
    OpenFounding();
    EXPECT_EQ(play.TextOf("rest/txtOld"), "40 %");
    play.Type("ipfName", "Sáu chú ếch");
    play.Type("master/ipfPercent", "45");
    play.Key("enter");
    EXPECT_EQ(play.TextOf("rest/txtOld"), "10 %"); // the seat owners' least, though only 5 are left
    play.Type("master/ipfPercent", "40");
    EXPECT_EQ(play.TextOf("master/txtPercent"), "40 %");
    play.Type("price/ipfPrice", "0.0005");
    auto& create = *play.Find("btnCreate").GetComponent<engine::Button>();
    play.Tap("btnCreate");
    create.onClick.Post();
    play.Run(1);
    ASSERT_EQ(submitted.size(), 1);
    const CreateGuildForm& guild = submitted[0];
    EXPECT_EQ(guild.guildName, "Sáu chú ếch");
    EXPECT_EQ(guild.avatar, "guild_icon_of_old"); // which can't be chosen any more
    EXPECT_EQ(guild.masterEarning, 40);
    EXPECT_EQ(guild.fractionEarning, 50);
    EXPECT_EQ(guild.seatPrice, 0.0005);

    OpenFounding();
    play.Tap("btnIcon");
    play.Run(0.5);
    play.Tap("icons/icon[1]");
    play.Tap("btnConfirm");
    play.Run(0.5);
    play.Tap("btnCreate");
    EXPECT_EQ(submitted.at(1).avatar, "guild_icon_fish");
}

TEST_F(GuildForms, NameAndEarningsAreOpenWithinTheirPeriod) {
    const std::int64_t now = ServiceTime::CurrentUnixTime();
    OpenSettings([now](GuildSettingWindowProperties& guild) {
        guild.numberAllowUpdate = 2;
        guild.startAllowUpdateTimestamp = now + 60;
        guild.endAllowUpdateTimestamp = now + 60 + 26 * 3600;
    });
    play.Shows("Guild earning edit 2");
    play.Shows("Available in");
    EXPECT_FALSE(IsEditable("ipfName"));
    play.Run(62);
    play.Shows("Expired in");
    EXPECT_TRUE(play.TextOf("edits/txtTime").starts_with("1d 1h"));
    EXPECT_TRUE(IsEditable("ipfName"));
    EXPECT_TRUE(IsEditable("master/ipfPercent"));
    play.Type("ipfName", "");
    play.Key("enter");
    EXPECT_EQ(play.TextOf("ipfName"), "Pond skaters");
    play.Step("pass 26");
    play.Run(2);
    EXPECT_FALSE(IsEditable("ipfName"));
    EXPECT_TRUE(IsEditable("price/ipfPrice"));
    play.Tap("btnSave");
    EXPECT_EQ(submitted.at(0).guildName, "Pond skaters");
}

TEST_F(GuildForms, OnlyAnEmptyGuildIsDisbanded) {
    const std::tuple<int, int, std::string> cases[]{
        {1, 1, "You can only disband a guild when there are no members."},
        {0, 1, "You cannot disband this guild because there is a member selling their seat."},
        {0, 0, ""},
    };
    for (const auto& [members, seats, notice] : cases) {
        OpenSettings([&](GuildSettingWindowProperties& guild) {
            guild.currentMemberCount = members;
            guild.seatOnSelling = seats;
        });
        play.Tap("btnDisband");
        play.Run(0.3);
        EXPECT_EQ(disbanded, notice.empty());
        if (notice.empty()) break;
        play.Shows(notice);
        play.Tap("window/btnClose");
        play.Run(2);
    }
}

} // namespace
