/*
 * Drives the hero roster against a scripted HTTP server: loading, choosing the selected hero,
 * wearing and upgrading equipment, and what is left after a failure. RosterRig logs a player in
 * and prepares the hero list but does not load it, so a test decides itself when that happens.
 * Requests go out through the view models, the answers change the cached heroes, and the rig
 * collects popups in shown and equipment events in its listener. Several tests make a follow-up
 * request fail on purpose, to show that the main action still counts.
 */
#include "game/session/ListHeroViewModel.h"

#include "engine/core/Faults.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/ErrorScreens.h"
#include "game/backend/models/AccountModels.h"
#include "game/backend/models/EventModels.h"
#include "game/backend/models/HeroModels.h"
#include "game/core/FactoryHelper.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/InventoryEventData.h"
#include "game/core/storage/FactoryStorage.h"
#include "game/core/storage/Storages.h"
#include "game/session/APIData.h"
#include "game/session/EquipmentViewModel.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/MyInfoViewModel.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

/// A player with three heroes, of which the server shows the second.
struct RosterRig : BackendRig {
    // The profile is fetched here because a saved hero is accepted only if its owner is the
    // player, whose id 7 must be known by then. Full energy and a known air_bridge_id keep this
    // profile from causing further requests, which would disturb the tests. The list claims 60
    // heroes but gives three, so a saved hero may lie beyond what was loaded.
    RosterRig() {
        FactoryHelper::Setup({AddCoreProducts});
        Answer("/v1/my/info", R"({"data": {"id": 7, "energy": 100, "extra_data": {"air_bridge_id": "known"}}})");
        Answer(listPath, R"({"data": {"total": 60, "data": [
            {"id": 1, "ingame_id": 101001, "owner_id": 7},
            {"id": 2, "ingame_id": 101002, "owner_id": 7, "shown": true},
            {"id": 3, "ingame_id": 101003, "owner_id": 7}]}})");
        Wait(APIManager::Data().VmMyInfo->FetchMyInfo());
        errorScreens->showConfirm = [this](const ErrorPopup& popup) { shown += popup.message + "\n"; };
        APIEventManager::Dispatcher().RegisterListener(EventID::ChangeEquip, &listener, &Listener::OnChangeEquip);
    }

    ListHeroViewModel& Roster() { return *APIManager::Data().VmListHero; }
    // Gives the stored id by reference, so that a test can plant a choice of last time as well as
    // read the present one. 0 means that none was saved.
    std::int32_t& SavedId() { return FactoryStorage::Get<StorageUserInfo>()->Get().SelectedHeroId; }
    // Returns 0 while no hero is selected. Asking is not without effect: on an empty roster it
    // starts the loading.
    std::int32_t SelectedId() {
        auto hero = Roster().SelectedHero();
        return hero ? hero->HeroData->id : 0;
    }
    // The status holds for paths with a body of their own too, so the hero list fails as well.
    // Bodies stay as they are, and Fail(false) brings the former answers back.
    void Fail(bool fails) {
        server.Between([&] { answer.status = fails ? 500 : 200; });
    }

    struct Listener : engine::Watched {
        // Writes the new item before the one it replaces; an oldId of -1 means that nothing was
        // worn there.
        void OnChangeEquip(const ChangeEquipEventData& data) {
            heard += fmt::format("{} for {} ", data.equipmentId, data.oldId);
        }
        std::string heard;
    };

    static constexpr const char* listPath = "/v1/hero/my";
    Listener listener;
    std::string shown; // popups
};

std::shared_ptr<EquipmentDataModel> Item(std::int32_t id, EquipmentType type) {
    return std::make_shared<EquipmentDataModel>(EquipmentDataModel{.id = id, .equipment_type = type});
}

TEST(Roster, ThatCannotBeReadIsNoFault) {
    RosterRig rig;
    engine::FaultWatch faults;
    rig.Fail(true);
    // The cache is handed out at once, empty, without waiting for an answer.
    EXPECT_TRUE(rig.Roster().DictCachedHero().empty());
    rig.Run(1);
    APIManager::ClearLogout(); // tasks that failed unnoticed are reported when they go
    EXPECT_EQ(faults.Take(), "");
}

