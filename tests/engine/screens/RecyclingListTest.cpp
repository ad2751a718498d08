/*
 * Checks lists that show thousands of entries with a handful of reused cells, along with the
 * snapping, pulling and item lists built on them. The list asks its source, Numbers, for a count,
 * sizes and cells; the source takes a cell from the list, fills it and starts loading its picture.
 * The fixture places a list of 600 by 1000 with rows 100 high, so ten rows fill it exactly, and
 * most expected numbers follow from that. Tests change the source first and then tell the list,
 * and run the loop where layout, input or gliding needs frames.
 */
#include "engine/assets/Classes.h"
#include "engine/core/App.h"
#include "engine/core/Loop.h"
#include "engine/core/Scenes.h"
#include "engine/screens/ItemList.h"
#include "engine/screens/PullToRefresh.h"
#include "engine/screens/SnapScroll.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Layout.h"
#include "engine/ui/Screen.h"
#include "engine/ui/UiInput.h"

using namespace engine;

namespace {

/// Shows a number, and a picture that comes later.
struct Row : ListCell {
    int shown = -1;
    std::string picture;
    int fillings = 0;
    REFLECT(Row)

    void OnCreated() override {
        // The original is made as a bare scene object, and a cell needs a rect to be placed in the
        // list.
        if (!GetObject().rect) GetObject().AddComponent<UiRect>();
    }
    // The answer is taken by value, so the waiting coroutine holds its own copy and survives a
    // reallocation of `pictures`. By the time it arrives, the cell may already show another entry.
    Task<> LoadPicture(Completion<std::string> answer) { picture = co_await answer.Result(); }
    void RefreshCellView() override { ++fillings; }
};

struct Numbers : Component, IListSource {
    Ref<Row> original;
    int count = 10'000;
    std::function<float(int)> size = [](int) { return 100.0f; };
    std::vector<Completion<std::string>> pictures;

    int GetNumberOfCells(RecyclingList&) override { return count; }
    float GetCellViewSize(RecyclingList&, int index) override { return size(index); }
    ListCell& GetCellView(RecyclingList& list, int index, int) override {
        Row& row = list.TakeCell(*original);
        // TakeCell must have assigned the index before the source fills the cell.
        EXPECT_EQ(row.Index(), index);
        row.shown = index;
        // A reused cell still holds its former entry's picture. The reset comes before the load
        // starts, or it could wipe out a picture that is already there.
        row.picture = "none";
        // Grows and never shrinks: index 500 needs 501 places, and going back to row 0 must keep
        // the completions handed out before.
        pictures.resize(std::max<std::size_t>(pictures.size(), index + 1));
        Start(row.LoadPicture(pictures[index]));
        return row;
    }
};

class RecyclingListTest : public testing::Test {
protected:
    RecyclingListTest() {
        classes->Add<Row>();
        list.GetRect().Pin({0.5f, 0.5f}, {0, 0}, {600, 1000});
        // The original is inactive and serves as the pattern for cells. It has to be set before
        // the list can ask this source for any.
        source.original = &SceneObject::Create("original", {.isActive = false}).AddComponent<Row>();
        list.SetSource(source);
    }
    void Run(double seconds = 0.05) { app.GetLoop().Run(seconds); }

    /// What a player reads from top to bottom, with the places of the first and last.
    std::vector<int> InSight() {
        std::vector<int> numbers;
        for (ListCell* cell : list.CellsInSight()) {
            EXPECT_TRUE(cell->IsActive());
            // With this check, each look at the list also proves that no visible cell kept the
            // content of another entry.
            EXPECT_EQ(static_cast<Row*>(cell)->shown, cell->Index());
            numbers.push_back(cell->Index());
        }
        return numbers;
    }
    static std::vector<int> Span(int first, int last) {
        // Both ends count: Span(0, 9) has 9 - 0 + 1 = 10 numbers.
        std::vector<int> numbers(last - first + 1);
        std::iota(numbers.begin(), numbers.end(), first);
        return numbers;
    }
    float TopOf(int index) {
        const Rect view = list.GetRect().CanvasArea();
        // Negative for a cell that is partly above the list. The entry must have a cell at the
        // moment, as the pointer is used unchecked.
        return list.CellAt(index)->GetObject().rect->CanvasArea().y - view.y;
    }
    // Leaves the finger down after five even moves, 0.1 seconds in all. The caller ends the
    // gesture with LetGo and can let the finger rest before that.
    void Drag(glm::vec2 from, glm::vec2 by) {
        uiInput->Feed(PointerEvent{.phase = PointerEvent::Phase::Down, .position = from});
        for (int step = 1; step <= 5; ++step) {
            uiInput->Feed(PointerEvent{.phase = PointerEvent::Phase::Move, .position = from + by * (step / 5.0f)});
            Run(0.02);
        }
    }
    void LetGo(glm::vec2 at) { uiInput->Feed(PointerEvent{.phase = PointerEvent::Phase::Up, .position = at}); }

