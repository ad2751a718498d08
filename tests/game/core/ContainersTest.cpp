/*
 * Checks small building blocks that hold, wrap or announce data: an observable list, a dictionary
 * that remembers its file, a value wrapper, change notifications, a collection read from a file, a
 * cache with a life time and a layer number. The tests don't depend on one another, and those that
 * need events, assets or a clock create their own app first.
 */
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "game/core/CachedData.h"
#include "game/core/Collection.h"
#include "game/core/GenericDictionary.h"
#include "game/core/ModelApiNotification.h"
#include "game/core/ObservableList.h"
#include "game/core/SingleLayer.h"
#include "game/core/Wrap.h"
#include "tests/TestFolder.h"

#include <fstream>

using namespace game;

namespace {

TEST(ObservableList, TellsOfEachChange) {
    engine::App app;
    ObservableList<int> list;
    std::string told;
    engine::Watched owner;
    list.CollectionChanged.Add(&owner, [&](ObservableList<int>&, const ObservableList<int>::Change& change) {
        // The letters stand for the actions in the order of their enumeration: added, removed,
        // replaced, cleared. Clearing carries no item, which is written as -1.
        told += fmt::format("{}:{}@{} ", "ARPC"[static_cast<int>(change.action)], change.item.value_or(-1),
                            change.position);
    });
    list.Add(5);
    list.Insert(0, 6);
    list.Set(0, 6);
    list.Set(0, 7);
    EXPECT_FALSE(list.Remove(9));
    EXPECT_TRUE(list.Remove(5));
    list.Clear();
    list.Clear();
    // Setting the value that is already there and removing a missing one tell nothing, but
    // clearing does so even when the list is empty.
    EXPECT_EQ(told, "A:5@0 A:6@0 P:7@0 R:5@1 C:-1@-1 C:-1@-1 ");
    // The list is empty by now, so 0 is the only position that can be inserted at.
    EXPECT_THROW(list.Insert(1, 0), std::out_of_range);
    engine::ReadJson("[3,4]", list);
    EXPECT_EQ(engine::ToJson(list), "[3,4]");
}

using Prices = GenericDictionary<std::string, int>;

TEST(GenericDictionary, KeepsAKeyThatTheFileRepeats) {
    const std::string file = R"({"a":1,"b":2,"a":3,"":4})";
    auto prices = engine::FromJson<Prices>(file);
    // The first of two equal keys counts. The repetition is still kept in the list, so writing
    // gives back the same text.
    EXPECT_EQ(prices["a"], 1);
    EXPECT_EQ(prices.Count(), 2);
    EXPECT_TRUE(prices.KeyCollision());
    EXPECT_EQ(engine::ToJson(prices), file);

    EXPECT_TRUE(prices.Remove("a"));
    prices = engine::FromJson<Prices>(engine::ToJson(prices));
    EXPECT_FALSE(prices.ContainsKey("a")) << "its repetition doesn't come back";
}

TEST(GenericDictionary, ChangesTheListWithTheMap) {
    Prices prices{{"a", 1}, {"b", 2}, {"c", 3}};
    EXPECT_THROW(prices.Add("a", 9), std::invalid_argument);
    prices.Set("b", 5);
    prices.Set("d", 4);
    // A pair is removed only if its value matches too, and c holds 3.
    EXPECT_FALSE(prices.Remove(Prices::KeyValuePair{"c", 2}));
    EXPECT_TRUE(prices.Remove(Prices::KeyValuePair{"a", 1}));
    // A replaced value keeps its place and a new key goes to the end.
    EXPECT_EQ(engine::ToJson(prices), R"({"b":5,"c":3,"d":4})");
    EXPECT_THROW(prices["a"], std::out_of_range);

    std::array<Prices::KeyValuePair, 4> copy{};
    // Three pairs don't fit into the two places from index 2 on. From index 1 they do, and d lands
    // in the last one.
    EXPECT_THROW(prices.CopyTo(copy, 2), std::invalid_argument);
    prices.CopyTo(copy, 1);
    EXPECT_EQ(copy[3].Value, 4);
}

TEST(Wrap, StandsForItsValue) {
    Wrap<int> wrap = 3;
    Wrap<int>::Assign(wrap, wrap + 1);
    EXPECT_EQ(fmt::format("{:02}", wrap), "04");
    EXPECT_EQ(std::hash<Wrap<int>>()(wrap), std::hash<int>()(4));
}

struct Quest : ModelApiNotification<Quest> {
    int step = 0;
    REFLECT(Quest, step)
};
struct QuestPanel : engine::Watched {
    int step = 0;
    void Show(Quest& quest) { step = quest.step; }
};

TEST(ModelApiNotification, TellsThoseWhoListenForTheClass) {
    engine::App app;
    QuestPanel panel;
    // Listening is done for the class and not for one quest, so it can begin before any quest
    // exists.
    Quest::OnChanged().Add(&panel, &QuestPanel::Show);
    Quest quest;
    quest.step = 4;
    quest.Notification();
    EXPECT_EQ(panel.step, 4);
}

TEST(Collection, IsReadFromWhatShipsWithTheApp) {
    engine::App app;
    TestFolder folder;
    std::filesystem::create_directories(folder.path / "texts/Collections");
    engine::Assets::AddFolder(folder.path);
    Collection<Quest> quests("collection_quest");
    EXPECT_THROW(quests.Init(), std::runtime_error);
    // The stream is a temporary and closes at the end of this statement, so the text is complete
    // on disk when Init reads it. The failed Init before doesn't prevent a second try.
    std::ofstream(folder.path / "texts/Collections/collection_quest.json") << R"({"step": 2})";
    quests.Init();
    EXPECT_EQ(quests.Get().step, 2);
}

TEST(CachedData, CountsForItsLifeTime) {
    engine::App app{{.virtualTime = true}};
    CachedData<int> cached{.data = 3, .lifeTime = std::chrono::minutes(1)};
    app.GetLoop().RunFrame(59);
    EXPECT_TRUE(cached.IsValid());
    // With virtual time the clock moves by the frame's length without waiting. At exactly 60
    // seconds the data has already expired.
    app.GetLoop().RunFrame(1);
    EXPECT_FALSE(cached.IsValid());
}

TEST(SingleLayer, IgnoresWhatIsNoLayer) {
    SingleLayer layer;
    for (int wanted : {8, 0, 32}) layer.Set(wanted);
    // Layer 8 gives 1 << 8 = 256, and the later 0 and 32 leave it unchanged.
    EXPECT_EQ(layer.Mask(), 256u);
}

} // namespace
