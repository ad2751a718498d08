/*
 * Checks how the bag lists, sorts and marks belongings, and what extracting, opening packs and
 * random tapping do to the account. The fixture enters the lobby first; the tests then change the
 * account at the local server, open the bag and compare the grid's entries with what they expect
 * or what the server holds. Refusals and slow answers are staged per path and last until the
 * server recovers. The last test hears requests on the server's thread, queues them and checks
 * them during the game's own frames.
 */
#include "engine/ui/Screen.h"
#include "game/content/progression/EquipService.h"
#include "game/content/rows/GameItem.h"
#include "game/meta/heroes/inventory/InventoryWindow.h"
#include "game/meta/heroes/inventory/ItemInfoPanels.h"
#include "game/meta/heroes/screens/FuseItemPanel.h"
#include "game/meta/shop/rewards/RewardCollectedPopup.h"
#include "localserver/Belongings.h"
#include "tests/game/meta/LobbyRig.h"

#include <mutex>
#include <set>

using namespace engine;
using namespace game;

namespace {

// These are content ids, shared by all items of a kind. A single piece of equipment is told apart
// by its saved id instead.
constexpr int matchlock = 201001, armor = 231001, boots = 241001, backpack = 211001;
constexpr int gold = 401002, gems = 402001, starIron = 301002, cocoon = 301003, crate = 712001;

/// A guest with a worn weapon, three materials and two baskets.
struct Inventory : testing::Test, LobbyRig {
    Inventory() { EnterLobby(); }

