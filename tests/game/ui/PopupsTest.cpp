/*
 * Checks popups opened from code: notices, questions, failures of the server turned into messages,
 * and a popup whose tabs load on demand. A test opens a popup, lets it settle, and then acts as a
 * player would, by key, by tap or by a point on the screen. Popups need time to come and go, so a
 * check made without settling would meet one still on its way.
 */
#include "engine/ui/Image.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiRect.h"
#include "game/backend/core/BackendRequestException.h"
#include "game/backend/core/ExtensionException.h"
#include "game/ui/popups/BaseTabPopup.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/ui/popups/ExtensionApi.h"
#include "game/ui/popups/ExtensionUIPopup.h"
#include "tests/TestFolder.h"
#include "tests/game/ui/ScreenRig.h"

#include <fstream>

using namespace game;

namespace {

struct Popups : testing::Test {
    // Long enough for a popup to come or go, and for the 0.1 that a NewsPanel takes to load.
    void Settle() { rig.play.Run(0.6); }

    ScreenRig rig;
};

TEST_F(Popups, ANoticeHasOneButtonAndClosesWithIt) {
    ControllerPopup::ShowNotice("Saved");
    Settle();
    rig.play.Key("back");
    Settle();
    rig.play.Hides("Notice");

    // A notice with a callback is stricter than the one above: the back key and a tap near the
    // corner leave it open, and Ok closes it and calls back once.
    int answers = 0;
    ControllerPopup::ShowNotice("Tên của bạn đã được đổi", [&] { answers++; });
    Settle();
    rig.play.Shows("Notice");
    rig.play.Hides("btnCancel");
    rig.play.Key("back");
    rig.play.TapAt({20, 20});
    Settle();
    rig.play.Tap("Ok"); // what follows can't be missed
    Settle();
    EXPECT_EQ(answers, 1);
    rig.play.Hides("Notice");
}

TEST_F(Popups, AQuestionThatMustBeAnsweredStaysUntilItsOwnerClosesIt) {
    std::string answers;
    // With isCloseable off, the buttons call back but hide nothing, so both can be tapped and the
    // answers add up to "yes no ". The back key and a tap outside do nothing either, which leaves
    // Hide on this reference to end it.
    engine::Popup& popup = ControllerPopup::ShowConfirm({.message = "New version",
                                                         .title = "Update",
                                                         .onConfirm = [&] { answers += "yes "; },
                                                         .onCancel = [&] { answers += "no "; },
                                                         .isShowCancel = true,
                                                         .isCloseable = false,
                                                         .isConfirmOnLeft = true});
    Settle();
    // Compares places on the canvas, so it is asked after the popup has settled.
    const auto left = [&](const char* button) { return rig.play.Find(button).rect->CanvasArea().x; };
    EXPECT_LT(left("btnConfirm"), left("btnCancel"));
    rig.play.Tap("btnConfirm");
    rig.play.Tap("btnCancel");
    rig.play.Key("back");
    rig.play.TapAt({20, 20});
    Settle();
    EXPECT_EQ(answers, "yes no ");
    rig.play.Shows("New version");
    popup.Hide();
    Settle();
    rig.play.Hides("New version");
}

TEST_F(Popups, AnErrorTellsWhatTheServerSaid) {
    // The message may lie at the top of the body or inside "error", and the space at its end is
    // trimmed. A body that isn't JSON, or none at all, leaves just the text of the exception.
    const std::pair<std::optional<std::string>, std::string> cases[] = {
        {R"({"message":"Not enough gold "})", "Failed Not enough gold"},
        {R"({"error":{"message":"No such hero"}})", "Failed No such hero"},
        {"<html>", "Failed"},
        {{}, "Failed"},
    };
    for (const auto& [body, shown] : cases) {
        ExtensionApi::ShowError(BackendRequestException(400, "Failed", body));
        Settle();
        EXPECT_EQ(rig.play.TextOf("txtMessage"), shown);
        rig.play.Tap("Ok");
        Settle();
    }
    // Neither the exception nor its body has words to show, so a general text stands in.
    ExtensionApi::ShowError(BackendRequestException(502, "", "<html>"));
    Settle();
    rig.play.Shows("Unknown error");
}

TEST_F(Popups, FailuresOfTheServerAreAnnounced) {
    // The status goes in front, %20 becomes a space, and the empty title gives way to
    // "Announcement".
    ExtensionException::ShowException(BackendRequestException(400, "Bad%20request"), {.title = ""});
    Settle();
    EXPECT_EQ(rig.play.TextOf("txtMessage"), "(400) Bad request");
    rig.play.Shows("Announcement");
}

TEST_F(Popups, OneCanRiseAboveTheLoadingScreens) {
    // Sorts at 500 with an image that hides the notice. The notice is still covered after 0.6 and
    // can be tapped after 1.6, so its rise takes a while to show.
    auto& cover = engine::Screen::Create("Cover", 500).GetObject();
    cover.AddComponent<engine::Image>().style = "background";
    ExtensionUIPopup::SetPopupOverrideSorting(ControllerPopup::ShowNotice("Update now"));
    Settle();
    rig.play.Hides("Update now");
    rig.play.Run(1);
    rig.play.Tap("Ok");
}

// Tabs

struct NewsPanel : BaseFetchPanel {
    REFLECT_DERIVED(NewsPanel, BaseFetchPanel)
    engine::Task<> OnFetchData() override {
        // Counted before the wait, so a load that fails counts as well.
        loads++;
        co_await engine::Delay(0.1f);
        // The name tells the two panels of the layout apart, which lets one class serve the tab
        // that works and the one that fails.
        if (Name() == "Broken") throw BackendRequestException(500, "Oops");
    }
    int loads = 0;
};

struct NewsPopup : BaseTabPopup {
    REFLECT_DERIVED(NewsPopup, BaseTabPopup)
};

// The onMark of a tab repeats the name of the panel it turns to, and "panels" lists the same
// names. Renaming Broken here would also stop its load from failing.
constexpr std::string_view newsPopup = R"({
    "template": "Parts/TabDialog",
    "NewsPopup": {"toggleTabs": "tabs", "panels": ["Events", "Broken"]},
    "change": {
        "txtTitle": {"Text": {"text": "Tin tức"}},
        "tabs": {"children": [
            {"name": "tabEvents", "template": "Parts/DialogTab", "Toggle": {"onMark": "Events"},
             "change": {"label": {"Text": {"text": "Sự kiện"}}}},
            {"name": "tabBroken", "template": "Parts/DialogTab", "Toggle": {"onMark": "Broken"},
             "change": {"label": {"Text": {"text": "Giải đấu"}}}}
        ]},
        "body": {"children": [{"name": "Events", "rect": "fill", "NewsPanel": {}},
                              {"name": "Broken", "rect": "fill", "NewsPanel": {}}]}
    }
})";