TEST(Roster, SelectsTheHeroOfTheLastTime) {
    struct Case {
        std::int32_t savedId;
        std::string savedHero; // what the server says of it
        std::int32_t selectedId;
    };
    const Case cases[] = {
        {3, R"({"id": 3, "owner_id": 7})", 3},
        {55, R"({"id": 55, "owner_id": 7})", 55}, // beyond the first page
        {55, R"({"id": 55, "owner_id": 8})", 2},  // another player's now
        {55, "null", 2},
        {0, "null", 2},
    };
    // A new rig for each case, so that neither the cache nor the selection of one case reaches the
    // next.
    for (const Case& each : cases) {
        RosterRig rig;
        rig.SavedId() = each.savedId;
        // This is the answer for paths that have none of their own, here the question about the
        // single saved hero. The list keeps its own answer. For id 55 and owner 8 the body says
        // that the hero is not player 7's, so the choice falls back to hero 2, which the list
        // marks as shown.
        rig.server.Between([&] { rig.answer.body = fmt::format(R"({{"data": {}}})", each.savedHero); });
        rig.Wait(rig.Roster().ReloadHeroList());
        EXPECT_EQ(rig.SelectedId(), each.selectedId) << each.savedHero;
        // A saved hero that is gone is no error to the player.
        EXPECT_EQ(rig.shown, "");
    }
}

TEST(Roster, LoadsByItselfAndSelectsAfterAFailure) {
    RosterRig rig;
    rig.SavedId() = 3;
    rig.Fail(true);
    EXPECT_EQ(rig.SelectedId(), 0);
    // The second question must not send a second request, which the count below proves.
    EXPECT_EQ(rig.SelectedId(), 0);
    rig.Run(2);
    EXPECT_EQ(rig.Count("/v1/hero/my?"), 1);
    rig.Fail(false);
    // The failed attempt doesn't block a later one, and the saved id has survived it, so hero 3 is
    // selected now.
    rig.Wait(rig.Roster().InitCacheHeroes());
    EXPECT_EQ(rig.SelectedId(), 3);
}

TEST(Roster, SelectsTheSavedHeroAsSoonAsItIsInTheCache) {
    RosterRig rig;
    rig.SavedId() = 3;
    EXPECT_EQ(rig.SelectedId(), 0);
    // The loop has not run since the question above, so hero 3 can come from this call alone and
    // not from the server.
    rig.Roster().AddHeroes({std::make_shared<HeroDataModel>(HeroDataModel{.id = 1}),
                            std::make_shared<HeroDataModel>(HeroDataModel{.id = 3})});
    EXPECT_EQ(rig.SelectedId(), 3);
}

TEST(Roster, AHeroWithoutARecordHasNothingAndRefusesChanges) {
    RosterRig rig;
    auto hero = std::make_shared<HeroInfoViewModel>();
    EXPECT_EQ(hero->GetLevelString("#FFF"), "");
    EXPECT_TRUE(hero->GetDictSetEquipVerified().empty());
    EXPECT_EQ(hero->Worn(EquipmentType::Ring), nullptr);
    // Taking off is harmless without a record, while putting on throws, since there is nothing to
    // hold the item.
    hero->TakeOff(EquipmentType::Ring);
    EXPECT_THROW(hero->Wear(Item(9, EquipmentType::Ring)), std::logic_error);
    EXPECT_THROW(rig.Wait(hero->PostLevelUpHero()), std::logic_error);
    EXPECT_THROW(rig.Wait(hero->PostRarityUpHero()), std::logic_error);
    EXPECT_THROW(rig.Wait(hero->PostSelectThisHero()), std::logic_error);
    // Unlike the requests above, this one reports its refusal in a popup and ends without an
    // exception.
    rig.Wait(hero->PostChangeWeapon(Item(9, EquipmentType::Weapon)));
    EXPECT_NE(rig.shown, "");
}