    void Give(const localserver::Things& things) {
        localserver::ChangePlayer(play, server,
                                  [&](auto& world, auto& account) { localserver::Give(world, account, things); });
    }
    // Steps that only check something also cost 0.3 seconds, which matters in tests that race
    // against a delayed answer.
    void Steps(std::initializer_list<const char*> steps) {
        for (const char* step : steps) {
            play.Step(step);
            play.Run(0.3);
        }
    }
    void OpenBag() { Steps({"tap tabBag", "wait InventoryWindow", "run 0.5"}); }
    // The bag must be open, because the result of the search is dereferenced unchecked. Entries()
    // refers into this window, so don't keep its result beyond the window's life.
    InventoryWindow& Window() { return *FindFirst<InventoryWindow>(); }
    const std::vector<InventoryEntry>& Entries() { return Window().gridView->Items(); }
    // Scroll a far entry into view first: the grid has cells only for what it currently displays,
    // and the tap needs the cell's place on the canvas.
    void TapEntry(int index) {
        play.TapAt(Window().gridView->CellAt(index)->GetObject().rect->CanvasArea().Center());
        play.Run(0.1);
    }
    /// The content ids of the entries that aren't empty.
    std::vector<int> Listed() {
        std::vector<int> ids;
        for (const InventoryEntry& entry : Entries()) {
            if (entry->IsEmpty()) continue;
            ids.push_back(entry->EquipmentSaveData ? entry->EquipmentSaveData->ingame_id : entry->gameItemId);
        }
        return ids;
    }
    // Gives places in the whole list rather than ids, so two items of one kind stay distinct and
    // marks that are scrolled out of sight count too.
    std::vector<int> Chosen() {
        std::vector<int> places;
        for (int i = 0; i < std::ssize(Entries()); i++) {
            if (Entries()[i]->IsChoose) places.push_back(i);
        }
        return places;
    }
    // Keyed by the saved id, so comparing two of these maps reveals a changed level as well as a
    // missing or an extra item.
    std::map<int, int> LevelsAtServer() {
        std::map<int, int> levels;
        ChangeAccount([&](auto& account) {
            for (const auto& item : account.equipment) levels[item.id] = item.level;
        });
        return levels;
    }
};

using Ids = std::vector<int>;

TEST_F(Inventory, ListsWornThenBestEquipmentThenStacksAndFillsUp) {
    Give({{armor, 1, 1}, {boots, 1, 3}, {crate, 1}});
    // Place 0 holds the guest's own weapon, so place 1 is the armor given first. At level 5 it
    // leads the boots by level, while the boots lead by rarity.
    ChangeAccount([](auto& account) { account.equipment[1].level = 5; });
    OpenBag();
    EXPECT_EQ(Listed(), (Ids{matchlock, boots, armor, 301001, starIron, cocoon, 701001, crate}));
    EXPECT_EQ(Entries().size(), 24u);
    TapEntry(10); // an empty one
    // The worn weapon is chosen on opening, and a tap on a filler entry doesn't take the choice
    // away. The eight belongings are padded to 24 entries.
    EXPECT_EQ(Chosen(), Ids{0});
    Steps({"shows EquipInfoInInventoryPanel", "shows \"Item owned 8\"", "tap btnSort", "tap sortLevel"});
    EXPECT_EQ(Listed()[1], armor);
    Steps({"tap filterBoots"});
    EXPECT_EQ(Listed(), Ids{boots});
    Steps({"tap filterItems", "shows NormalItemInfoPanel", "tap btnExtract", "hides filterItems", "hides btnSort"});
    // Extraction lists equipment even though the item filter was on, and leaves out the worn
    // weapon. The sort by level still holds, so the armor comes first.
    EXPECT_EQ(Listed(), (Ids{armor, boots}));
    Steps({"key back", "wait tabBag", "run 1"});
    OpenBag();
    // Closing the bag forgets the sort, the filter and the extraction mode.
    Steps({"shows \"Sort by Rarity\"", "shows btnExtract", "shows \"Item owned 8\""});
}

TEST_F(Inventory, ANewItemOpensOnceTheServerKnowsAndTheLatestTapWins) {
    Give({{backpack, 1}});
    OpenBag();
    // While the server can't record that the backpack was seen, the tap changes nothing: the
    // choice and the dots stay, and no notice bothers the player.
    server.Disturb("v1/equipment/update", {.status = 500});
    TapEntry(1);
    EXPECT_EQ(Chosen(), Ids{0});
    Steps({"shows filterBackpack/dot", "shows filterAll/dot", "hides \"Notice\""});

    server.Recover();
    // The answer for entry 1 arrives after entry 2 was tapped. It still clears the dots, but it
    // must not pull the choice back.
    server.Disturb("v1/equipment/update", {.delay = 1});
    TapEntry(1);
    TapEntry(2);
    Steps({"run 2", "shows NormalItemInfoPanel", "hides filterBackpack/dot", "hides filterAll/dot"});
    EXPECT_EQ(Chosen(), Ids{2});
}

TEST_F(Inventory, ChoicesFollowTheirItemsThroughScrolling) {
    Give({{armor, 40}, {boots, 40}});
    OpenBag();
    // Serves as the expected state: the test edits this copy alongside its actions and compares it
    // with the server at the end.
    auto levels = LevelsAtServer();
    const auto scrollTo = [this](int index) {
        Window().gridView->JumpTo(index);
        play.Run(0.1);
    };
    TapEntry(3);
    // The id is noted before the raise, which happens while the item is scrolled away. The cells
    // around entry 60 must neither show its mark nor have their own items raised.
    levels[Entries()[3]->EquipmentSaveData->id]++;
    scrollTo(60);
    Steps({"tap btnRaise", "wait \"Level 2/10\"", "run 0.5", "hides grid/chosen"});
    for (const InventoryEntry& entry : Entries()) {
        if (const auto& item = entry->EquipmentSaveData) EXPECT_EQ(item->level, levels[item->id]);
    }

    Steps({"tap btnExtract"});
    for (int index : {0, 7, 61, 7}) { // the second tap takes a mark back
        scrollTo(index);
        play.Run(0.4); // quick taps at one place would be one tap
        TapEntry(index);
    }
    // The second tap on 7 took its mark back, leaving 0 and 61. This has to be an assertion that
    // stops the test, because the expected state is built from these places.
    ASSERT_EQ(Chosen(), (Ids{0, 61}));
    for (int index : Chosen()) levels.erase(Entries()[index]->EquipmentSaveData->id);
    // The first confirmation is dismissed with the back key and must cost nothing. Only the second
    // one goes through.
    Steps({"tap btnTakeApart", "key back", "tap btnTakeApart", "tap \"Confirm\"", "wait RewardCollectedPopup"});
    EXPECT_EQ(LevelsAtServer(), levels);
    EXPECT_EQ(Chosen(), Ids{});
}

TEST_F(Inventory, ARefusedExtractionKeepsItsMarksAndAnAcceptedOneSurvivesAFailedReload) {
    Give({{armor, 1}, {boots, 1}});
    OpenBag();
    Steps({"tap btnExtract"});
    TapEntry(0);
    server.Disturb("v1/equipment/extract", {.status = 500});
    // After the refusal the back key closes the notice, so that the same mark can be used for the
    // second try.
    Steps({"tap btnTakeApart", "tap \"Confirm\"", "run 0.5", "shows \"Notice\"", "key back"});
    EXPECT_EQ(Chosen(), Ids{0});

    server.Recover();
    // The extraction itself succeeds here and only the reloads after it fail. The armor must
    // therefore leave the list without fresh data from the server.
    for (const char* reload : {"v1/equipment/my", "v1/my/info"}) server.Disturb(reload, {.status = 500});
    Steps({"tap btnTakeApart", "tap \"Confirm\"", "wait RewardCollectedPopup", "hides \"Notice\""});
    EXPECT_EQ(Listed(), Ids{boots});
}

TEST_F(Inventory, TheExtractionPanelCountsEachItemOnce) {
    const EquipmentDataModel first{.id = 1, .ingame_id = armor, .level = 4, .rarity = 2};
    const EquipmentDataModel second{.id = 2, .ingame_id = boots, .level = 7, .rarity = 1};
    // Asks the game's own rule for the amount, so the expectations follow the content tables. An
    // item that returns no cocoons counts as 0.
    const auto cocoonsOf = [](const EquipmentDataModel& item) {
        for (const auto& [material, count] : EquipService::DetachItems(item.ingame_id, item.level, item.rarity)) {
            if (material->ID == cocoon) return count;
        }
        return 0;
    };
    const auto shown = [this] { return play.TextOf("returned/material[1]"); }; // gold has the higher id
    ExtractItemPanel& panel = *PanelM::Open<ExtractItemPanel>();
    // The first item is added twice but may count once. Removing it twice below must likewise
    // subtract it once.
    for (const auto& item : {first, second, first}) panel.Add(item);
    play.Run(0.1);
    EXPECT_EQ(shown(), std::to_string(cocoonsOf(first) + cocoonsOf(second)));
    for (int twice = 0; twice < 2; twice++) panel.Remove(first);
    EXPECT_EQ(shown(), std::to_string(cocoonsOf(second)));
    panel.Remove(second);
    play.Hides("returned/material");

    using Lines = RewardCollectedPopupProperties::Pairs;
    // Equal ids are summed and the higher id comes first: 2 and 3 of id 5 become 5, listed after
    // id 9.
    EXPECT_EQ(GetItemFromExtraction({{{5, 2}, {5, 3}, {9, 1}}}), (Lines{{9, 1}, {5, 5}}));
    // The two cocoon entries merge into 5, while the armor's count of 2 becomes two separate lines
    // that each carry its third value, 3. The hero goes to a list of its own, and id 7 ends up in
    // none of them.
    const OpenBoxReward rewards[]{{cocoon, 2}, {armor, 2, 3}, {cocoon, 3}, {101002, 1}, {7, 1}};
    const auto sorted = PackNormalItemInfoPanel::SortRewards(rewards);
    EXPECT_EQ(sorted.items, (Lines{{cocoon, 5}}));
    EXPECT_EQ(sorted.equipments, (Lines{{armor, 3}, {armor, 3}}));
    EXPECT_EQ(sorted.heroes, Ids{101002});
}

TEST_F(Inventory, ThePickerWrapsAndOpensNoMoreThanItOffers) {
    Give({{crate, 21}});
    OpenBag();
    Steps({"tap filterItems", "tap grid/cell[4]", "tap btnOpen", "key back", "hides PickQuantityPanel", "tap btnOpen"});
    // Of 21 packs at most 20 can be opened at once. One more than 20 wraps to 1, one less than 1
    // wraps to 20, and typed numbers are held between 1 and 20.
    const std::pair<const char*, const char*> amounts[]{{"run 0", "20"},
                                                        {"tap amount/btnAdd", "1"},
                                                        {"tap btnSub", "20"},
                                                        {"type ipfQuantity 0", "1"},
                                                        {"type ipfQuantity 99", "20"}};
    for (const auto& [step, amount] : amounts) {
        Steps({step, "tap \"How many?\""});
        EXPECT_EQ(play.TextOf("ipfQuantity"), amount) << step;
    }
    server.Disturb("v1/my/info", {.status = 500}); // the packs are gone all the same
    // Opening 20 of the 21 leaves one, and a single pack opens without asking for an amount. That
    // makes two requests in all.
    Steps({"type ipfQuantity 99", "tap btnSelect", "wait RewardCollectedPopup", "run 2", "key back", "run 0.5",
           "tap grid/cell[4]", "shows \"Own: 1\"", "tap btnOpen", "hides PickQuantityPanel",
           "wait RewardCollectedPopup"});
    EXPECT_EQ(std::ranges::count(Listed(), crate), 0);
    EXPECT_EQ(std::ranges::count(Requests(), "POST v1/box/open"), 2);
}

/// Holds each request that costs something against what the screens show while it is sent.
class SpendingWatch : public Component {
public:
    // Also the delay the test gives each spending path, so two payments closer together than this
    // mean that the second went out before the first was answered.
    static constexpr double answerSeconds = 1.5;
    std::map<std::string, int> sent;

