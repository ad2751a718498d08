/*
 * Checks how posted events reach listeners whose parameter may have another type than the payload.
 * The dispatcher converts the payload for each listener, through base classes, interfaces, handles
 * or plain values, and throws WrongPayload when that is impossible. Hear and Fail wrap one round
 * of registering and posting, for the cases that work and those that must not. Later tests cover
 * the order of listeners, the cost of posting, and the EventManager, which also remembers the last
 * data of an event.
 */
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "game/core/UINameType.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/EventManager.h"
#include "game/core/events/ObserverDispatcher.h"
#include "game/core/events/WindowEventData.h"
#include "tests/Allocations.h"

using namespace game;
using engine::Ref;

namespace {

struct IPriced {
    virtual ~IPriced() = default;
    virtual int Price() const = 0;
};
struct Named {
    virtual ~Named() = default;
    std::string name = "sword";
};
// Named comes first, so the IPriced part doesn't usually begin at the address of the item.
// Converting between the two needs a real cast, and reinterpreting the pointer would call the
// wrong function.
struct Item : Named, IPriced {
    int price = 5;
    int Price() const override { return price; }
};
struct Unit : engine::Component, IPriced {
    int Price() const override { return 9; }
};

struct Listener : engine::Component {
    std::vector<int> heard;

    void ChangeItem(Item& item) { item.price += 1; }
    void HearItem(std::shared_ptr<const Item> item) { heard.push_back(item->price); }
    void HearPrice(const IPriced& priced) { heard.push_back(priced.Price()); }
    // Handles and pointers may be empty, and the 0 noted then tells this case from a price.
    void HearPriced(Ref<IPriced> priced) { heard.push_back(priced ? priced->Price() : 0); }
    void HearPointer(IPriced* priced) { heard.push_back(priced ? priced->Price() : 0); }
    void HearNumber(int number) { heard.push_back(number); }
    void ChangeNumber(int& number) { number = 0; }
    void HearText(const std::string& text) { heard.push_back(static_cast<int>(text.size())); }
    void HearWindow(const OpenWindowEventData& data) { heard.push_back(static_cast<int>(data.windowType)); }
    void HearNothing() { heard.push_back(-1); }
    // The number is taken by value because the coroutine goes on after the post has returned, when
    // a reference could dangle.
    engine::Task<> HearLater(int number) {
        co_await engine::NextFrame();
        heard.push_back(number);
    }
};

struct EventDispatcherTest : testing::Test {
    // The app is declared first because the dispatcher and the listener are obtained from it while
    // the members are initialised in this order.
    engine::App app{{.virtualTime = true}};
    EventDispatcher& bus = APIEventManager::Dispatcher();
    Listener& listener = engine::SceneObject::Create("listener").AddComponent<Listener>();

