#include "engine/play/Finder.h"
#include "engine/ui/KeyFocus.h"
#include "engine/ui/Widget.h"
#include "tests/game/meta/MenuScreens.h"

using namespace engine;

namespace {

struct MenuKeys : MenuRig, testing::Test {
    static void PressTab() {
        uiInput->Feed(KeyEvent{.key = Key::Tab});
        uiInput->Feed(KeyEvent{.key = Key::Tab, .isDown = false});
        uiInput->Process();
    }
    /// By Tab, as a player with a keyboard would.
    void Mark(const std::string& control) {
        const SceneObject* wanted = ClickTaker(&play.Find(control));
        for (int key = 0; key < 100; ++key) {
            if (keyFocus->Marked() && &keyFocus->Marked()->GetObject() == wanted) return;
            PressTab();
        }
        throw PlayFailure("Tab doesn't lead to " + control);
    }
    static constexpr std::string_view reports[]{"tracking/logs", "ua-log", "custom-events"}; // come when they like
    /// What the server was asked to do, and what is on screen in the end, without numbers, since some of them count.
    std::string AfterEnters(int enters) {
        const std::size_t before = Requests().size();
        for (int key = 0; key < enters; ++key) play.Key("enter");
        play.Run(3.4 - enters * play.frameLength);
        std::string result;
        const auto requests = Requests();
        for (auto request = requests.begin() + before; request != requests.end(); ++request) {
            const bool isReport = std::ranges::any_of(reports, [&](auto path) { return request->ends_with(path); });
            if (!request->starts_with("GET") && !isReport) result += *request + '\n';
        }
        result += Finder().Overview();
        std::erase_if(result, [](char letter) { return letter >= '0' && letter <= '9'; });
        return result;
    }
    std::string ResultOf(const MenuScreen& screen, int enters) {
        Approach(screen);
        Mark(screen.entry);
        std::string result = AfterEnters(enters);
        ReturnToLobby();
        return result;
    }
};

TEST_F(MenuKeys, TenQuickEntersOnTheWayToAnyScreenDoWhatOneDoes) {
    std::vector<MenuScreen> screens(std::begin(menuScreens), std::end(menuScreens));
    screens.push_back({.name = "Locked hero", .way = {"btnChangeHero"}, .entry = "Ánh Tuyết"});
    screens.push_back({.name = "Worn piece", .way = {"tabHeroes", "tabGear"}, .entry = "slotWeapon"});
    for (const MenuScreen& screen : screens) {
        if (screen.entry.empty()) continue; // a guild's screens lead there
        SCOPED_TRACE(screen.name);
        std::string one = ResultOf(screen, 1);
        const std::string ten = ResultOf(screen, 10);
        if (one != ten) one = ResultOf(screen, 1); // the first opening also fetches what is then kept
        EXPECT_EQ(ten, one);
    }
}

} // namespace