TEST_F(Popups, EachTabLoadsWhenItIsTurnedTo) {
    // Both classes are named in the layout, so they are added before it is loaded.
    engine::classes->Add<NewsPanel>();
    engine::classes->Add<NewsPopup>();
    TestFolder assets;
    std::filesystem::create_directories(assets.path / "layouts/Popups");
    // The temporary stream is closed at the end of this statement, so the file is complete before
    // the folder is added.
    std::ofstream(assets.path / "layouts/Popups/NewsPopup.json") << newsPopup;
    engine::Assets::AddFolder(assets.path);

    engine::Popup& popup = *engine::Popup::Get("NewsPopup");
    popup.Show();
    Settle();
    // Panel 0 is Events and 1 is Broken, in the order of the layout; the one not yet turned to is
    // found too.
    std::vector<NewsPanel*> panels = popup.GetAllInChildren<NewsPanel>(true);
    EXPECT_EQ(panels[0]->loads, 1);
    EXPECT_EQ(panels[1]->loads, 0);
    rig.play.Tap("tabBroken");
    Settle();
    // Turning to the other tab swaps the panels. The new one stays active although its load fails,
    // and the player reads why.
    EXPECT_FALSE(panels[0]->IsActive());
    EXPECT_TRUE(panels[1]->IsActive());
    rig.play.Shows("Oops");
}

} // namespace
