/*
 * Checks what the storages keep from one start of the game to the next, and how Factory hands out
 * products. Start builds an App on the test's profile folder, runs a piece of play and tears the
 * app down, so two calls in a row act as a restart and only the files carry over. CaughtLog
 * collects what was logged, to show that private values stay out of it.
 */
#include "engine/data/Json.h"
#include "engine/device/DeepLinks.h"
#include "engine/device/Files.h"
#include "engine/device/Preferences.h"
#include "game/core/FactoryHelper.h"
#include "game/core/storage/FactoryStorage.h"
#include "game/core/storage/Storages.h"
#include "tests/CaughtLog.h"
#include "tests/TestFolder.h"

using namespace game;

namespace {

struct StorageTest : testing::Test {
    // Belongs to the fixture, not to Start, so the folder outlives each app.
    TestFolder profile;

    /// A start of the game that ends with the call.
    template <class Play>
    void Start(Play play) {
        engine::App app{{.profile = profile.path, .virtualTime = true}};
        // The storages must be registered before play asks FactoryStorage for one.
        FactoryHelper::Setup({AddCoreProducts});
        play();
    }
    std::vector<std::string> StoredKeys() const {
        std::vector<std::string> keys;
        auto text = engine::ReadFile(profile.path / "preferences.json");
        // No file means that nothing was ever stored, which counts as an empty list.
        if (!text) return keys;
        engine::Json stored = engine::Json::Parse(*text);
        for (auto& [key, value] : stored["texts"].Fields()) keys.push_back(key);
        return keys;
    }
};

TEST_F(StorageTest, NothingIsWrittenBeforeTheFirstPause) {
    // Starting and ending the game stores no record; it takes SaveAll, which writes all four even
    // if nothing was changed.
    Start([] {});
    EXPECT_EQ(StoredKeys(), std::vector<std::string>());
    Start([] { FactoryStorage::SaveAll(); });
    EXPECT_EQ(StoredKeys(), (std::vector<std::string>{"storage_attribution", "storage_earn_alliance",
                                                      "storage_user_info", "storage_heroes"}));
}

TEST_F(StorageTest, WhatWasSavedIsThereAfterARestart) {
    Start([] {
        // Get gives access to the record itself, so the change is in memory at once but reaches
        // the file only through SaveAll.
        FactoryStorage::Get<StorageUserInfo>()->Get().SelectedHeroId = 101001;
        FactoryStorage::Get<StorageHeroes>()->Get().listTriggerFirstShowHero = {7, 8};
        FactoryStorage::SaveAll();
    });
    Start([] {
        EXPECT_EQ(FactoryStorage::Get<StorageUserInfo>()->Get().SelectedHeroId, 101001);
        EXPECT_EQ(FactoryStorage::Get<StorageHeroes>()->Get().listTriggerFirstShowHero, (std::vector{7, 8}));
    });
}

TEST_F(StorageTest, AnUnreadableRecordStartsFreshAndIsKeptAside) {
    // TimePassed holds text that the record can't take. The record is rejected as a whole:
    // SelectedHeroId is readable, yet the next start sees 0, not 5.
    const std::string broken = R"({"SelectedHeroId":5,"TimePassed":"secret-token"})";
    Start([&] { engine::preferences->SetText("storage_user_info", broken); });
    CaughtLog caught;
    Start([&] {
        EXPECT_EQ(FactoryStorage::Get<StorageUserInfo>()->Get().SelectedHeroId, 0);
        EXPECT_EQ(engine::preferences->GetText("storage_user_info_unreadable"), broken);
    });
    // The log names the key of the record but must not quote its contents, which may be private.
    EXPECT_NE(caught.log.find("storage_user_info"), std::string::npos);
    EXPECT_EQ(caught.log.find("secret"), std::string::npos);
}

TEST_F(StorageTest, TheChannelOfALinkIsKeptAndItsLoginCodeNotLogged) {
    CaughtLog caught;
    Start([] {
        // Arrives before DeepLinkInstance exists, which must still pick it up when it is created.
        engine::deepLinks->Activate("nimbara://open?channel=lanterns&code=secret"); // the link that starts the game
        DeepLinkInstance::Instance();
        // This link names no channel and must not wipe the one already kept.
        engine::deepLinks->Activate("nimbara://open?code=secret");
    });
    // The first start never calls SaveAll, so the channel must have been stored when the link was
    // handled.
    Start([] { EXPECT_EQ(FactoryStorage::Get<StorageAttribution>()->Get().Channel, "lanterns"); });
    EXPECT_NE(caught.log.find("nimbara://open"), std::string::npos);
    EXPECT_EQ(caught.log.find("secret"), std::string::npos);
}

struct IHat {
    virtual ~IHat() = default;
};
struct StrawHat : IHat {};
struct TopHat : IHat {};

TEST(Factory, HoldsOneProductOrMakesOneForEveryoneWhoAsks) {
    engine::App app;
    using Hats = Factory<StorageType, IHat>;
    Hats::Add<StrawHat>(StorageType::UserInfo);
    Hats::Add<TopHat>(StorageType::UserInfo); // the key is taken
    // With false, each Get makes a new product, so two calls give different objects.
    Hats::Add<TopHat>(StorageType::Heroes, false);
    EXPECT_EQ(Hats::Get<StrawHat>(), Hats::Get(StorageType::UserInfo));
    EXPECT_NE(Hats::Get<TopHat>(), Hats::Get<TopHat>());
    // The key holds the StrawHat that was added first, which can't be cast to TopHat.
    EXPECT_THROW(Hats::Get<TopHat>(StorageType::UserInfo), std::bad_cast);
    // A key without a product gives an empty result instead of throwing.
    EXPECT_FALSE(Hats::Get(StorageType::Attribution));
    EXPECT_EQ(FactoryStorage::GetKey("IStorage", StorageType::Heroes), "istorage_storagetype_heroes");
}

} // namespace
