#include "engine/assets/Assets.h"
#include "engine/assets/Instantiate.h"
#include "engine/draw/Canvas.h"
#include "engine/play/Play.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"
#include "game/backend/clients/APIGame.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/WindowEventData.h"
#include "game/session/APIData.h"
#include "game/session/MyInfoViewModel.h"
#include "game/ui/UiClasses.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/BaseMenuWindowProperties.h"
#include "game/widgets/WidgetClasses.h"
#include "game/widgets/header/HeaderBarPanel.h"
#include "game/widgets/header/WindowHeaderBar.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

struct ShopProperties : BaseMenuWindowProperties {
    ShopProperties() : BaseMenuWindowProperties("Shop") { ShouldHeaderBarShowOptionButtons = false; }
    ShopTabIndex tab{};
};
struct ShopWindow : BaseMainMenuWindow<ShopProperties>, IShopWindow {
    REFLECT_DERIVED(ShopWindow, WindowScreen)
    void OnGemClicked() override { shown += " gems"; }
    void OnCoinClicked() override { shown += " gold"; }
    std::string shown;
};

struct LobbyWindow : BaseMainMenuWindow<BaseMenuWindowProperties> {};

/// The header bar above a main menu with a shop.
struct HeaderBarTest : testing::Test, engine::Watched {
    HeaderBarTest() {
        AddUIClasses(*engine::classes);
        AddWidgetClasses(*engine::classes);
        engine::classes->Add<ShopWindow>();
        manager.listResWindow = {UINameType::ShopWindow};
        APIEventManager::Dispatcher().RegisterListener(EventID::OpenWindow, this, &HeaderBarTest::Open);
        headerBarServices->makeShopProperties = [](ShopTabIndex tab) {
            auto properties = std::make_shared<ShopProperties>();
            properties->tab = tab;
            return properties;
        };

        auto& panel = engine::Instantiate(*engine::Assets::Load<HeaderBarPanel>("UI/Panels/HeaderBarPanel"),
                                          manager.UIFrame().GetLayers().topPanels.Get());
        manager.UIFrame().Register("HeaderBarPanel", panel);
        auto properties = std::make_shared<HeaderBarPanelProperties>();
        properties->uiManager = &manager;
        properties->myInfoData = APIManager::Data().VmMyInfo;
        manager.ShowPanel(UINameType::HeaderBarPanel, properties);
        play.Run(0.1);
    }
    void Open(const OpenWindowEventData& request) {
        asked += fmt::format(" {}", engine::EnumName(request.windowType));
        manager.OpenWindow(request.windowType, request.properties);
        play.Run(0.5);
    }
    static void Wish(const std::shared_ptr<BaseMenuWindowProperties>& wish) {
        APIEventManager::Dispatcher().PostEvent(EventID::ChangeHeaderBarAppearance, wish);
    }

    BackendRig rig{R"({"data": {"id": 7, "energy": 48, "gold": 128450, "gem": 2380, "zizeveva": 12}})"};
    engine::Play play;
    engine::SceneObject& canvas = engine::Screen::Create("Canvas").GetObject();
    LoadingUIManager& manager = canvas.AddComponent<LoadingUIManager>();
    std::string asked; // windows
};

TEST_F(HeaderBarTest, ShowsWhatThePlayerHas) {
    auto& small = engine::Instantiate(*engine::Assets::Load<WindowHeaderBar>("Parts/WindowHeaderBar"), &canvas);
    rig.Wait(APIManager::Data().VmMyInfo->FetchMyInfo());
    play.Run(1);
    EXPECT_EQ(play.TextOf("currencies/energy/amount"), "48/100");
    EXPECT_EQ(play.TextOf("gold/amount"), "128,450");
    EXPECT_EQ(play.TextOf("gems/amount"), "2,380");
    EXPECT_EQ(small.buttonEnergy->textAmount->text, "48/100");
    EXPECT_EQ(small.buttonZizeveva->textAmount->text, "12");
}

TEST_F(HeaderBarTest, LooksAsTheOpenWindowWishes) {
    auto wish = std::make_shared<ShopProperties>();
    Wish(wish);
    play.Run(0.1);
    play.Tap("btnBack");
    EXPECT_EQ(asked, " MainMenuWindow");

    int wentBack = 0;
    wish->OnBackAction = [&] { wentBack++; };
    Wish(wish);
    play.Run(0.1);
    play.Shows("Shop");
    play.Shows("gems");
    play.Hides("btnMail");
    play.Tap("btnBack");
    EXPECT_EQ(wentBack, 1);

    Wish(std::make_shared<BaseMenuWindowProperties>());
    for (const char* part : {"Shop", "btnBack", "gems", "btnMail"}) play.Hides(part);
    HeaderBarPanel::Instance()->HeaderBar().onBackClick().Post();
    EXPECT_EQ(wentBack, 1) << "that was another window's way back";
}

TEST_F(HeaderBarTest, TheBackKeyIsItsBackButtonAndTheWindowBelowGetsItsLookAgain) {
    auto& frame = manager.UIFrame();
    frame.Register("lobby", engine::UiRect::Create("lobby", frame.GetObject()).GetObject().AddComponent<LobbyWindow>());
    frame.Open("lobby");
    auto wish = std::make_shared<ShopProperties>();
    int wentBack = 0;
    wish->OnBackAction = [&] {
        if (++wentBack == 2) manager.CloseWindow(UINameType::ShopWindow);
    };
    manager.OpenWindow(UINameType::ShopWindow, wish);
    play.Run(0.5);
    play.Key("back");
    play.Run(0.5);
    EXPECT_EQ(frame.Windows().CountOpen(), 2) << "its own back action decides";
    for (int press = 0; press < 2; ++press) {
        play.Key("back");
        play.Run(0.5);
    }
    EXPECT_EQ(wentBack, 2);
    EXPECT_EQ(frame.Windows().CountOpen(), 1);
    play.Hides("btnBack");
}

TEST_F(HeaderBarTest, MoreGemsAreInTheShop) {
    play.Tap("gems/btnAdd");
    EXPECT_EQ(asked, " ShopWindow");
    auto& shop = dynamic_cast<ShopWindow&>(*manager.GetCurrentOpeningWindow());
    EXPECT_EQ(shop.Properties().tab, ShopTabIndex::Gem);
    play.Tap("gems/btnAdd");
    play.Tap("gold/btnAdd");
    EXPECT_EQ(shop.shown, " gems gold");
    EXPECT_EQ(asked, " ShopWindow");
}

TEST_F(HeaderBarTest, ADotTellsOfNewMails) {
    for (int mails : {2, 0}) {
        headerBarServices->fetchNewMails = [mails]() -> engine::Task<int> { co_return mails; };
        Start(HeaderBarPanel::Instance()->RefreshUnreadMails());
        EXPECT_EQ(play.IsShown("btnMail/dot"), mails > 0);
    }
}

} // namespace
