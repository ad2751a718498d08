#include "engine/data/Json.h"
#include "engine/device/Preferences.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/RunEventData.h"
#include "game/player/GameEventSystemManager.h"
#include "game/player/PlayerClasses.h"
#include "game/player/ScriptableCampaignPlayHistory.h"
#include "game/player/ScriptableGameSettings.h"
#include "game/player/UserDataLoadManager.h"
#include "game/player/UserInventoryManager.h"
#include "tests/game/content/ContentRig.h"

using namespace game;

namespace {

/// The start of a game whose content has three account levels and a campaign.
struct StoresRig : ContentRig {
    StoresRig() {
        AddPlayerClasses(*engine::classes);
        Add(R"({
            "Scriptable/GameConfig/AccountExpConfigPath": [{"Level": 2, "Exp": 100}, {"Level": 3, "Exp": 50}],
            "Scriptable/LevelConfig/LevelDungeonConfig": [
                {"ID": 1001, "DungeonID": 1, "AccountExp": 100}, {"ID": 1001, "DungeonID": 2, "AccountExp": 240}],
            "ScriptableObjects": {
                "ScriptableUserData": {"defaultStartCharacterID": 101001},
                "ScriptableGameSettings": {},
                "ScriptableCampaignPlayHistory": {}
            }
        })");
        Load();
    }
    void LoadStores() { engine::SceneObject::Create("Start").AddComponent<UserDataLoadManager>().LoadSavedData(); }
    std::string Stored(std::string_view key) { return engine::preferences->GetText(key); }

    ScriptableUserData& User() { return *ScriptableUserData::GetInstance(); }
};

TEST(PlayerStores, AnEarlyEndLosesNothing) {
    StoresRig rig;
    const std::string saved = R"({"characterChooseID":101002,"accountLevel":7,"currentAccountExp":3,)"
                              R"("unlockedFeatureIds":[4]})";
    engine::preferences->SetText("user_data_key", saved);
    auto endManager = [&] {
        Destroy(&engine::SceneObject::Create("Inventory").AddComponent<UserInventoryManager>().GetObject());
        rig.app.GetLoop().RunFrame(0.1);
    };
    endManager();
    EXPECT_EQ(rig.Stored("user_data_key"), saved);

    rig.LoadStores();
    EXPECT_TRUE(rig.User().IsUnlockFeature(4));
    rig.User().SavedData.characterChooseID = 101003;
    endManager();
    EXPECT_NE(rig.Stored("user_data_key").find("101003"), std::string::npos);
}

TEST(PlayerStores, WhatCannotBeReadIsKeptAsideAndTheGameStarts) {
    StoresRig rig;
    const char* keys[]{"user_data_key", "5a084b6e-b56d-6188-5d74-9806159a4802", "ccbcda11-cd95-5acc-0113-163a396054bc"};
    for (const char* key : keys) engine::preferences->SetText(key, "{\"broken");
    rig.LoadStores();
    for (const char* key : keys) EXPECT_EQ(rig.Stored(std::string(key) + "_unreadable"), "{\"broken");
    EXPECT_EQ(rig.Stored(keys[0]),
              R"({"characterChooseID":101001,"accountLevel":1,"currentAccountExp":0,"unlockedFeatureIds":[]})");
    EXPECT_EQ(rig.Stored(keys[1]), engine::ToJson(GameSettingsSavedData()));
    EXPECT_EQ(rig.Stored(keys[2]), R"({"records":[]})");
}

TEST(PlayerStores, WhoPlaysMusicHearsOfTheSavedVolume) {
    StoresRig rig;
    engine::preferences->SetText("5a084b6e-b56d-6188-5d74-9806159a4802", R"({"useMusic":true,"musicVolume":0.5})");
    auto& settings = *ScriptableGameSettings::GetInstance();
    std::string heard;
    settings.onMusicVolumeChanged.Add(&settings, [&](float volume) { heard += fmt::format("volume {} ", volume); });
    settings.onUseMusicChanged.Add(&settings, [&](bool isOn) { heard += fmt::format("on {} ", isOn); });
    rig.LoadStores();
    settings.SetMusicVolume(0.5f);
    settings.SetUseMusic(false);
    EXPECT_EQ(heard, "volume 0.5 on false ");
    settings.ResetOnStartPlay();
    EXPECT_EQ(heard, "volume 0.5 on false volume 1 on true ");
}

TEST(PlayerStores, EverySettingSurvivesARestart) {
    StoresRig rig;
    const GameSettingsSavedData usual;
    engine::Json chosen = engine::Json::From(usual);
    for (auto& [name, value] : chosen.Fields()) {
        value = value.GetKind() == engine::Json::Kind::Bool ? engine::Json(!value.To<bool>()) : 1 - value.To<int>();
    }
    const std::string saved = engine::ToJson(chosen.To<GameSettingsSavedData>());
    engine::preferences->SetText(usual.GetKey(), saved);
    rig.LoadStores();
    EXPECT_EQ(rig.Stored(usual.GetKey()), saved) << "what differs has no line in `Take`";
}

TEST(GameEventSystemManager, OnlyTheFirstStaysOn) {
    StoresRig rig;
    auto add = []() -> engine::SceneObject& {
        auto& object = engine::SceneObject::Create("EventSystem");
        object.AddComponent<GameEventSystemManager>();
        return object;
    };
    engine::SceneObject& first = add();
    EXPECT_FALSE(add().IsActive());
    EXPECT_TRUE(first.IsActive());
}

TEST(PlayerStores, TheCampaignRemembersItsLevels) {
    StoresRig rig;
    rig.LoadStores();
    auto& history = *ScriptableCampaignPlayHistory::GetInstance();
    history.AddNewRecord({.CampaignID = 3, .UnlockedLevel = 1, .RetryCount = 9});
    EXPECT_ANY_THROW(history.AddNewRecord({.CampaignID = 3}));
    history.GetRecord(3)->UnlockedLevel = 2;
    history.SaveData();
    EXPECT_EQ(rig.Stored("ccbcda11-cd95-5acc-0113-163a396054bc"),
              R"({"records":[{"campaignID":3,"unlockedLevel":2,"maxLevelRewardClaimed":0,"retryCount":0}]})");
}

TEST(PlayerStores, ACampaignClearRaisesTheAccountByOneLevelAtMost) {
    struct Case {
        GameplayModes mode;
        int level, exp, floor;
        int newLevel, newExp;
    };
    for (Case each : {Case{GameplayModes::Campaign, 1, 0, 1, 2, 0}, Case{GameplayModes::Campaign, 1, 0, 2, 2, 140},
                      Case{GameplayModes::Campaign, 1, 0, 9, 1, 0}, Case{GameplayModes::Campaign, 3, 5, 1, 3, 5},
                      Case{GameplayModes::Adventure, 1, 0, 1, 1, 0}}) {
        StoresRig rig;
        rig.LoadStores();
        auto& user = rig.User().SavedData;
        user.accountLevel = each.level;
        user.currentAccountExp = each.exp;
        APIEventManager::Dispatcher().PostEvent(
            EventID::GameLevelCleared,
            LevelClearEventData{.gameplayMode = each.mode, .dungeonID = 1001, .floor = each.floor});
        EXPECT_EQ(user.accountLevel, each.newLevel);
        EXPECT_EQ(user.currentAccountExp, each.newExp);
    }
}

} // namespace