    App app{{.virtualTime = true}};
    Screen& screen = Screen::Create("Canvas");
    RecyclingList& list = UiRect::Create("list", screen.GetObject()).GetObject().AddComponent<RecyclingList>();
    Numbers& source = screen.GetObject().AddComponent<Numbers>();
};

TEST_F(RecyclingListTest, ScrollsTenThousandRowsWithCellsOnlyForThoseInSight) {
    list.ReloadData();
    Run();
    EXPECT_EQ(InSight(), Span(0, 9));
    EXPECT_EQ(TopOf(0), 0);
    for (int place = 0; place < 900'000; place += 12'345) {
        list.SetOffset({0, place});
        Run(0.01);
        const int first = place / 100;
        // At place 12,345 the first row is 123, and (12,345 + 999) / 100 gives 133 as the last:
        // eleven rows, the outer two cut off.
        EXPECT_EQ(InSight(), Span(first, (place + 999) / 100));
        // Offsets are floats, which lie 0.0625 apart near 900,000, so exact equality can't be
        // expected.
        EXPECT_NEAR(TopOf(first), first * 100 - place, 0.2);
    }
    // Up to eleven rows are in sight at once, which leaves room for one spare cell.
    EXPECT_LE(list.Content()->GetObject().Children().size(), 12u);
    list.ReloadData(1);
    EXPECT_EQ(InSight().back(), 9999);
}

TEST_F(RecyclingListTest, IsFilledBeforeItIsEverSeen) {
    SceneObject& tab = UiRect::Create("tab", screen.GetObject()).GetObject();
    tab.SetActive(false);
    auto& hidden = UiRect::Create("hidden", tab).GetObject().AddComponent<RecyclingList>();
    hidden.GetRect().SetSize({600, 300});
    // Both lists share one source, which works because it takes cells from the list that asks.
    hidden.SetSource(source);
    hidden.ReloadData();
    tab.SetActive(true);
    Run();
    EXPECT_EQ(hidden.CellsInSight().size(), 3u);
}

TEST_F(RecyclingListTest, LatePicturesReachOnlyTheEntryTheyAreFor) {
    list.ReloadData();
    Run();
    // Keeps the completions of rows 0 to 9, whose cells are reused for rows 500 to 509 after the
    // jump. Answering them now must change nothing on screen.
    auto early = source.pictures;
    list.JumpTo(500);
    Run();
    for (int i = 0; i < 10; ++i) early[i].Set(fmt::format("picture {}", i));
    for (ListCell* cell : list.CellsInSight()) EXPECT_EQ(static_cast<Row*>(cell)->picture, "none");
    source.pictures[500].Set("right");
    EXPECT_EQ(static_cast<Row*>(list.CellAt(500))->picture, "right");
}

TEST_F(RecyclingListTest, PlacesCellsOfAnySizeInColumnsAndSideways) {
    struct Case {
        bool isHorizontal;
        int columns;
        std::vector<int> inSight;
        Rect fifth; // from the list's upper left corner
    };
    list.spacing = 20;
    list.columnSpacing = 15;
    // Sizes repeat as 100, 150, 200. With gaps of 20, one column starts its cells at 0, 120, 290,
    // 510, 630 and 800, and the seventh would start at 1020, out of sight.
    source.size = [](int index) { return 100.0f + static_cast<float>(index % 3) * 50; };
    // Three columns are (600 - 2 * 15) / 3 = 190 wide, so the fifth cell starts at x = 190 + 15 =
    // 205. Its row starts at 220, below the tallest cell of the first row, and takes the height
    // 200 of its own tallest. Sideways, 700 units hold the cells that start at 0 to 630, but not
    // the one at 800.
    for (const Case& now :
         {Case{false, 1, Span(0, 5), {0, 630, 600, 150}}, Case{false, 3, Span(0, 14), {205, 220, 190, 200}},
          Case{true, 1, Span(0, 4), {630, 0, 150, 1000}}}) {
        list.horizontal = now.isHorizontal;
        list.vertical = !now.isHorizontal;
        list.columns = now.columns;
        list.GetRect().SetSize({now.isHorizontal ? 700 : 600, 1000});
        list.ReloadData();
        Run();
        EXPECT_EQ(InSight(), now.inSight);
        const Rect view = list.GetRect().CanvasArea();
        const Rect fifth = list.CellAt(4)->GetObject().rect->CanvasArea();
        EXPECT_NEAR(fifth.x - view.x, now.fifth.x, 0.1);
        EXPECT_NEAR(fifth.y - view.y, now.fifth.y, 0.1);
        EXPECT_NEAR(fifth.width, now.fifth.width, 0.1);
        EXPECT_NEAR(fifth.height, now.fifth.height, 0.1);
    }
}

TEST_F(RecyclingListTest, InsertedAndRemovedEntriesRefillOnlyWhatMoved) {
    list.ReloadData();
    list.JumpTo(100);
    Run();
    ListCell* kept = list.CellAt(101);
    source.count += 5;
    list.InsertCells(105, 5);
    // Entry 101 lies before the insertion, so its cell must be the same object and not a refilled
    // one.
    EXPECT_EQ(list.CellAt(101), kept);
    EXPECT_EQ(InSight(), Span(100, 109));
    source.count -= 100;
    list.RemoveCells(0, 100, {.end = true});
    // The old entries 100 to 109 are now 0 to 9, and the view has moved along with them.
    EXPECT_EQ(InSight(), Span(0, 9));
    source.count -= 2;
    // The count has gone from 9905 to 9903, and entries 9904 and 9905 are to go, of which just
    // 9904 existed. The list must adopt the source's 9903 and not subtract one to get 9904.
    list.RemoveCells(source.count + 1, 2); // one of them lies beyond the end
    EXPECT_EQ(list.Count(), source.count);
}

TEST_F(RecyclingListTest, ASourceMayChangeTheEntriesWhileItFillsACell) {
    struct Growing : Numbers {
        ListCell& GetCellView(RecyclingList& list, int index, int cellIndex) override {
            if (index == count - 1 && count < 50) {
                // The count rises before the list is told, so a nested request for the same index
                // no longer sees the last entry and doesn't grow the list again.
                count += 10;
                list.InsertCells(count - 10, 10);
            }
            return Numbers::GetCellView(list, index, cellIndex);
        }
    };
    auto& growing = screen.GetObject().AddComponent<Growing>();
    growing.original = source.original;
    growing.count = 5;
    list.SetSource(growing);
    list.ReloadData();
    Run();
    EXPECT_EQ(InSight(), Span(0, 9));
    list.ReloadData(1);
    Run();
    // Filling entry 4 raised the count from 5 to 15, and showing the end filled entry 14 and
    // raised it to 25. The new entries lie below the view, so growth stops there.
    EXPECT_EQ(growing.count, 25);
    EXPECT_LE(list.Content()->GetObject().Children().size(), 24u);
}

TEST_F(RecyclingListTest, LeavingAFieldThatScrollsAwayMayChangeTheEntries) {
    source.original->GetObject().AddComponent<InputField>();
    list.ReloadData();
    Run();
    auto& edited = *list.CellAt(3)->GetComponent<InputField>();
    // The jump takes the cell away from the focused field, which ends the edit and reloads the
    // list in the middle of that jump. Row 500 still exists among 600 entries, so the jump must
    // arrive there.
    edited.onEndEdit.Add(&source, [this] {
        source.count = 600;
        list.ReloadInPlace();
    });
    edited.Focus();
    list.JumpTo(500);
    Run();
    EXPECT_EQ(list.Count(), 600);
    EXPECT_EQ(InSight(), Span(500, 509));
}

TEST_F(RecyclingListTest, CellsMayBeAsLongAsTheirContent) {
    list.measuresCells = true;
    list.ReloadData();
    Run();
    for (int index : {0, 1}) {
        // The source still reports 100 for these rows. The measured 250 must win, which puts row 1
        // at 250 and row 2 at 500.
        list.CellAt(index)->GetObject().GetOrAddComponent<LayoutElement>().wished = {0, 250};
    }
    Run();
    EXPECT_EQ(TopOf(1), 250);
    EXPECT_EQ(TopOf(2), 500);
}

TEST_F(RecyclingListTest, JumpsGlideAndTellWhenTheyAreThere) {
    list.ReloadData();
    bool isThere = false;
    list.JumpTo(300, {.align = 0.5f, .seconds = 0.3f, .onDone = [&] { isThere = true; }});
    Run(0.2);
    EXPECT_FALSE(isThere);
    Run(0.2);
    EXPECT_TRUE(isThere);
    // Aligned by half, the row sits at (1000 - 100) * 0.5 = 450 from the top.
    EXPECT_NEAR(TopOf(300), 450, 0.5);
}

TEST_F(RecyclingListTest, SnapsToAnEntryAfterADrag) {
    auto& snap = list.GetObject().AddComponent<SnapScroll>();
    snap.align = 0;
    std::vector<int> chosen;
    snap.onSelectionChanged.Add(&snap, [&](int index) { chosen.push_back(index); });
    list.ReloadData();
    Run();
    const glm::vec2 middle = list.GetRect().CanvasArea().Center();
    Drag(middle, {0, -330});
    // Without this pause the speed of the drag could carry the list on past the nearest row. At
    // rest it stands about 330 down, closest to row 3 at 300.
    Run(0.5); // the finger rests
    LetGo(middle + glm::vec2(0, -330));
    Run(1);
    EXPECT_EQ(chosen, std::vector<int>{3});
    EXPECT_NEAR(TopOf(3), 0, 0.5);
}

TEST_F(RecyclingListTest, SnapsToTheChildrenOfAPlainScrollView) {
    auto& view = UiRect::Create("cards", screen.GetObject()).GetObject().AddComponent<ScrollView>();
    view.horizontal = true;
    view.vertical = false;
    view.GetRect().SetSize({500, 300});
    UiRect& content = UiRect::Create("content", view.GetObject());
    content.Pin({0, 1}, {0, 0}, {2000, 300});
    for (int i = 0; i < 10; ++i) {
        UiRect::Create("card", content.GetObject()).Pin({0, 1}, {i * 200.0f, 0}, {200, 300});
    }
    auto& snap = view.GetObject().AddComponent<SnapScroll>();
    snap.ScrollTo(4);
    Run(0.5);
    EXPECT_EQ(snap.Selected(), 4);
    // Card 4 spans 800 to 1000 with its centre at 900. Half the view's width is 250, so centring
    // it takes an offset of 650.
    EXPECT_NEAR(view.Offset().x, 650, 0.5);
}

TEST_F(RecyclingListTest, PullingBeyondAnEndAsksForMore) {
    auto& pull = list.GetObject().AddComponent<PullToRefresh>();
    std::vector<float> signs;
    pull.onRefreshWithSign.Add(&pull, [&](float sign) { signs.push_back(sign); });
    list.ReloadData();
    const glm::vec2 middle = list.GetRect().CanvasArea().Center();
    // A pull of 40 is too short to ask for anything. 400 at the top reports 1, and -400 reports -1
    // once the list has been moved to its end.
    for (float way : {40, 400, -400}) {
        if (way < 0) list.ReloadData(1);
        Run(1);
        Drag(middle, {0, way});
        LetGo(middle + glm::vec2(0, way));
        Run(1);
    }
    EXPECT_EQ(signs, (std::vector<float>{1, -1}));
    EXPECT_NEAR(list.ScrollPosition(), list.ScrollSize(), 1); // it came back
}

struct Name : ItemCell<std::string, int> {
    std::string shown;
    REFLECT(Name)
    void Initialize() override {
        if (!GetObject().rect) GetObject().AddComponent<UiRect>();
    }
    // The context is one number shared by the list and its cells, so it counts fillings across
    // them: Anh gets 1, Bình 2 and Chi 3.
    void UpdateContent(const std::string& item) override { shown = fmt::format("{} {}", item, ++GetContext()); }
};

TEST_F(RecyclingListTest, ShowsItemsThatItIsHanded) {
    classes->Add<Name>();
    auto& names = UiRect::Create("names", screen.GetObject()).GetObject().AddComponent<ItemList<std::string, int>>();
    names.GetRect().SetSize({300, 300});
    names.cellPrefab = &SceneObject::Create("name", {.isActive = false}).AddComponent<Name>();
    // Three cells fill the height of 300, so Dung gets none and doesn't raise the counter.
    names.cellSize = 100;
    names.UpdateContents({"Anh", "Bình", "Chi", "Dung"});
    EXPECT_EQ(static_cast<Name*>(names.CellAt(2))->shown, "Chi 3");
    names.UpdateContents({"Em"});
    EXPECT_EQ(names.CellsInSight().size(), 1u);
    names.GetContext() = 10;
    names.RefreshCells();
    // One refresh fills the single remaining cell once, from 10 to 11. A second filling would show
    // 12.
    EXPECT_EQ(static_cast<Name*>(names.CellAt(0))->shown, "Em 11");
}

} // namespace
