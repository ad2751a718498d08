#include "engine/trees/BehaviorTree.h"

#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/data/Json.h"
#include "engine/trees/TreeAsset.h"

using namespace engine;

namespace {

PerApp<std::string> diary;

/// Writes down which hook ran, and works for some ticks.
class Work : public TreeAction {
public:
    std::string name;
    Shared<int> ticks = 1;
    Shared<int> done;
    REFLECT(Work, name, ticks, done)

    void OnAwake() override { Note("awake"); }
    void OnStart() override { Note("start"), left = ticks; }
    TreeResult OnTick() override {
        if (--left > 0) return TreeResult::Running;
        done.Set(done + 1);
        return TreeResult::Success;
    }
    void OnEnd() override { Note("end"); }
    void OnReset() override { Note("reset"); }
    void OnPaused(bool isPaused) override { Note(isPaused ? "pause" : "resume"); }

private:
    void Note(std::string_view what) { *diary += fmt::format("{} {}, ", name, what); }
    int left = 0;
};

/// Sets its variable a while after it has finished.
class Later : public TreeAction {
public:
    Shared<bool> flag;
    REFLECT(Later, flag)
    TreeResult OnTick() override {
        Start(SetFlag());
        return TreeResult::Success;
    }

private:
    Task<> SetFlag() {
        co_await Delay(1);
        flag.Set(true);
    }
};

/// Begins its own tree anew, as a blow does that interrupts everything; the second time it lets it be.
class Startle : public TreeAction {
public:
    REFLECT(Startle)
    TreeResult OnTick() override {
        if (std::exchange(isSecond, true)) return TreeResult::Success;
        GetComponent<BehaviorTree>()->Restart();
        return TreeResult::Success;
    }

private:
    bool isSecond = false;
};

class BehaviorTreeTest : public testing::Test {
protected:
    BehaviorTreeTest() {
        treeTasks->Add<Work>();
        treeTasks->Add<Later>();
        treeTasks->Add<Startle>();
    }
    BehaviorTree& Grow(std::string_view json) {
        ReadJson(json, asset);
        BehaviorTree& tree = SceneObject::Create("Monster").AddComponent<BehaviorTree>();
        tree.SetTree(&asset);
        return tree;
    }
    std::string Diary() { return std::exchange(*diary, ""); }
    void Tick(int times = 1) {
        for (int i = 0; i < times; ++i) app.GetLoop().RunFrame(0.1);
    }

    App app{{.virtualTime = true}};
    TreeAsset asset;
};

TEST_F(BehaviorTreeTest, StepsHearWhatHappensToThem) {
    BehaviorTree& tree = Grow(R"({"root": {"task": "Sequence", "children": [
        {"task": "Work", "name": "walk", "ticks": 2}, {"task": "Work", "name": "strike", "ticks": 9}]}})");
    EXPECT_EQ(Diary(), "walk awake, strike awake, ");
    Tick(2);
    EXPECT_EQ(Diary(), "walk start, walk end, strike start, ");
    tree.SetEnabled(false);
    Tick(20);
    tree.SetEnabled(true);
    EXPECT_EQ(Diary(), "strike pause, strike resume, ");
    tree.Restart();
    EXPECT_EQ(Diary(), "strike end, walk reset, strike reset, ");
    Tick();
    Destroy(&tree);
    Tick();
    // A step that runs when the monster goes still hears its end.
    EXPECT_EQ(Diary(), "walk start, walk end, strike start, strike pause, strike end, ");
}

TEST_F(BehaviorTreeTest, AStepMayBeginTheTreeAnew) {
    Grow(R"({"root": {"task": "Sequence", "children": [
        {"task": "Work", "name": "a"}, {"task": "Startle"}, {"task": "Work", "name": "b", "ticks": 2}]}})");
    Tick();
    EXPECT_EQ(Diary(), "a awake, b awake, a start, a end, b start, b end, a reset, b reset, ");
    Tick(2);
    EXPECT_EQ(Diary(), "a start, a end, b start, b end, ");
}