TEST(Roster, AReloadKeepsWhatListensToTheSelectedHero) {
    RosterRig rig;
    rig.Wait(rig.Roster().ReloadHeroList());
    auto hero = rig.Roster().SelectedHero();
    std::string heard;
    // The names are collected in one string, so that a notification too many shows up as well as a
    // missing one.
    rig.Roster().PropertyChanged.Add(&rig.Roster(), [&](auto&, std::string_view name) { heard.append(name) += " "; });
    rig.Wait(rig.Roster().ReloadHeroList());
    // The same object, not merely the same id: a reload updates the view models in place, and
    // whoever holds one stays connected.
    EXPECT_EQ(rig.Roster().SelectedHero(), hero);

    rig.Roster().SetSelectedHero(rig.Roster().DictCachedHero().find(3)->second);
    EXPECT_EQ(rig.SavedId(), 3);
    // Forgets what the reload and the selection have reported, so that only the two calls below
    // count.
    heard = "";
    hero->HeroDataOnPropertyChanged(); // no longer selected
    rig.Roster().SelectedHero()->HeroDataOnPropertyChanged();
    EXPECT_EQ(heard, "SelectedHeroOnPropertyChanged ");

    // An unreadable list makes the reload throw before the cache is touched, so the three heroes
    // stay.
    rig.Answer(RosterRig::listPath, "senseless");
    EXPECT_ANY_THROW(rig.Wait(rig.Roster().ReloadHeroList()));
    EXPECT_EQ(rig.Roster().DictCachedHero().size(), 3u);
}

TEST(Roster, AllHeroesWearWhatIsNoWeapon) {
    RosterRig rig;
    rig.Wait(rig.Roster().ReloadHeroList());
    int done = 0;
    auto wear = [&](std::int32_t id, EquipmentType type) {
        rig.Wait(rig.Roster().PostEquipItem(Item(id, type), [&] { done++; }));
    };
    wear(91, EquipmentType::Ring);
    wear(92, EquipmentType::Ring);
    wear(93, EquipmentType::Weapon); // is only swapped
    // The callback ran for the two rings but not for the weapon.
    EXPECT_EQ(done, 2);
    // One event for each ring, not one for each of the three heroes. The second ring names the
    // first as the one replaced.
    EXPECT_EQ(rig.listener.heard, "91 for -1 92 for 91 ");
    for (auto& [id, hero] : rig.Roster().DictCachedHero()) EXPECT_EQ(hero->Worn(EquipmentType::Ring)->id, 92) << id;

    rig.Fail(true);
    wear(94, EquipmentType::Boots);
    // A failed request doesn't call back; the player gets one popup instead.
    EXPECT_EQ(done, 2);
    EXPECT_EQ(rig.shown, "(500) Internal Server Error\n");
    rig.Fail(false);
    rig.Wait(rig.Roster().PostUnEquipItem(Item(92, EquipmentType::Ring)));
    for (auto& [id, hero] : rig.Roster().DictCachedHero()) EXPECT_TRUE(hero->HeroData->equipped.empty()) << id;
}

TEST(Roster, AnUpgradeSucceedsAlthoughTheInventoryCannotBeLoadedAnew) {
    RosterRig rig;
    rig.Wait(rig.Roster().ReloadHeroList());
    auto ring = Item(91, EquipmentType::Ring);
    rig.Wait(rig.Roster().PostEquipItem(ring));
    rig.Answer("/v1/equipment/rarity-up", R"({"data": {"id": 91, "equipment_type": "Ring", "rarity": 2}})");
    // Requests without an answer of their own can't be read from here on. The upgrade has its own,
    // so that only what follows it fails.
    rig.server.Between([&] { rig.answer.body = "senseless"; });
    int rarity = 0;
    rig.Wait(rig.Roster().PostUpgradeRarityItem(ring, {4, 5}, nullptr, [&](auto item) { rarity = item->rarity; }));
    EXPECT_EQ(rarity, 2);
    EXPECT_EQ(rig.shown, "");
    // The heroes take the ring from the upgrade's answer and need no reload for it.
    for (auto& [id, hero] : rig.Roster().DictCachedHero()) EXPECT_EQ(hero->Worn(EquipmentType::Ring)->rarity, 2) << id;
}