    template <class Method, class... P>
    std::vector<int> Hear(Method method, P... payload) {
        // Several calls in one test share the listener, so its notes are cleared before and the
        // registration is removed after each. Without a payload argument the event is posted with
        // none.
        listener.heard.clear();
        bus.RegisterListener(EventID::ObjectRemoved, &listener, method);
        bus.PostEvent(EventID::ObjectRemoved, payload...);
        bus.RemoveListener(EventID::ObjectRemoved, &listener, method);
        return listener.heard;
    }
    template <class Method, class... P>
    std::string Fail(Method method, P... payload) {
        // A throwing post leaves its listener registered. With an app of its own for each call,
        // that registration can't disturb the fixture's dispatcher, which is why the dispatcher is
        // fetched anew here instead of using bus.
        engine::App other{{.virtualTime = true}};
        Listener& wrong = engine::SceneObject::Create("wrong").AddComponent<Listener>();
        APIEventManager::Dispatcher().RegisterListener(EventID::OpenWindow, &wrong, method);
        try {
            APIEventManager::Dispatcher().PostEvent(EventID::OpenWindow, payload...);
        } catch (const WrongPayload& error) {
            return error.what();
        }
        // An empty text means that nothing was thrown, so the checks for a failure compare against
        // it.
        return "";
    }
};

TEST_F(EventDispatcherTest, ListenersSeeThePayloadAsWhateverItIs) {
    using Heard = std::vector<int>;
    auto item = std::make_shared<Item>();
    Ref<Unit> unit = &engine::SceneObject::Create("unit").AddComponent<Unit>();
    EXPECT_EQ(Hear(&Listener::HearItem, item), Heard{5});
    EXPECT_EQ(Hear(&Listener::HearPrice, item), Heard{5});
    // The pointer's static type is only Named. The listener gets its Item because the object's
    // actual type is looked up.
    EXPECT_EQ(Hear(&Listener::HearItem, std::shared_ptr<Named>(item)), Heard{5}) << "posted as a base";
    EXPECT_EQ(Hear(&Listener::HearPrice, Ref<engine::Component>(unit)), Heard{9}) << "through an unrelated base";
    EXPECT_EQ(Hear(&Listener::HearPriced, unit), Heard{9});
    EXPECT_EQ(Hear(&Listener::HearPointer, unit.Get()), Heard{9});
    EXPECT_EQ(Hear(&Listener::HearPriced, Ref<Unit>()), Heard{0}) << "no unit";
    // A pointer parameter accepts a missing payload as null, whereas a value or a reference makes
    // the post fail.
    EXPECT_EQ(Hear(&Listener::HearPointer), Heard{0}) << "no payload";
    EXPECT_EQ(Hear(&Listener::HearNumber, 7), Heard{7});
    EXPECT_EQ(Hear(&Listener::HearText, "note"), Heard{4});
    EXPECT_EQ(Hear(&Listener::HearWindow, OpenWindowEventData{UINameType::ShopWindow}), Heard{25});
    EXPECT_EQ(Hear(&Listener::HearNothing, 7), Heard{-1});
    // Nothing is heard yet when Hear returns. The started task goes on in the next frame, although
    // its listener has been removed by then.
    EXPECT_EQ(Hear(&Listener::HearLater, 7), Heard{});
    app.GetLoop().RunFrame(0.02);
    EXPECT_EQ(listener.heard, Heard{7});
}

TEST_F(EventDispatcherTest, WrongTypesFailAtTheListener) {
    // The message names the event, the wanted type and the posted one. A float is not converted to
    // int, not even 7.0.
    EXPECT_EQ(Fail(&Listener::HearNumber, 7.0f), "OpenWindow: a listener wants int, posted was read-only float");
    EXPECT_NE(Fail(&Listener::HearNumber), "") << "a value must be there";
    // Values are passed on read-only, so they can't be bound to a reference that could change
    // them.
    EXPECT_NE(Fail(&Listener::ChangeNumber, 7), "") << "values are not shared";
    EXPECT_NE(Fail(&Listener::HearPrice, std::make_shared<Named>()), "") << "does not implement it";
    EXPECT_NE(Fail(&Listener::HearPrice, Ref<Unit>()), "") << "a reference needs an object";
    // A shared pointer can't be made from a raw one, as nothing tells who owns the object. The
    // temporary owner lives until the whole check has been evaluated, so the pointer is valid
    // while it is posted.
    EXPECT_NE(Fail(&Listener::HearItem, std::make_shared<Item>().get()), "") << "not shared";
}

TEST_F(EventDispatcherTest, ChangesOfASharedRecordReachLaterListenersAndThePoster) {
    auto item = std::make_shared<Item>();
    bus.RegisterListener(EventID::DamageEvent, &listener, &Listener::ChangeItem);
    bus.RegisterListener(EventID::DamageEvent, &listener, &Listener::HearPrice);
    bus.RegisterListener(EventID::DamageEvent, &listener, &Listener::ChangeItem);
    bus.PostEvent(EventID::DamageEvent, item);
    // Listeners run in the order of registration: 5 becomes 6, 6 is heard, then it becomes 7.
    EXPECT_EQ(listener.heard, std::vector<int>{6});
    EXPECT_EQ(item->price, 7);
    bus.RemoveListener(EventID::DamageEvent, &listener, &Listener::ChangeItem); // the last of the two
    bus.PostEvent(EventID::DamageEvent, item);
    // The first ChangeItem is the one left, so 7 becomes 8 before the price is heard. Had the
    // first been removed instead, 7 would be heard.
    EXPECT_EQ(listener.heard, (std::vector<int>{6, 8}));
}

TEST_F(EventDispatcherTest, PostingAllocatesNothing) {
    // The same method may be registered repeatedly and then runs once for each registration: 5 +
    // 50 = 55. Registering and creating the item happen before the count is taken, so only the
    // post is measured.
    for (int i = 0; i < 50; ++i) bus.RegisterListener(EventID::DamageEvent, &listener, &Listener::ChangeItem);
    auto item = std::make_shared<Item>();
    std::size_t before = CountAllocations();
    bus.PostEvent(EventID::DamageEvent, item);
    EXPECT_EQ(CountAllocations(), before);
    EXPECT_EQ(item->price, 55);
}

TEST_F(EventDispatcherTest, TheEventManagerKeepsTheLastData) {
    // An event that has no data yet gives the default value of the type asked for.
    EXPECT_EQ(EventManager::GetData<int>(LobbyEventID::GOTO_GAME_MODE), 0);
    EventManager::EmitEvent(LobbyEventID::GOTO_GAME_MODE, 3);
    EventManager::StartListening(LobbyEventID::GOTO_GAME_MODE, &listener, &Listener::HearNumber);
    EventManager::EmitEventWithSignal(LobbyEventID::GOTO_GAME_MODE, 4);
    // The 3 was sent before anyone listened and is not delivered afterwards.
    EXPECT_EQ(listener.heard, std::vector<int>{4});
    EXPECT_EQ(EventManager::GetData<int>(LobbyEventID::GOTO_GAME_MODE), 4);
    // Data is kept by enumeration and number together, so events of two enumerations don't share
    // it.
    EXPECT_EQ(EventManager::GetData<int>(EventID::SceneStartLoading), 0) << "another enumeration, the same number";
    // Stored data must be read as the type it was sent with, and the int is not converted.
    EXPECT_THROW(EventManager::GetData<float>(LobbyEventID::GOTO_GAME_MODE), WrongPayload);
    EXPECT_EQ(EventManager::GetName(LobbyEventID::GOTO_GAME_MODE), "LobbyEventIDGOTO_GAME_MODE");

    EventManager::StopListening(LobbyEventID::GOTO_GAME_MODE, &listener, &Listener::HearNumber);
    EventManager::EmitEvent(LobbyEventID::GOTO_GAME_MODE);
    // Sending without data replaces what was remembered, so the 4 is gone and the default comes
    // back.
    EXPECT_EQ(EventManager::GetData<int>(LobbyEventID::GOTO_GAME_MODE), 0);
}

} // namespace
