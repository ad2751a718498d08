/*
 * Checks the screen that is made up for a window class without a layout: its reflected fields are
 * filled with controls, whose labels come from the field names. The first test loads such a window
 * by path, puts a copy on a screen and uses it through its visible texts as a player would. The
 * second checks the rules for labels on their own.
 */
#include "engine/assets/Wireframe.h"
#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/App.h"
#include "engine/core/Scenes.h"
#include "engine/play/Play.h"
#include "engine/ui/Button.h"
#include "engine/ui/Display.h"
#include "engine/ui/Dropdown.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Screen.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"

using namespace engine;

namespace {

class BagWindow;

struct BagCell : Component {
    Ref<Image> imgIcon;
    Ref<Text> txtName;
    Ref<Button> btnUse;
    Ref<BagWindow> window;
    // Refers to its own class, so filling fields without a stop would never end. The test expects
    // this one to stay empty in bestItem.
    Ref<BagCell> next;
    REFLECT(BagCell, imgIcon, txtName, btnUse, window, next)
};

/// A list of the game's own, which copies its cells from a template.
struct BagList : ScrollView {
    Ref<Component> selfMade; // too general to be made
    Ref<BagCell> cellPrefab;
    REFLECT_DERIVED(BagList, ScrollView, selfMade, cellPrefab)
};

enum class BagTab { Weapons, Potions };
REFLECT_ENUM(BagTab, Weapons, Potions)

class BagWindow : public Component {
public:
    int slots = 30;
    Ref<Button> btnClose;
    Ref<Text> txtHeroName;
    Ref<Text> goldText;
    Ref<Image> heroImage;
    Ref<Slider> sldWeight;
    Ref<Toggle> tglShowAll;
    Ref<InputField> ipfSearch;
    Ref<Dropdown> sortBy;
    Ref<Button> btnSort, btnBuyMore, btnSellAll;
    Ref<BagCell> bestItem;
    // A button is expected under the key Potions, its object named after field and key: "Tabs
    // Potions".
    std::map<BagTab, Ref<Button>> tabs;
    // Starts empty and gives no hint of a length; the test expects five images.
    std::vector<Ref<Image>> stars;
    Ref<BagList> lstItems;
    Ref<SceneObject> rewards;
    REFLECT(BagWindow, slots, btnClose, txtHeroName, goldText, heroImage, sldWeight, tglShowAll, ipfSearch, sortBy,
            btnSort, btnBuyMore, btnSellAll, bestItem, tabs, stars, lstItems, rewards)
};

TEST(Wireframe, OpensAScreenWithoutALayout) {
    App app{{.virtualTime = true}};
    // Registered before the load, which has to make a BagWindow along with the cells and the list
    // its fields refer to.
    classes->Add<BagCell>();
    classes->Add<BagList>();
    classes->Add<BagWindow>();

    Screen& screen = Screen::Create("screen");
    Ref<BagWindow> original = Assets::Load<BagWindow>("UI/Windows/BagWindow");
    ASSERT_TRUE(original);
    BagWindow& window = Instantiate(*original, &screen.GetObject());
    int uses = 0;
    // Added to the copy on the screen, which is the one that gets the tap below.
    window.bestItem->btnUse->onClick.Add(&window, [&uses] { ++uses; });
    window.txtHeroName->text = "Ánh Tuyết";

    Play play;
    play.Run(0.1);
    play.Shows("Hero Name");
    play.Shows("Ánh Tuyết");
    // The field btnUse is labelled "Use", so the tap by that text reaches the listener above.
    play.Tap("Use");
    EXPECT_EQ(uses, 1);

    EXPECT_EQ(window.tabs[BagTab::Potions]->Name(), "Tabs Potions");
    EXPECT_EQ(window.stars.size(), 5u);
    EXPECT_TRUE(window.rewards);
    // Compares with the copy, so the reference must have moved from the original to the new
    // window.
    EXPECT_EQ(window.bestItem->window, &window) << "parts know the screen around them";
    EXPECT_FALSE(window.bestItem->next) << "a class that contains itself ends";
    ASSERT_TRUE(window.lstItems->cellPrefab);
    // The button of the new cell must lie below that cell; a reference still leading into the
    // template would fail here.
    BagCell& cell = Instantiate(*window.lstItems->cellPrefab, &window.lstItems->Content()->GetObject());
    EXPECT_TRUE(cell.btnUse && cell.btnUse->GetObject().IsBelow(cell.GetObject()));
    EXPECT_GT(cell.GetObject().rect->Height(), 200) << "lists ask templates for their size";
    EXPECT_EQ(Assets::Load<SceneObject>("Controllers/BagCell")->Children().size(), 0u) << "no screen";
}

TEST(Wireframe, FieldNamesBecomeLabels) {
    struct Case {
        const char* field;
        const char* label;
    };
    // A type word is dropped at either end, as in btnClose and goldText, but a field that consists
    // of nothing else keeps it. Capitals in a row stay together, and digits become a word of their
    // own: x10 gives "X 10".
    for (auto [field, label] : {Case{"btnClose", "Close"},
                                {"txtHeroName", "Hero Name"},
                                {"_closeButton", "Close"},
                                {"goldText", "Gold"},
                                {"btn_buy_x10", "Buy X 10"},
                                {"text", "Text"},
                                {"ShopWindow", "Shop"},
                                {"objectives", "Objectives"},
                                {"totalHP", "Total HP"},
                                {"Slots 1", "Slots 1"}}) {
        EXPECT_EQ(Wireframe::LabelOf(field), label) << field;
    }
}

} // namespace
