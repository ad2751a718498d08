/*
 * Checks the lists that fetch their rows, the recyclers that reuse cells, and the short lists that
 * keep an object for each entry. For the first kind Fetch leaves an open answer in a shared list,
 * and the test settles it when and in what order it likes. Recyclers are given records directly
 * and judged by the cells in sight. Short lists are judged by the texts that can be seen and by
 * how many objects remain. The fixtures build on Lists, which registers the row classes, writes
 * the layouts and collects the notices.
 */
#include "engine/ui/Screen.h"
#include "engine/ui/Text.h"
#include "game/backend/core/ErrorScreens.h"
#include "game/ui/lists/ModifiedGridListView.h"
#include "game/ui/lists/Recycler.h"
#include "game/ui/lists/ScrollRows.h"
#include "game/ui/lists/SnapScrollViewHandler.h"
#include "tests/TestLayouts.h"
#include "tests/game/ui/ScreenRig.h"

using namespace game;
using engine::Ref;
using engine::Text;

namespace {

using Names = std::vector<std::string>;

struct NameRow : engine::ListCell {
    Ref<Text> txtName;
    REFLECT_DERIVED(NameRow, ListCell, txtName)
    void LoadData(const std::string& name) { txtName->text = name; }
};

/// What the server still owes, the oldest first.
std::vector<engine::Completion<Names>> answers;
// Each call adds one open answer, so the index is the order of the calls: answers[0] belongs to
// the first. The wait ends early when the token is cancelled.
engine::Task<Names> Fetch(engine::CancelToken cancel) {
    answers.emplace_back();
    co_return co_await answers.back().Result().Within(cancel);
}

struct NameBoard : ScrollRowBasePanel<std::string, NameRow> {
    Ref<Text> txtFirst;
    REFLECT_DERIVED(NameBoard, ScrollRowBasePanel, txtFirst)

    engine::Task<Names> LoadData(engine::CancelToken cancel) override {
        // A board that was opened again must not get past this line with its earlier answer, or
        // the heading would name the wrong list.
        Names names = co_await Fetch(cancel);
        // Needs at least one name; the tests never answer a board with an empty list.
        txtFirst->text = "First: " + names.front();
        co_return names;
    }
};
struct NameWindow : ScrollRowBaseWindow<std::string, NameRow> {
    REFLECT_DERIVED(NameWindow, ScrollRowBaseWindow)
    engine::Task<Names> LoadData(engine::CancelToken cancel) override { return Fetch(cancel); }
};
struct NamePanel : ScrollRowNewBasePanel<std::string, NameRow> {
    REFLECT_DERIVED(NamePanel, ScrollRowNewBasePanel)
    engine::Task<Names> LoadData(engine::CancelToken cancel) override { return Fetch(cancel); }
};

class Lists : public testing::Test {
protected:
    Lists() {
        engine::classes->Add<NameBoard>();
        engine::classes->Add<NamePanel>();
        engine::classes->Add<NameRow>();
        engine::classes->Add<NameWindow>();
        layouts.Add("Parts/NameRow", R"({"rect": {"size": [900, 100]}, "NameRow": {"txtName": "txtName"},
            "children": [{"name": "txtName", "rect": "fill", "Text": {}}]})");
        // Notices are collected as text, so a test can also demand that there was none.
        errorScreens->showConfirm = [this](const ErrorPopup& popup) { notices += popup.title + ": " + popup.message; };
    }
    // The answers are global and would outlive the test. Clearing them lets the next one count
    // from zero, and it happens while the rig still exists, as members go after this body.
    ~Lists() override { answers.clear(); }

    template <class C>
    C& Make() {
        const std::string name = engine::TypeName<C>(), path = "UI/Windows/" + name;
        // Only NameBoard has the field txtFirst, so only its layout may name it. The text object
        // itself is in each layout.
        const std::string_view first = std::is_same_v<C, NameBoard> ? R"(, "txtFirst": "txtFirst")" : "";
        // Doubled braces are fmt's way to write a single one. The two open places take the name of
        // the class and the extra field.
        layouts.Add(path, fmt::format(R"({{"rect": "fill",
            "{}": {{"scroller": "scroller", "prefabCellView": "Parts/NameRow"{}}},
            "children": [{{"name": "txtFirst", "rect": {{"pin": "top", "size": [900, 100]}}, "Text": {{}}}},
                         {{"name": "scroller", "rect": {{"fill": [0, 100, 0, 0]}}, "RecyclingList": {{}}}}]}})",
                                      name, first));
        return engine::Instantiate(*engine::Assets::Load<C>(path), &screen);
    }
    void Run(double seconds = 1) { rig.play.Run(seconds); }

    ScreenRig rig;
    TestLayouts layouts;
    engine::SceneObject& screen = engine::Screen::Create("Canvas").GetObject();
    std::string notices;
};

