#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/App.h"
#include "engine/play/Play.h"
#include "engine/screens/ItemList.h"
#include "engine/screens/Popup.h"
#include "engine/screens/WindowFrame.h"
#include "engine/ui/Button.h"
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "tests/TestLayouts.h"

using namespace engine;

namespace {

struct FriendCell : ItemCell<std::string, Event<const std::string&>> {
    Ref<Text> txtName;
    Ref<Button> btnVisit;
    REFLECT(FriendCell, txtName, btnVisit)
    void Initialize() override {
        btnVisit->onClick.Add(this, [this] { GetContext().Post(txtName->text); });
    }
    void UpdateContent(const std::string& item) override {
        GetObject().SetName("cell " + item);
        txtName->text = item;
    }
};

struct FriendList : ItemList<std::string, Event<const std::string&>> {
    REFLECT_DERIVED(FriendList, RecyclingList, cellPrefab, cellSize)
};

struct VisitPopup : Component {
    Ref<Text> txtContent;
    Ref<Button> btnConfirm;
    REFLECT(VisitPopup, txtContent, btnConfirm)
};

struct FriendsWindow : WindowController<> {
    Ref<Button> btnClose;
    Ref<FriendList> lstFriends;
    REFLECT_DERIVED(FriendsWindow, WindowScreen, btnClose, lstFriends)

    void AddListeners() override {
        btnClose->onClick.Add(this, &FriendsWindow::UI_Close);
        lstFriends->GetContext().Add(this, &FriendsWindow::Visit);
    }
    void OnPropertiesSet() override {
        std::vector<std::string> names;
        for (int i = 0; i < 500; ++i) names.push_back(fmt::format("Ánh {}", i));
        lstFriends->UpdateContents(names);
    }
    void Visit(const std::string& name) {
        Popup* popup = Popup::Get("VisitPopup");
        popup->hidesOnAnyButton = true;
        popup->GetComponent<VisitPopup>()->txtContent->text = "Visit " + name + "?";
        popup->Show();
    }
};

TEST(Screens, PlayTogether) {
    App app{{.virtualTime = true}};
    classes->Add<FriendCell>();
    classes->Add<FriendList>();
    classes->Add<FriendsWindow>();
    classes->Add<VisitPopup>();
    TestLayouts layouts;
    layouts.Add("Parts/FriendCell", R"({"rect": {"size": [900, 120]},
        "FriendCell": {"txtName": "txtName", "btnVisit": "btnVisit"},
        "children": [{"name": "txtName", "rect": {"pin": "left", "size": [600, 100]}, "Text": {}},
                     {"name": "btnVisit", "rect": {"pin": "right", "size": [200, 100]}, "Button": {}}]})");
    layouts.Add("UI/Windows/FriendsWindow", R"({"rect": "fill",
        "FriendsWindow": {"btnClose": "btnClose", "lstFriends": "lstFriends"},
        "children": [{"name": "btnClose", "rect": {"pin": "top", "size": [200, 100]}, "Button": {}},
                     {"name": "lstFriends", "rect": {"fill": [0, 100, 0, 0]},
                      "FriendList": {"cellPrefab": "Parts/FriendCell"}}]})");
    layouts.Add("Popups/VisitPopup", R"({"rect": {"size": [800, 400]},
        "VisitPopup": {"txtContent": "txtContent", "btnConfirm": "btnConfirm"},
        "children": [{"name": "txtContent", "rect": {"pin": "top", "size": [800, 200]}, "Text": {}},
                     {"name": "btnConfirm", "rect": {"pin": "bottom", "size": [200, 100]}, "Button": {}}]})");
    WindowFrame& frame = Screen::Create("Canvas").GetObject().AddComponent<WindowFrame>();
    auto original = Assets::Load<FriendsWindow>("UI/Windows/FriendsWindow");
    frame.Register("FriendsWindow", Instantiate(*original, &frame.Windows().GetObject()));
    frame.Open("FriendsWindow");

    Play play;
    play.Run(0.5);
    play.Shows("Ánh 0");
    play.Find("lstFriends").GetComponent<FriendList>()->JumpTo(321);
    play.Run(0.1);
    play.Hides("Ánh 0");
    play.Tap("cell Ánh 321/btnVisit");
    play.Run(0.5);
    play.Shows("Visit Ánh 321?");
    EXPECT_THROW(play.Tap("btnClose"), PlayFailure) << "it lies behind the popup";
    play.Tap("btnConfirm");
    play.Run(0.5);
    play.Hides("Visit Ánh 321?");
    play.Tap("btnClose");
    play.Run(0.5);
    EXPECT_EQ(frame.Windows().Current(), nullptr);
    play.Hides("Ánh 321");
}

} // namespace
