/*
 * Checks whom an Event calls when listeners are added twice, return tasks, throw, or change the
 * list during a post. The fixture gives every test its own App on virtual time and one Event.
 * Listeners are components on separate scene objects, so a test can destroy one and step a frame
 * to see it drop out.
 */
#include "engine/core/Event.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"

using namespace engine;

namespace {

struct Listener : Component {
    std::vector<int> heard;
    void Hear(int value) { heard.push_back(value); }
    void Count() { heard.push_back(-1); }
    Task<> HearLater(int value) {
        co_await NextFrame();
        heard.push_back(value);
    }
};

struct EventTest : testing::Test {
    Listener& MakeListener() { return SceneObject::Create("listener").AddComponent<Listener>(); }
    App app{{.virtualTime = true}};
    Event<int> event;
};

TEST_F(EventTest, TakesOutTheLastEqualListener) {
    Listener& listener = MakeListener();
    event.Add(&listener, &Listener::Hear);
    event.Add(&listener, &Listener::Count);
    event.Add(&listener, &Listener::Hear);
    // Hear is in the list twice. Taking out the last one leaves Hear, Count and thus 3, -1; taking
    // out the first would give -1, 3.
    event.Remove(&listener, &Listener::Hear);
    event.Post(3);
    EXPECT_EQ(listener.heard, (std::vector<int>{3, -1}));
}

TEST_F(EventTest, StartsMethodsThatReturnATask) {
    Listener& listener = MakeListener();
    event.Add(&listener, &Listener::HearLater);
    event.Post(4);
    EXPECT_TRUE(listener.heard.empty());
    app.GetLoop().RunFrame(0.02);
    EXPECT_EQ(listener.heard, std::vector<int>{4});
}

TEST_F(EventTest, CallsThoseWhoWereThereAndStillAre) {
    Listener &first = MakeListener(), &second = MakeListener(), &third = MakeListener(), &late = MakeListener();
    Ref<Listener> gone = &third;
    // The post of 1 removes second, adds late and posts 2 from within. The inner post destroys
    // third during its frame and then reaches late, which hears 2. Back in the outer post, late is
    // skipped because it was not there when that post began. The checks for 1 keep the inner call
    // from posting again.
    event.Add(&first, [&](int value) {
        event.Remove(&second, &Listener::Hear);
        if (value == 1) event.Add(&late, &Listener::Hear);
        if (value == 1) event.Post(2);
        Destroy(gone);
        app.GetLoop().RunFrame(0.02);
    });
    event.Add(&second, &Listener::Hear);
    event.Add(&third, &Listener::Hear);
    event.Post(1);
    EXPECT_TRUE(second.heard.empty());
    EXPECT_FALSE(gone);
    EXPECT_EQ(late.heard, std::vector<int>{2});
}

TEST_F(EventTest, AFailureEndsThePostAndReachesThePoster) {
    Listener &first = MakeListener(), &second = MakeListener();
    // An ordinary exception passes through Post to its caller, so the listeners after it are not
    // reached.
    event.Add(&first, [](int) { throw std::runtime_error("broken"); });
    event.Add(&second, &Listener::Hear);
    EXPECT_THROW(event.Post(1), std::runtime_error);
    EXPECT_TRUE(second.heard.empty());
}

} // namespace