    // Only queues the request, because the checks read the scene and have to run within the game's
    // frames.
    void Hear(const HttpRequest& request) {
        const std::scoped_lock lock(mutex);
        heard.push_back(request);
    }
    void OnLateFrame() override {
        const std::scoped_lock lock(mutex);
        for (const HttpRequest& request : std::exchange(heard, {})) Check(request);
    }

private:
    // Reads the marks from the screen where it can. An open fusion panel counts before the bag,
    // with its main card and two copies. In the bag a visible cell is asked for its own mark and
    // item, so a reused cell with a stale mark would be noticed; an entry without a cell falls
    // back on its data.
    static std::set<int> Marked() {
        std::set<int> ids;
        if (const auto* fusion = FindFirst<FuseItemPanel>()) {
            for (const auto& card : {fusion->mainMat, fusion->subMat[0], fusion->subMat[1]})
                ids.insert(card->SavedData->id);
        } else if (const auto* bag = FindFirst<InventoryWindow>()) {
            for (int i = 0; i < bag->gridView->Count(); i++) {
                const auto* cell = static_cast<InventoryCell*>(bag->gridView->CellAt(i));
                const InventoryEntry& entry = bag->gridView->Items()[i];
                if (cell ? cell->imgChoose->IsActive() : entry->IsChoose)
                    ids.insert((cell ? cell->heroEquipItem->SavedData : entry->EquipmentSaveData)->id);
            }
        }
        return ids;
    }
    void Check(const HttpRequest& request) {
        const std::string action = request.url.substr(request.url.rfind('/') + 1);
        if (!std::set<std::string>{"level-up", "rarity-up", "extract", "open", "buy"}.contains(action)) return;
        // Counted by the full url, which keeps the level-ups of heroes and of equipment apart
        // although both end in the same action.
        sent[request.url]++;
        EXPECT_GE(Time::UnscaledNow() - lastPayment, answerSeconds) << request.url << " before the last answer";
        lastPayment = Time::UnscaledNow();
        const Json body = Json::Parse(request.body);
        // Only bundles whose id starts with "hero" may be bought just once; others may be bought
        // repeatedly.
        if (const auto bundle = action == "buy" ? body["bundle_id"].To<std::string>() : ""; bundle.starts_with("hero"))
            EXPECT_TRUE(heroesBought.insert(bundle).second) << bundle << " is bought again";
        for (const char* list : {"equipment_ids", "burn_equipment_ids"}) {
            if (body[list].IsAbsent()) continue;
            for (int id : body[list].To<std::vector<int>>()) {
                EXPECT_TRUE(Marked().contains(id)) << request.url << " burns unmarked " << id;
                // The set lasts for the whole test, so an id that was burnt in one errand may not
                // turn up in a later one either.
                EXPECT_TRUE(burnt.insert(id).second) << request.url << " burns " << id << " again";
            }
        }
    }