TEST_F(BehaviorTreeTest, EveryUserHasItsOwnVariables) {
    const char* json = R"({"variables": {"count": 5, "hit": false}, "root": {"task": "Selector", "children": [
        {"task": "CompareSharedBool", "variable": "$hit", "compareTo": true},
        {"task": "Work", "done": "$count"}]}})";
    BehaviorTree& first = Grow(json);
    BehaviorTree& second = Grow(json);
    EXPECT_TRUE(second.SetVariable("hit", true));
    EXPECT_FALSE(second.SetVariable("unknown", true));
    EXPECT_FALSE(second.SetVariable("hit", 1)); // a bool
    Tick(3);
    EXPECT_EQ(*first.GetVariable<int>("count"), 8);
    EXPECT_EQ(*second.GetVariable<int>("count"), 5);
}

TEST_F(BehaviorTreeTest, WatchedConditionsInterruptWhatRuns) {
    BehaviorTree& tree = Grow(R"({"variables": {"near": false}, "root": {"task": "Selector", "children": [
        {"task": "Sequence", "watches": true, "children": [
            {"task": "CompareSharedBool", "variable": "$near", "compareTo": true},
            {"task": "Work", "name": "bite", "ticks": 99}]},
        {"task": "Work", "name": "roam", "ticks": 99}]}})");
    Tick();
    Diary();
    tree.SetVariable("near", true);
    Tick(2);
    EXPECT_EQ(Diary(), "roam end, bite start, ");
    tree.SetVariable("near", false);
    Tick(2);
    EXPECT_EQ(Diary(), "bite end, roam start, ");
}

TEST_F(BehaviorTreeTest, CompositesAndDecorators) {
    const std::string work = R"({"task": "Work", "done": "$done"})";
    const std::string fail = R"({"task": "ReturnFailure", "children": [)" + work + "]}";
    auto with = [](std::string_view task, std::initializer_list<std::string> children, std::string_view fields = "") {
        return fmt::format(R"({{"task": "{}"{}, "children": [{}]}})", task, fields, fmt::join(children, ","));
    };
    const std::tuple<std::string, int, int> cases[]{
        // tree, ticks, pieces of work done
        {with("Selector", {fail, work, work}), 1, 2},
        {with("Sequence", {work, fail, work}), 1, 2},
        {with("Parallel", {work, work, work}), 1, 3},
        {with("Parallel", {work, work, work}, R"(, "endsWithFirst": true)"), 1, 1},
        {with("RandomSequence", {work, work, work}), 1, 3},
        {with("RandomSelector", {work, work, work}), 1, 1},
        {with("Selector", {with("Inverter", {work}), work}), 1, 2},
        {with("Sequence", {with("Repeater", {work}, R"(, "count": 3)"), work}), 3, 4},
        {with("Sequence", {with("UntilFailure", {fail}), work}), 1, 2},
        {with("Sequence", {R"({"task": "Wait", "seconds": 0.25})", work}), 2, 0},
        {with("Sequence", {R"({"task": "Wait", "seconds": 0.25})", work}), 3, 1},
    };
    for (const auto& [root, ticks, done] : cases) {
        BehaviorTree& tree = Grow(R"({"root": )" + root + "}");
        Tick(ticks);
        EXPECT_EQ(*tree.GetVariable<int>("done"), done) << root;
        Destroy(&tree);
    }
}

TEST_F(BehaviorTreeTest, WhatStepsBeganEndsWithTheTree) {
    BehaviorTree& tree = Grow(R"({"root": {"task": "Sequence", "children": [
        {"task": "Later", "flag": "$flag"}, {"task": "Wait", "seconds": 99}]}})");
    Tick(12);
    EXPECT_TRUE(*tree.GetVariable<bool>("flag"));
    tree.Restart();
    Tick();
    Destroy(&tree);
    Tick(20); // the wait is over, its variable gone: the sanitizers watch
}

TEST_F(BehaviorTreeTest, BrokenTreesSayWhatIsWrong) {
    for (auto [root, reason] : {std::pair{R"({"task": "Fly"})", "there is no task 'Fly'"},
                                {R"({"task": "Inverter"})", "needs a step below"},
                                {R"({"task": "Work", "children": [{"task": "Work"}]})", "no place for another step"},
                                {R"({"task": "Work", "ticks": true})", "task 'Work'"}}) {
        try {
            Grow(fmt::format(R"({{"root": {}}})", root));
            ADD_FAILURE() << root;
        } catch (const BadTree& error) {
            EXPECT_NE(std::string_view(error.what()).find(reason), std::string_view::npos) << error.what();
        }
    }
}

} // namespace
