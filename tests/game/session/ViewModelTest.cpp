/*
 * Checks how a view model tells its listeners of a change, and what a failed fetch or a logout
 * does to its value. Callbacks come in two kinds: listeners on PropertyChanged hear the name of
 * the property, while bindings belong to a component and one property. Each component writes down
 * what it hears, so one string shows both the calls and their order. The later tests use a
 * referral quest list from the session's data with a scripted server behind it.
 */
#include "game/session/ViewModel.h"

#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "game/backend/models/AccountModels.h"
#include "game/session/APIData.h"
#include "tests/game/backend/BackendRig.h"

using namespace game;

namespace {

struct Screen : engine::Component {
    void Follow(ViewModel<>&, std::string_view name) { heard += std::string(name) + " "; }
    std::string heard;
};

TEST(ViewModel, TellsEachComponentOfThePropertyItIsBoundTo) {
    engine::App app;
    auto& screen = engine::SceneObject::Create("screen").AddComponent<Screen>();
    auto& other = engine::SceneObject::Create("other").AddComponent<Screen>();
    auto value = std::make_shared<ViewModel<int>>(5);
    // The text is captured by copy because the returned callback outlives this call. The component
    // is captured by reference, so the callback must not run once it is destroyed.
    auto note = [](Screen& who, std::string text) { return [&who, text] { who.heard += text + " "; }; };
    value->PropertyChanged.Add(&screen, &Screen::Follow);
    value->Bind(&screen, "Value", note(screen, "replaced"));
    // A second binding of the same component to the same property takes the place of the first.
    // Both run once when bound, but after a change only this one is heard.
    value->Bind(&screen, "Value", note(screen, "value"));
    value->Bind(&screen, "Other", note(screen, "other"));
    value->Bind(&other, "Value", note(other, "value"));
    // A binding without a callback must be accepted, although binding otherwise runs the callback
    // at once.
    value->Bind(&other, "Absent", nullptr);
    EXPECT_EQ(screen.heard, "replaced value other "); // each ran once, to show what is there

    screen.heard = other.heard = "";
    // The value is 5 already, so this tells nobody. Only the change to 6 is heard, first by Follow
    // as "Value" and then by the binding as "value".
    value->SetValue(5);
    value->SetValue(6);
    EXPECT_EQ(screen.heard, "Value value ");
    EXPECT_EQ(other.heard, "value ");

    // Removes the bindings but not the listener on PropertyChanged, which is why one more "Value"
    // is expected at the end.
    value->UnBind(&screen);
    Destroy(&other.GetObject());
    // Gives the destruction a frame to take effect. The change to 7 must then not reach the
    // callback that refers to the destroyed component.
    app.GetLoop().RunFrame(0.1);
    value->SetValue(7);
    EXPECT_EQ(screen.heard, "Value value Value ");
}

TEST(ViewModel, AFetchThatFailsLeavesTheValue) {
    BackendRig rig(R"({"data": [{"id": "5"}]})");
    auto quests = APIManager::Data().VmListReferralQuest;
    int changes = 0;
    quests->PropertyChanged.Add(quests.get(), [&] { changes++; });
    rig.Wait(quests->Fetch());
    rig.Wait(quests->Fetch()); // a list that was read anew is another one
    EXPECT_EQ(changes, 2);

    rig.server.Between([&] { rig.answer.status = 500; });
    // The error reaches whoever awaits the fetch, while the listeners hear nothing and the old
    // entry stays.
    EXPECT_ANY_THROW(rig.Wait(quests->Fetch()));
    EXPECT_EQ(changes, 2);
    EXPECT_EQ(quests->Value().at(0).id, "5");
}

TEST(Session, ALogoutEndsWhatIsUnderWay) {
    BackendRig rig(R"({"data": [{"id": "5"}]})");
    // Held across the logout, so that it can be compared with its successor and asked once more.
    auto former = APIManager::Data().VmListReferralQuest;
    auto late = former->Fetch();
    APIManager::ClearLogout();
    EXPECT_TRUE(late.WasCancelled());
    EXPECT_NE(APIManager::Data().VmListReferralQuest, former);

    EXPECT_EQ(rig.Wait(former->Fetch()).size(), 1u); // who asks for it still gets it
    // The answer went to the former list alone; the new session's list must not be filled by it.
    EXPECT_TRUE(APIManager::Data().VmListReferralQuest->Value().empty());
}

} // namespace
