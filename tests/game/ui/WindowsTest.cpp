#include "engine/draw/Picture.h"
#include "engine/screens/View.h"
#include "engine/ui/Display.h"
#include "engine/ui/Screen.h"
#include "game/core/GameSceneManager.h"
#include "game/core/SceneLoadParameters.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/EventManager.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/views/LoadingWindow.h"
#include "game/ui/windows/BaseMainMenuWindow.h"
#include "game/ui/windows/LoadingScreen.h"
#include "game/ui/windows/Toast.h"
#include "tests/TestLayouts.h"
#include "tests/game/ui/ScreenRig.h"

using namespace game;

namespace {

class Windows : public testing::Test {
protected:
    static void Post(EventID id, const SceneLoadParameters& parameters) {
        APIEventManager::Dispatcher().PostEvent(id, parameters);
    }
    static engine::WindowLayer& Overlay() { return OverlayUI::Instance()->UIFrame().Windows(); }

    ScreenRig rig;
    TestLayouts layouts;
};

TEST_F(Windows, BusyScreensOpenOnceAndShowNothingOfAShortWait) {
    auto before = engine::display->TakePicture();
    SpecialExtensionUI::ShowApiLoadingScreen();
    SpecialExtensionUI::ShowApiLoadingScreen();
    EXPECT_EQ(Overlay().CountOpen(), 1);
    rig.play.Run(0.45);
    EXPECT_TRUE(std::ranges::equal(engine::display->TakePicture()->Pixels(), before->Pixels()));
    rig.play.Run(0.2);
    rig.play.Shows("Loading...");
    SpecialExtensionUI::HideApiLoadingScreen();
    EXPECT_EQ(Overlay().CountOpen(), 0);
    SpecialExtensionUI::HideApiLoadingScreen();
}

TEST_F(Windows, BusyScreensGiveUpAfterTheirOwnTime) {
    SpecialExtensionUI::ShowApiLoadingScreen();
    auto& screen = dynamic_cast<LoadingScreen&>(*Overlay().Current());
    SpecialExtensionUI::HideApiLoadingScreen();
    screen.timeOut = 10;
    SpecialExtensionUI::ShowApiLoadingScreen();
    rig.play.Run(6);
    SpecialExtensionUI::HideApiLoadingScreen();
    SpecialExtensionUI::ShowApiLoadingScreen();
    rig.play.Run(6);
    rig.play.Shows("Loading..."); // the first one's time is over, not this one's
    rig.play.Run(6);
    rig.play.Hides("Loading...");
}

TEST_F(Windows, APlayerCancelsWhatTakesTooLong) {
    engine::CancelSource request;
    {
        ApiLoading loading({.showImage = true, .showWithButtonCancel = true, .cts = request});
        rig.play.Run(0.1);
        rig.play.Shows("Loading");
        rig.play.Key("back");
        rig.play.Tap("btnCancel");
        EXPECT_TRUE(request.IsCancelled());
        rig.play.Shows("Loading");
    }
    rig.play.Run(0.1);
    rig.play.Hides("Loading");
}

TEST_F(Windows, TheNewSceneEndsItsLoadingScreen) {
    SceneLoadParameters load{.ShowLoadingScreen = true};
    SpecialExtensionUI::ShowAfWindow(UINameType::SceneLoadingScreen);
    EXPECT_EQ(Overlay().CountOpen(), 0) << "it comes only with a scene";
    Post(EventID::SceneStartLoading, load);
    load.Percent = 45;
    Post(EventID::SceneBeingLoading, load);
    rig.play.Run(0.5);
    rig.play.Shows("45.00%");
    Post(EventID::SceneFinishLoading, load);
    rig.play.Run(0.5);
    rig.play.Shows("45.00%");
    SpecialExtensionUI::CloseAfWindow(UINameType::SceneLoadingScreen);
    rig.play.Run(0.5);
    rig.play.Hides("45.00%");
}

TEST_F(Windows, AFailedSceneLoadClosesItsLoadingScreenAndShowsTheError) {
    engine::App::Current().GetScenes().SetSource(nullptr);
    OverlayUI::FillErrorScreens();
    GameSceneManager::Instance().LoadScene(
        std::make_shared<SceneLoadParameters>(SceneLoadParameters{.ShowLoadingScreen = true}));
    rig.play.Run(1);
    EXPECT_EQ(Overlay().CountOpen(), 0);
    rig.play.Shows("ConfirmPopup");
}

TEST_F(Windows, FeedbackGoesOutAsItWasTyped) {
    std::string sent;
    SpecialExtensionUI::ShowAfUserFeedback("Feedback", "What is wrong?", [&](auto& email, auto& name, auto& comment) {
        sent = email + "|" + name + "|" + comment;
    });
    rig.play.Run(0.5);
    rig.play.Type("ipfName", "Ánh");
    rig.play.Type("ipfComment", "Too <b>hard</b>");
    rig.play.Tap("btnSend");
    rig.play.Run(0.5);
    EXPECT_EQ(sent, "|Ánh|Too <b>hard</b>");
    rig.play.Hides("What is wrong?");

    bool isClosed = false;
    SpecialExtensionUI::ShowAfUserFeedback("Feedback", "What is wrong?", {}, [&] { isClosed = true; });
    rig.play.Run(0.5);
    rig.play.Key("back");
    EXPECT_TRUE(isClosed) << "somebody waits for it";
}

TEST_F(Windows, TheArenasLoadingPictureIsShownOnceForEachRequest) {
    engine::SceneObject& views = engine::Screen::Create("Views").GetObject();
    auto& view = engine::Instantiate(*engine::Assets::Load<engine::View>("UI/Views/LoadingWindow"), &views);
    rig.play.Run(0.1);
    EventManager::EmitEvent(LoadingAction::Show, LoadingWindowData{.isArenaLoading = true});
    SpecialExtensionUI::ShowWindow(WindowSignal::LoadingWindow);
    rig.play.Run(0.1);
    rig.play.Shows("ARENA");
    view.InstantHide();
    view.InstantShow();
    rig.play.Run(0.1);
    rig.play.Hides("ARENA");
    rig.play.Shows("NIMBARA");
}

TEST_F(Windows, AToastSlidesInAndGoesByItself) {
    auto& manager = engine::Screen::Create("Canvas").GetObject().AddComponent<LoadingUIManager>();
    manager.listResWindow = {UINameType::Toast};
    manager.OpenWindow(UINameType::Toast);
    dynamic_cast<Toast&>(*manager.GetWindow(UINameType::Toast)).SetText("Saved");
    rig.play.Run(0.5);
    rig.play.Shows("Saved");
    rig.play.Run(1.5);
    rig.play.Hides("Saved");
}

// Managers of scenes

struct ShopProperties : engine::WindowProperties {};
/// Named after a screen that has no class in the game.
struct EnergyPurchaseWindow : BaseMainMenuWindow<ShopProperties> {
    REFLECT_DERIVED(EnergyPurchaseWindow, WindowScreen)
    void OnSetProperties(ShopProperties&) override { calls += " shop"; }
    inline static std::string calls;
};
struct HeaderBar : engine::Destroyable {
    void Change(const ShopProperties&) { EnergyPurchaseWindow::calls += " header"; }
};

TEST_F(Windows, AreMadeByTheManagerThatListsThem) {
    engine::classes->Add<EnergyPurchaseWindow>();
    layouts.Add("UI/Windows/EnergyPurchaseWindow", R"({"rect": "fill", "EnergyPurchaseWindow": {}})");
    EnergyPurchaseWindow::calls.clear();
    HeaderBar header;
    APIEventManager::Dispatcher().RegisterListener(EventID::ChangeHeaderBarAppearance, &header, &HeaderBar::Change);
    auto& manager = engine::Screen::Create("Canvas").GetObject().AddComponent<LoadingUIManager>();

    manager.OpenWindow(UINameType::EnergyPurchaseWindow);
    manager.listResPopup = {UINameType::EnergyPurchaseWindow, UINameType::Toast};
    manager.OpenWindow(UINameType::EnergyPurchaseWindow);
    EXPECT_EQ(manager.GetWindow(UINameType::EnergyPurchaseWindow), nullptr);

    manager.listResWindow = {UINameType::EnergyPurchaseWindow};
    manager.OpenWindow(UINameType::EnergyPurchaseWindow);
    EXPECT_EQ(manager.GetCurrentOpeningWindow(), manager.GetWindow(UINameType::EnergyPurchaseWindow));
    EXPECT_EQ(EnergyPurchaseWindow::calls, " header shop");
}

TEST_F(Windows, LeaveNothingBehindWhenTheirTemplateIsNone) {
    layouts.Add("UI/Windows/GuildWindow", R"({"rect": "fill", "Image": {}})");
    auto& manager = engine::Screen::Create("Canvas").GetObject().AddComponent<LoadingUIManager>();
    manager.listResWindow = {UINameType::GuildWindow};
    manager.OpenWindow(UINameType::GuildWindow);
    EXPECT_TRUE(manager.UIFrame().Windows().GetObject().Children().empty());
    EXPECT_NE(rig.log.find("UI GuildWindow is not screen"), std::string::npos);
}

} // namespace
