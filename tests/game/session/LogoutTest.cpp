/*
 * Logs the player out in the middle of requests and checks that nothing of the old session goes on
 * in the next one. LoginRig prepares a session with much to ask for and can log out at a chosen
 * request, then log in at once under another token. The first test repeats each flow with the
 * logout one request later every time, until the flow finishes undisturbed. The second keeps a
 * profile beyond its session and checks that it still answers but starts nothing by itself.
 */
#include "engine/core/Inbox.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/backend/models/RunModels.h"
#include "game/core/FactoryHelper.h"
#include "game/core/storage/Storages.h"
#include "game/sdk/KovexSDK.h"
#include "game/sdk/KovexSdkSettings.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;
using engine::Task;

namespace {

/// A player whose hero wears a ring, and whose every profile wants to be followed by other requests.
struct LoginRig : BackendRig {
    // The SDK is pointed at the referrals server before the first profile is fetched, since a
    // profile with a kovex_id and empty extra_data leads to requests there. That server is a
    // member with an initializer, so it already exists when this body runs.
    LoginRig() {
        FactoryHelper::Setup({AddCoreProducts});
        AddSdkClasses(*engine::classes);
        KovexSdkSettings::Instance().UseServer(referrals.Url());
        Answer("/v1/my/info", R"({"data": {"id": 7, "energy": 99, "last_update_energy": 1, "kovex_id": "k",
                                             "extra_data": {}}})");
        Answer("/v1/hero/my", R"({"data": {"data": [{"id": 1, "owner_id": 7, "equipped": [
            {"id": 91, "equipment_type": "Ring", "equipment": {"id": 91, "equipment_type": "Ring"}}]}]}})");
        Answer("/v1/equipment/my", R"({"data": {"total": 120, "data": [{"id": 91, "equipment_type": "Ring"}]}})");
        Answer("/v1/game-event/monster-event", R"({"data": []})");
        answer.body = R"({"data": {"id": 91, "owner_id": 7, "equipment_type": "Ring"}})";
        Wait(APIManager::Data().VmMyInfo->FetchMyInfo());
        Wait(APIManager::Data().VmListHero->ReloadHeroList());
    }

    /// As soon as the server has been asked that often from now on, but has not answered the last time.
    void LogOutAfter(std::size_t count) {
        // The goal is computed here, before the flow begins: with 5 requests so far and a count of
        // 1 it is 6. Comparing for equality makes the logout happen once, although later requests
        // come through here too. It is posted to the inbox, so that it doesn't run inside the
        // server's handler.
        server.Between([this, last = requests.size() + count] {
            onRequest = [this, last] {
                if (requests.size() == last) app.GetInbox().Post([this] { LogOut(); });
            };
        });
    }
    void LogOut() {
        // Set before the session is cleared, so that a callback set off by the clearing already
        // counts as too late.
        isLoggedOut = true;
        APIManager::ClearLogout();
        LogIn("next");
    }

    bool isLoggedOut = false;
    engine::HttpServer referrals{
        [](const engine::HttpRequest&) { return engine::HttpServer::Answer{{.body = R"({"referralCode": "code"})"}}; }};
};

TEST(Logout, EndsEveryFlowBeforeTheNextLogin) {
    using Done = std::function<void()>;
    struct Flow {
        const char* name;
        std::function<Task<>(APIData&, Done)> begin;
    };
    auto ring =
        std::make_shared<EquipmentDataModel>(EquipmentDataModel{.id = 91, .equipment_type = EquipmentType::Ring});
    // The lambdas that are coroutines themselves capture nothing, because captures live in the
    // lambda object and not in the coroutine. The others may capture the ring, as they only pass
    // on a task.
    const Flow flows[] = {
        {"profile", [](APIData& data, Done) -> Task<> { co_await data.VmMyInfo->FetchMyInfo(); }},
        {"heroes", [](APIData& data, Done) { return data.VmListHero->ReloadHeroList(); }},
        {"equip", [=](APIData& data, Done done) { return data.VmListHero->PostEquipItem(ring, done); }},
        {"take off", [=](APIData& data, Done done) { return data.VmListHero->PostUnEquipItem(ring, done); }},
        {"level up", [=](APIData& data,
                         Done done) { return data.VmListHero->PostLevelUpItem(ring, nullptr, [=](auto) { done(); }); }},
        {"fuse",
         [=](APIData& data, Done done) {
             return data.VmListHero->PostUpgradeRarityItem(ring, {4, 5}, nullptr, [=](auto) { done(); });
         }},
        {"report", [](APIData& data, Done) -> Task<> {
             co_await data.GameViewModel->PostEndGame(12, 5, TypeModeGame::CAMPAIGN, true);
         }}};
    for (const Flow& flow : flows) {
        // Starts as true to enter the loop. A flow of three requests is cut off at the first,
        // second and third; the fourth round sees no logout and ends it.
        bool isLoggedOut = true;
        for (std::size_t count = 1; isLoggedOut; count++) { // until the flow has no further request
            SCOPED_TRACE(fmt::format("{}, request {}", flow.name, count));
            LoginRig rig;
            rig.LogOutAfter(count);
            // A callback may come before the logout but not after it, when it would act on the
            // next player's session.
            auto task = flow.begin(APIManager::Data(), [&] { EXPECT_FALSE(rig.isLoggedOut); });
            rig.app.GetLoop().Run(2, 0.1);
            EXPECT_FALSE(task.IsRunning());
            // The next login has another token, so a request that carries it would show a flow
            // that went on into the new session.
            for (auto& request : rig.requests)
                EXPECT_EQ(*request.headers.Find("authorization"), "t0ken") << request.url;
            isLoggedOut = rig.isLoggedOut;
        }
    }
}

TEST(Logout, LeavesAFormerProfileThatOnlyAnswers) {
    LoginRig rig;
    // Holding the pointer keeps the profile alive after its session has been cleared.
    auto former = APIManager::Data().VmMyInfo;
    rig.LogOut();
    auto before = rig.requests.size();
    EXPECT_EQ(rig.Wait(former->FetchMyInfo())->id, 7);
    rig.app.GetLoop().Run(400, 1);
    // The one request is the fetch above. Energy 99 would make a current profile ask again within
    // this time.
    EXPECT_EQ(rig.requests.size(), before + 1);
}

} // namespace