    std::mutex mutex; // requests are heard on the server's thread
    std::vector<HttpRequest> heard;
    std::set<int> burnt;
    std::set<std::string> heroesBought;
    // Starting at -1 lets the first payment pass as soon as the clock has reached 0.5 seconds.
    double lastPayment = -1;
};

TEST_F(Inventory, AMonkeyNeverBurnsWhatIsNotMarkedAndNeverPaysTwice) {
    Give({{matchlock, 20}, {armor, 25}, {crate, 900}, {gold, 900000}, {starIron, 900}, {cocoon, 900}, {301001, 900}});
    Give({{gems, 90000}});
    auto& watch = Screen::Create("Watch").GetObject().AddComponent<SpendingWatch>();
    // The callback holds a reference to the component, so it is replaced at the end of the test,
    // before the component can go.
    server.Watch([&watch](const HttpRequest& request) { watch.Hear(request); });
    for (const char* path : {"equipment/extract", "equipment/level-up", "equipment/rarity-up", "hero/level-up",
                             "hero/rarity-up", "box/open", "shop/buy"})
        server.Disturb(std::string("v1/") + path, {.delay = SpendingWatch::answerSeconds});
    // Hiding the parts of these two keeps the random taps from leaving through them.
    for (const char* wayOut : {"MainMenuWindow", "HeaderBarPanel"}) {
        for (SceneObject* part : play.Find(wayOut).Children()) part->SetActive(false);
    }
    play.Step("seed 1");
    play.frameLength = 0.05;

    // Gives up the rest of its steps at the first failure. The errand simply gets another round.
    const auto tryTo = [this](const std::vector<const char*>& steps) {
        try {
            for (const char* step : steps) {
                play.Step(step);
                play.Run(0.3);
            }
        } catch (const PlayFailure&) { // something is in the way, such as the loading screen
        }
    };
    struct Errand {
        std::string url;
        std::vector<const char*> lead, finish;
    };
    // The first errand marks entries 1 and 8 and then takes 1 back, so an extraction that still
    // burnt entry 1 would be caught.
    const Errand errands[]{
        {"/v1/equipment/extract",
         {"open InventoryWindow", "tap btnExtract", "tap grid/cell[1]", "tap grid/cell[8]", "tap grid/cell[1]"},
         {"tap btnTakeApart", "tap \"Confirm\""}},
        {"/v1/equipment/rarity-up",
         {"open InventoryWindow", "tap btnFuse", "tap copies/cells[0]", "tap copies/cells[1]"},
         {"tap btnFusion"}},
        {"/v1/equipment/level-up", {"open HeroSelectionWindow", "tap slotWeapon"}, {"tap btnRaise"}},
        {"/v1/box/open",
         {"open InventoryWindow", "tap filterItems", "tap grid/cell[4]"},
         {"tap btnOpen", "tap btnSelect"}},
        {"/v1/hero/level-up", {"open HeroSelectionWindow", "tap tabUpgrade"}, {"tap btnLevelUp"}},
        {"/v1/shop/buy", {"open UnlockHero", "tap btnPrevious", "tap btnBuy"}, {"tap btnConfirm"}},
    };
    // The monkey gets its turns halfway through each errand, and again while the server takes its time.
    for (const Errand& errand : errands) {
        // Stops after three requests for the url, or after 20 rounds if the taps keep spoiling the
        // errand. One request is enough to pass the check below.
        for (int round = 0; round < 20 && watch.sent[errand.url] < 3; round++) {
            for (const auto& panel : PanelM::OpenPanels()) panel->TurnOff();
            tryTo({"key back"});
            tryTo(errand.lead);
            if (round % 2) play.Step("monkey 12");
            // The second pass repeats the paying taps while the first answer is still held back,
            // which is when a double payment would happen.
            for (int impatient = 0; impatient < 2; impatient++) tryTo(errand.finish);
            play.Step("monkey 20");
            play.Run(1);
        }
        EXPECT_GT(watch.sent[errand.url], 0) << errand.url;
    }
    server.Watch({});
}

} // namespace
