#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/ui/Screen.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/CharacterStatsData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/SpellData.h"
#include "game/content/rows/StatDefinition.h"
#include "game/core/UINameType.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/events/InventoryEventData.h"
#include "game/meta/heroes/detail/PanelHeroDetailEquip.h"
#include "game/meta/heroes/detail/PanelHeroInfo.h"
#include "game/meta/heroes/detail/PanelHeroInventory.h"
#include "game/meta/heroes/detail/TabGroupHeroInfo.h"
#include "game/meta/heroes/detail/Trays.h"
#include "game/meta/heroes/screens/HeroSkillSheet.h"
#include "game/meta/heroes/screens/HeroUpgradeSheet.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "tests/game/meta/LobbyRig.h"

using namespace engine;
using namespace game;

namespace {

/// The screen that holds all parts of a hero's details, over the lobby of a player with a hero of level 9 in gear.
struct HeroDetailArea : testing::Test, Watched, LobbyRig {
    HeroDetailArea() {
        EnterLobby();
        Steps({"give 201002 1", "hero 101001 9", "give 231001 1", "tap tabBag", "run 1", "key back", "run 1"});
        area =
            &Instantiate(*Assets::Load<SceneObject>("UI/HeroDetailArea"), &Screen::Create("Details", 10).GetObject());
        The<TabGroupHeroInfo>().Initialize();
        The<TabGroupHeroInfo>().Open();
        play.Run(0.1);
    }
    template <class T>
    T& The() {
        return *area->GetInChildren<T>(true);
    }
    void Steps(std::initializer_list<const char*> steps) {
        for (const char* step : steps) {
            play.Step(step);
            play.Run(0.2);
        }
    }
    static std::shared_ptr<HeroInfoViewModel> Hero() { return APIManager::Data().VmListHero->SelectedHero(); }
    static HeroEquipmentItem::Item Owned(int row) {
        const auto& items = UserInventoryManager::Instance().EquipInventoryData.EquipDataModels();
        return *std::ranges::find(items, row, [](const auto& item) { return item->ingame_id; });
    }

    void OnChangeEquip(const ChangeEquipEventData& change) { formerItems.push_back(change.oldId); }
    void OnAttribution(const BaseAttributionEventData& event) {
        if (event.eventName.starts_with("first_level")) milestones.push_back(event.eventName);
    }