TEST(Roster, AFusionReachesAnotherHerosHandAndTheListWithoutAReload) {
    RosterRig rig;
    rig.Wait(rig.Roster().ReloadHeroList());
    const auto equipment = APIManager::Data().EquipmentViewModel;
    rig.server.Between(
        [&] { rig.answer.body = R"({"data": {"total": 3, "data": [{"id": 4}, {"id": 5}, {"id": 91}]}})"; });
    rig.Wait(equipment->GetListEquipmentDataModelAsync());
    const auto unselected = rig.Roster().DictCachedHero().begin()->second;
    // Put on directly, without a request, so that only this hero holds the weapon.
    unselected->Wear(Item(91, EquipmentType::Weapon));

    rig.Answer("/v1/equipment/rarity-up", R"({"data": {"id": 91, "equipment_type": "Weapon", "rarity": 2}})");
    rig.server.Between([&] { rig.answer.body = "senseless"; });
    rig.Wait(rig.Roster().PostUpgradeRarityItem(Item(91, EquipmentType::Weapon), {4, 5}, nullptr, {}));
    EXPECT_EQ(unselected->Worn(EquipmentType::Weapon)->rarity, 2);
    // Items 4 and 5 were used up, which leaves one of three. The list can't have come from the
    // server, whose answer is unreadable by now.
    ASSERT_EQ(equipment->DicEquipById().size(), 1u);
    EXPECT_EQ(equipment->DicEquipById().at(91)->rarity, 2);
}

TEST(Roster, ALevelUpSucceedsAlthoughTheProfileCannotBeFetched) {
    RosterRig rig;
    rig.Wait(rig.Roster().ReloadHeroList());
    rig.Answer("/v1/equipment/level-up", R"({"data": {"id": 91, "equipment_type": "Ring", "level": 2}})");
    // The level-up has an answer of its own and succeeds; the profile fetched after it can't be
    // read, which must neither stop the callback nor show a popup.
    rig.Answer("/v1/my/info", "senseless");
    int level = 0;
    rig.Wait(
        rig.Roster().PostLevelUpItem(Item(91, EquipmentType::Ring), nullptr, [&](auto item) { level = item->level; }));
    EXPECT_EQ(level, 2);
    EXPECT_EQ(rig.shown, "");
}

TEST(Roster, AnEventIsOpenToTheHeroesThatItNames) {
    RosterRig rig;
    EXPECT_TRUE(BaseEventModel().CanPlay());
    BaseEventModel event;
    event.ConditionIDs = {"a"};
    // heroId is compared with a hero's ingame_id, not with its id: 101002 is hero 2. An event
    // without ConditionIDs, as above, is open to everybody.
    event.ConditionsList = {{.id = "a", .heroId = 101002}, {.id = "b", .heroId = 101003}};
    EXPECT_FALSE(event.CanPlay()) << "no hero is known yet";
    rig.Wait(rig.Roster().ReloadHeroList());
    EXPECT_TRUE(event.CanPlay());
    event.ConditionIDs = {"b"};
    // The player owns hero 101003 too, but hero 2 is the selected one, and that is what counts.
    EXPECT_FALSE(event.CanPlay());
}

TEST(Hero, KeepsWhatItWearsWhateverTheServerAnswers) {
    RosterRig rig;
    rig.Wait(rig.Roster().ReloadHeroList());
    auto hero = rig.Roster().SelectedHero();
    rig.Wait(hero->PostChangeWeapon(Item(81, EquipmentType::Weapon)));
    rig.Wait(hero->PostChangeWeapon(Item(82, EquipmentType::Weapon)));
    rig.Wait(hero->PostChangeWeapon(Item(83, EquipmentType::Boots))); // refused
    EXPECT_EQ(rig.listener.heard, "81 for -1 82 for 81 ");

    // The answer raises the level but claims that nothing is worn. The hero takes the 8 and keeps
    // weapon 82.
    rig.server.Between([&] { rig.answer.body = R"({"data": {"id": 2, "level": 8, "equipped": []}})"; });
    rig.Wait(hero->PostLevelUpHero());
    EXPECT_EQ(hero->HeroData->level, 8);
    EXPECT_EQ(hero->Worn(EquipmentType::Weapon)->id, 82);
}

} // namespace