TEST_F(Lists, ShowOnlyWhatWasFetchedLast) {
    auto& board = Make<NameBoard>();
    board.Open();
    board.Open();
    Run();
    rig.play.Shows("Loading...");
    // The second request is answered first and the first one last. The late "Chi" must change
    // neither the rows nor the heading.
    answers[1].Set(Names{"Anh", "Bình"});
    answers[0].Set(Names{"Chi"});
    Run();
    EXPECT_EQ(board.ListData, (Names{"Anh", "Bình"}));
    rig.play.Shows("Bình");
    rig.play.Shows("First: Anh");
    rig.play.Hides("Loading...");
    EXPECT_FALSE(board.prefabCellView->IsActive());

    // No further answer is given here, so the rows must come from the names that the board already
    // holds.
    board.InitData();
    Run();
    rig.play.Shows("Bình");
    board.Open();
    Run(0.1);
    // Opening again takes the old rows away before the new answer is there.
    rig.play.Hides("Bình");
    EXPECT_EQ(rig.Mistakes() + notices, "");
}

TEST_F(Lists, TellThatTheyCouldNotBeFetched) {
    auto fail = [&] {
        // Settles the newest request, so the same function serves the window and, after it, the
        // panel.
        answers.back().Fail(std::make_exception_ptr(std::runtime_error("out of order")));
        Run();
        rig.play.Hides("Loading...");
        return std::exchange(notices, "");
    };
    auto& window = Make<NameWindow>();
    window.OnPropertiesSet();
    Run();
    EXPECT_EQ(fail(), "Notice: An error has occurred!\nout of order\nPlease try again.");

    // The window's failure used the same words, so the log is emptied to be sure that they come
    // from the panel.
    rig.log.clear();
    Make<NamePanel>().TurnOn();
    Run();
    EXPECT_EQ(fail(), "") << "this kind tells only the log";
    EXPECT_NE(rig.log.find("out of order"), std::string::npos);
}

TEST_F(Lists, EndTheirLoadingScreenWithThem) {
    auto& board = Make<NameBoard>();
    board.Open();
    Run();
    rig.play.Shows("Loading...");
    // Destroyed while its answer is still open. The loading screen has to go with it, and the
    // answer that follows must not touch the board.
    Destroy(&board.GetObject());
    Run();
    rig.play.Hides("Loading...");
    answers[0].Set(Names{"Anh"});
    Run();
    EXPECT_EQ(rig.Mistakes(), "");
}

// Recyclers

enum class Kind { Header, Hero };
struct Entry : IRecyclerModel<Kind> {
    std::string name;
};
using EntryPointer = std::shared_ptr<Entry>;

struct EntryItem : engine::Component {
    std::string shown;
    // Null stands for a place without a record and is shown as a dash.
    REFLECT(EntryItem)
    void SetData(const EntryPointer& entry) { shown = entry ? entry->name : "-"; }
};
struct EntryCell : RecyclerCellView<EntryPointer, EntryItem> {
    REFLECT_DERIVED(EntryCell, RecyclerCellView)
};
// One kind of cell, with several records side by side in each.
struct EntryGrid : RecyclerSingle<EntryPointer, EntryCell> {
    REFLECT_DERIVED(EntryGrid, RecyclerSingle)
};
// Several kinds of cell, with one chosen for each record by its Type.
struct EntryList : RecyclerMulti<EntryPointer, EntryCell> {
    REFLECT_DERIVED(EntryList, RecyclerMulti)
};

class Recyclers : public Lists {
protected:
    Recyclers() {
        engine::classes->Add<EntryCell>();
        engine::classes->Add<EntryItem>();
        // 400 high, so that four cells of 100 fit in at once.
        scroller.GetRect().SetSize({600, 400});
    }
    EntryCell& MakeCell(int places, float height) {
        engine::SceneObject& cell = engine::UiRect::Create("cell", screen).GetObject();
        // The cell is a template that the list copies, so it must not be seen itself.
        cell.SetActive(false);
        cell.rect->SetSize({600, height});
        auto& view = cell.AddComponent<EntryCell>();
        for (int i = 0; i < places; ++i) {
            // The number of items decides how many records a cell takes.
            view.items.emplace_back(&engine::UiRect::Create("item", cell).GetObject().AddComponent<EntryItem>());
        }
        return view;
    }
    static std::vector<EntryPointer> Entries(int count) {
        std::vector<EntryPointer> entries;
        for (int i = 0; i < count; ++i) {
            entries.push_back(std::make_shared<Entry>());
            entries.back()->name = std::to_string(i);
            // Records 0, 3, 6 and so on are headers and the rest heroes; four records make header,
            // hero, hero, header.
            entries.back()->Type = i % 3 == 0 ? Kind::Header : Kind::Hero;
        }
        return entries;
    }
    /// Each cell in sight as "name: item item".
    Names InSight() {
        Names cells;
        // Asks the scroller for its cells and not the screen, which also holds the templates.
        for (engine::ListCell* cell : scroller.CellsInSight()) {
            cells.push_back(cell->Name() + ":");
            for (auto* item : cell->GetAllInChildren<EntryItem>()) cells.back() += " " + item->shown;
        }
        return cells;
    }

    engine::RecyclingList& scroller =
        engine::UiRect::Create("list", screen).GetObject().AddComponent<engine::RecyclingList>();
};