    Ref<SceneObject> area;
    std::vector<std::string> milestones;
    std::vector<int> formerItems;
};

TEST_F(HeroDetailArea, ShowsOneTabAtATimeWithTheSelectedHero) {
    auto& info = The<PanelHeroInfo>();
    EXPECT_EQ(info.txtLevel->text, "Level 9/<color=#B5ACA1>10");
    const std::vector<Stat> inRuns = Hero()->GetFinalStatListCalculated();
    Start(info.OpenWithParam(Hero()->HeroData));
    play.Run(0.1);
    for (const Stat& stat : inRuns) EXPECT_FLOAT_EQ(info.GetStatByID(stat.StatData().ID)->Total(), stat.Total());
    info.isGalleryInfo = true;
    info.Open();
    EXPECT_LT(info.GetStatByID(inRuns[0].StatData().ID)->Total(), inRuns[0].Total());

    Steps({"tap tabInventory", "hides infoPanel", "shows gearPanel"});
    const auto cards = The<PanelHeroInventory>().equipContainer->GetAllInChildren<HeroEquipmentItem>();
    EXPECT_EQ(cards.size(), 20u);
    EXPECT_NE(The<PanelHeroInventory>().SecondEquip()->GetComponent<HeroEquipmentItem>()->SavedData->equipment_type,
              EquipmentType::Weapon);
    The<TabGroupHeroInfo>().Open();
    Steps({"shows infoPanel", "hides gearPanel"});

    area->SetActive(false);
    auto stats = std::make_shared<HeroMoreDetailWindowProperties>();
    const StatDefinition speed{.CodeName = "SPD", .ValueFormat = StatValueFormat::Float, .Max = 99};
    stats->stats.emplace_back(speed, BaseTotalCalculator, 12.500001f);
    SpecialExtensionUI::ShowAfWindow(UINameType::HeroMoreDetailWindow, stats);
    Steps({"wait \"12.5\""});
    play.Shows("SPD");
}

TEST_F(HeroDetailArea, TheHeroBlockUpgradesWithoutTheServer) {
    The<HeroDetailComponent>().SetHeroData(Hero()->CharacterData(), Hero()->CharacterStatData(), {});
    auto& bag = UserInventoryManager::Instance().UserInventory;
    const std::size_t requestsBefore = Requests().size();
    bag.RemoveItem(301001, 9999);
    Steps({"tap tabUpgrade", "tap buttonLevelup", "shows \"Level 9/10\""});
    for (int material : {301001, 401002, 402001}) bag.AddItem(material, 99999);
    Steps({"tap buttonLevelup", "shows \"Level 10/10 Max\"", "hides buttonLevelup", "tap buttonUpgrade",
           "shows \"Level 10/15\""});
    EXPECT_EQ(Requests().size(), requestsBefore);
}

TEST_F(HeroDetailArea, TheStepPanelLevelsAtTheServerAndReportsOnlyEveryTenthLevel) {
    Steps({"give 401002 5000", "give 301001 100"});
    APIEventManager::TrackingDispatcher().RegisterListener(
        TrackingEventID::AttributionEvent, static_cast<HeroDetailArea*>(this), &HeroDetailArea::OnAttribution);
    The<PanelHeroUpgrade>().Open();
    Steps({"run 0.1", "tap stepPanel/btnLevelUp", "run 1", "tap stepPanel/btnUpgrade", "run 1",
           "tap stepPanel/btnLevelUp", "run 1"});
    EXPECT_EQ(Hero()->HeroData->level, 11);
    EXPECT_EQ(std::ranges::count(Requests(), "POST v1/hero/level-up"), 2);
    EXPECT_EQ(milestones, std::vector<std::string>{"first_level10_anyhero"});
}

TEST_F(HeroDetailArea, TheSpellPanelWritesACooldownInItsShortestForm) {
    SpellData spell = *ContentManager::Instance()->GetSpellData(Hero()->CharacterData()->ActiveSpellsID.at(0));
    auto& panel = The<PanelHeroDetailSkill>();
    panel.Open();
    for (const auto& [seconds, text] : {std::pair{2.5f, "<sprite=2> 2.5"}, {5.0f, "<sprite=2> 5"}}) {
        spell.Cooldown = seconds;
        panel.Init(spell, The<TabGroupHeroInfo>().GetTransform().Position());
        EXPECT_EQ(panel.txtCooldown->text, text);
    }
}

TEST_F(HeroDetailArea, TheEquipmentPanelOffersWhatFitsAndOutlivesAFailedReload) {
    auto& panel = The<PanelHeroDetailEquip>();
    const auto show = [&](int row) {
        panel.Open();
        panel.Init(*Owned(row));
        play.Run(0.1);
    };
    APIEventManager::Dispatcher().RegisterListener(EventID::ChangeEquip, this, &HeroDetailArea::OnChangeEquip);
    show(201001);
    Steps({"hides btnSwap", "hides btnUnEquip"});
    show(201002);
    Steps({"hides btnEquip", "tap btnSwap", "gone equipPanel"});

    server.Disturb("v1/hero", {.status = 500});
    show(231001);
    Steps({"tap btnRaise", "wait \"Level 2/10\"", "run 0.5", "tap btnEquip", "gone equipPanel", "hides \"Notice\""});
    show(231001);
    Steps({"hides btnEquip", "tap btnUnEquip", "gone equipPanel"});
    ASSERT_EQ(formerItems.size(), 3u);
    EXPECT_EQ(formerItems[0], Owned(201001)->id);
    EXPECT_EQ(formerItems[2], -1);

    panel.Open();
    panel.InitForInventory(Owned(231001));
    Steps({"shows btnRaise", "hides btnEquip", "hides equipPanel/btnClose"});
}

TEST_F(HeroDetailArea, TheTrayListsWhatIsEquippedFirstAndSelectsOneCell) {
    std::vector<const EquipmentData*> rows{nullptr};
    for (int id : {201002, 221001, 241001, 231001, 251001, 211001, 201001})
        rows.push_back(ContentManager::Instance()->GetEquipmentData(id));
    auto& tray = The<HeroInventoryTray>();
    tray.IsItemEquipped = [](int id) { return id == 251001; };
    tray.onItemSelected.Add(this, [this](HeroInventoryItemCell& cell) {
        The<HeroItemDetailTray>().SetData(*cell.cellData->data, cell.cellData->isEquipped);
    });
    tray.LoadData(rows);
    tray.SetEquippedItem(211001, true);
    The<HeroEquippedItemTray>().SetEquipmentsData({rows[1], rows[2], rows[3], rows[4], rows[5]});
    play.Run(0.1);
    ASSERT_EQ(tray.Count(), 7);
    EXPECT_GT(tray.PlaceOf(6), tray.PlaceOf(5)); // alone in the third row
    EXPECT_EQ(tray.Items()[0]->data->ID, 211001);
    EXPECT_EQ(tray.Items()[1]->data->ID, 251001);

    Steps({"tap tray/card[0]", "hides buttonEquip", "tap tray/card[2]", "shows buttonEquip"});
    EXPECT_EQ(play.FindAll("tray/selected").size(), 1u);
    EXPECT_EQ(play.TextOf("textItemName"), rows[1]->Name);
    Steps({"tap tray/card[2]", "hides tray/selected"});
}

} // namespace
