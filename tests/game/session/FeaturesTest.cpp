// The smaller view models.
#include "engine/core/VirtualClock.h"
#include "game/core/time/TimeUtil.h"
#include "game/session/APIData.h"
#include "game/session/DailyAddBuffViewModel.h"
#include "game/session/GuildViewModel.h"
#include "game/session/MailBoxViewModel.h"
#include "game/session/RerollConfigViewModel.h"
#include "game/session/WorldBossViewModel.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

TEST(Session, WhatEverybodyAsksForIsFetchedOnce) {
    BackendRig rig(R"({"data": {"season": {"code": "harvest"}}})", 500);
    rig.Answer("/v2/game/reroll/config", R"({"data": [{"RerollID": "7"}, {"RerollID": "07", "GemPrice": 5}]})");
    WorldBossViewModel& bosses = *APIManager::Data().WorldBossViewModel;
    RerollConfigViewModel& rerolls = *APIManager::Data().RerollConfigViewModel;
    EXPECT_ANY_THROW(rig.Wait(bosses.FetchWorldBossSeason()));
    EXPECT_ANY_THROW(rig.Wait(rerolls.FetchConfigs()));

    rig.server.Between([&] { rig.answer.status = 200; });
    auto season = bosses.FetchWorldBossSeason();
    EXPECT_EQ(rig.Wait(bosses.FetchWorldBossSeason()).season, rig.Wait(season).season);
    auto config = rerolls.GetConfigById("07");
    EXPECT_EQ(rig.Wait(rerolls.GetConfigById("7 ")), std::nullopt);
    EXPECT_EQ(rig.Wait(config)->RerolGemPrice, 5);
    EXPECT_EQ(rig.Count("/v2/world-boss/season"), 2) << "one of them failed";
    EXPECT_EQ(rig.Count("/v2/game/reroll/config"), 2);
}

TEST(MailBox, CountingNewMailsKeepsThePageThatIsShown) {
    BackendRig rig(R"({"data": {"total": 250, "data": [{"id": 1}, {"id": 2}, {"id": 3}]}})");
    MailBoxViewModel& mails = *APIManager::Data().MailBoxViewModel;
    rig.Wait(mails.GetListMailBox(3, 100));
    EXPECT_EQ(rig.Last(), "GET /v1/mail-box/me?offset=200&limit=300");

    rig.server.Between([&] { rig.answer.body = R"({"data": {"total": 1, "data": [{"id": 2}]}})"; });
    rig.Wait(mails.FetchNewMails());
    EXPECT_EQ(rig.Last(), "GET /v1/mail-box/me?offset=0&limit=30&seen=False");
    rig.server.Between([&] { rig.answer.status = 500; });
    rig.Wait(mails.FetchNewMails());
    EXPECT_EQ(mails.NewMails, 1);
    EXPECT_EQ(mails.ListMailBoxModel.data.size(), 3u);
}

TEST(Guild, AJoinRequestIsAcceptedOrRejected) {
    BackendRig rig;
    GuildViewModel& guild = *APIManager::Data().GuildViewModel;
    rig.Wait(guild.ApproveJoinRequest("g", 5, true));
    std::string accepted = rig.Last();
    rig.Wait(guild.ApproveJoinRequest("g", 5, false));
    EXPECT_NE(accepted.find("accept"), std::string::npos) << accepted;
    EXPECT_NE(rig.Last().find("reject"), std::string::npos) << rig.Last();
}

TEST(AdBuffs, LastAsLongAsTheyShould) {
    BackendRig rig;
    constexpr std::int64_t begin = 1708311047;
    for (int seconds : {0, 53, 179, 180}) {
        static_cast<engine::VirtualClock&>(rig.app.GetClock()).Set(TimeUtil::ToDateTimeFromSeconds(begin + seconds));
        auto buffs = APIManager::Data().DailyAdBuffViewModel->GetCurrentAffectedAdBuff();
        ASSERT_EQ(buffs.size(), seconds < 180 ? 1u : 0u) << seconds;
        if (!buffs.empty()) EXPECT_EQ(buffs[0].BuffID, "HpBuff");
    }
}

} // namespace