TEST_F(Recyclers, FillEachCellWithSeveralRecords) {
    auto& grid = scroller.GetObject().AddComponent<EntryGrid>();
    grid.scroller = &scroller;
    grid.cellView = &MakeCell(3, 100);
    grid.SetData(Entries(7));
    Run();
    // Seven records at three a cell need three cells. The last one is named as if it were full and
    // shows dashes for the records 7 and 8.
    EXPECT_EQ(InSight(), (Names{"Cell 0 to 2: 0 1 2", "Cell 3 to 5: 3 4 5", "Cell 6 to 8: 6 - -"}));

    grid.SetData(Entries(300));
    scroller.SetShare({0, 0.5f});
    grid.SetData(Entries(600));
    // The position is kept as a share of the whole length, even though the list has doubled.
    EXPECT_NEAR(scroller.Share().y, 0.5, 0.001);
    grid.JumpToDataIndex(100);
    // The index counts cells, not records: cell 100 begins with record 100 * 3 = 300.
    EXPECT_EQ(InSight().front(), "Cell 300 to 302: 300 301 302");
    grid.JumpToDataIndex(10, engine::Ease::OutQuad, 0.5f);
    // The jump takes half a second here, so it has to be over before the cells are compared.
    Run();
    EXPECT_EQ(InSight().front(), "Cell 30 to 32: 30 31 32");
}

TEST_F(Recyclers, ShowEachKindOfRecordInItsOwnCell) {
    auto& list = scroller.GetObject().AddComponent<EntryList>();
    list.scroller = &scroller;
    // In the order of Kind: the header is 60 high and the hero 120.
    list.cellViews = {&MakeCell(1, 60), &MakeCell(1, 120)};
    list.SetData(Entries(4));
    Run();
    EXPECT_EQ(InSight(), (Names{"Cell 0: 0", "Cell 1: 1", "Cell 2: 2", "Cell 3: 3"}));
    // Header, hero and hero lie before the fourth cell: 60 + 120 + 120 = 300.
    EXPECT_EQ(scroller.PlaceOf(3), 300);
}

// Lists that keep an object for each entry

struct Stat : IScrollViewItem, IModifiedGridListViewItem {
    std::string shown;
    REFLECT(Stat)
    void ApplyData(const std::any& record) override { shown = std::to_string(std::any_cast<int>(record)); }
    void Clear() override { shown.clear(); }
};

struct Stats : IModifiedGridListViewDatasource, engine::Component {
    int count = 0;
    int GetItemCount() override { return count; }
    void SetCellData(IModifiedGridListViewItem& cell, int index) override {
        // Adding the count makes it visible which refresh filled a cell: 3 entries give 3 4 5, and
        // 2 entries give 2 3.
        dynamic_cast<Stat&>(cell).shown = std::to_string(count + index);
    }
};

class ShortLists : public Lists {
protected:
    ShortLists() { engine::classes->Add<Stat>(); }
    /// Of those that can be seen.
    std::string Shown() {
        // Run before looking, so that objects destroyed by the step before are gone when the
        // caller counts them.
        Run(0.1);
        std::string texts;
        for (auto* item : content.GetObject().GetAllInChildren<Stat>()) texts += item->shown + " ";
        return texts;
    }

    Stat& original = engine::UiRect::Create("original", screen).GetObject().AddComponent<Stat>();
    engine::ScrollView& view = engine::UiRect::Create("view", screen).GetObject().AddComponent<engine::ScrollView>();
    engine::UiRect& content = engine::UiRect::Create("content", view.GetObject());
};

TEST_F(ShortLists, GridsUseTheirItemsAgain) {
    auto& grid = screen.AddComponent<ModifiedGridListView>();
    auto& stats = screen.AddComponent<Stats>();
    grid.content = &content;
    grid.itemPrefab = &original;
    grid.Init(stats);
    // Going from three entries to two leaves one item over. It is hidden but kept, so there are
    // still three objects.
    for (int count : {3, 2}) {
        stats.count = count;
        grid.RefreshData();
    }
    EXPECT_EQ(Shown(), "2 3 ");
    EXPECT_EQ(content.GetObject().Children().size(), 3u);
    // Starting anew drops the old items, the spare one too, so the refresh makes just the two it
    // needs.
    grid.Init(stats);
    grid.RefreshData();
    EXPECT_EQ(Shown(), "2 3 ");
    EXPECT_EQ(content.GetObject().Children().size(), 2u);
}

TEST_F(ShortLists, SnappingOnesKeepTheirItemsUntilCleared) {
    auto& handler = screen.AddComponent<SnapScrollViewHandler>();
    handler.scrollRect = &view.GetObject().AddComponent<engine::SnapScroll>();
    handler.InitiateElements(std::vector{1, 2, 3}, original);
    // One record for three items: the first is filled again, while the others stay with what they
    // had.
    handler.InitiateElements(std::vector{7}, original);
    EXPECT_EQ(Shown(), "7 2 3 ");
    handler.Clear();
    EXPECT_EQ(Shown(), "");
    // With nothing left to snap to, clearing also switches the snapping off.
    EXPECT_FALSE(handler.scrollRect->IsEnabled());
}

} // namespace
