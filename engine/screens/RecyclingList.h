#pragma once
#include "engine/core/Pool.h"
#include "engine/tween/Tween.h"
#include "engine/ui/ScrollView.h"

#include <memory>
#include <vector>

namespace engine {

class RecyclingList;

/// One cell of a recycling list. It shows one entry after another, so filling it must set everything that it shows.
/// Each entry is a life of its own: tasks and tweens of the last one end, and a picture that comes too late finds its
/// `Ref` to the cell empty.
class ListCell : public Component {
public:
    REFLECT(ListCell)

    /// The entry that it shows.
    int Index() const { return index; }
    /// Shows the same entry again after its data changed; see `RecyclingList::RefreshCells`.
    virtual void RefreshCellView() {}

private:
    friend class RecyclingList;
    int index = -1;
    Pool* home = nullptr;
};

/// Tells a list what is in it. A component or a `Watched` can be one; the list forgets it when it ends.
struct IListSource {
    virtual ~IListSource() = default;
    virtual int GetNumberOfCells(RecyclingList& list) = 0;
    /// Along the way in which the list scrolls.
    virtual float GetCellViewSize(RecyclingList& list, int index) = 0;
    /// Takes a cell with `list.TakeCell(original)` and fills it. `cellIndex` counts the cells in sight.
    virtual ListCell& GetCellView(RecyclingList& list, int index, int cellIndex) = 0;
    /// Once for each new cell. Listeners and references that are set here or in the cell's created hook serve all its
    /// entries; those set while it is filled go with the entry.
    virtual void OnCellMade(RecyclingList& list, ListCell& cell) {}
};

/// Scrolls through any number of entries with cells only for those in sight.
///
///     list->SetSource(*this);
///     list->ReloadData();
class RecyclingList : public ScrollView {
public:
    int columns = 1; // cells side by side
    float spacing = 0;
    float columnSpacing = 0;
    float paddingBefore = 0;
    float paddingAfter = 0;
    float shortAlign = 0;       // where entries lie that don't fill the list: 0 at its beginning, 0.5 in its middle
    int marginCells = 0;        // kept ready on both sides of those in sight
    bool measuresCells = false; // cells are as long as their content; the source's sizes are first guesses
    REFLECT_DERIVED(RecyclingList, ScrollView, columns, spacing, columnSpacing, paddingBefore, paddingAfter, shortAlign,
                    marginCells, measuresCells)

    template <class O>
    void SetSource(O& newSource) {
        source = &newSource;
        sourceLife = ListenerLife(&newSource);
    }

    /// Asks the source for everything again and shows this share of the whole way from the beginning.
    void ReloadData(float share = 0);
    /// The same, staying where it is.
    void ReloadInPlace();
    /// Lets the cells in sight show their entries anew.
    virtual void RefreshCells();

    /// What stays as it is when entries are put in or taken out.
    struct Keep {
        bool end = false; // the distance to the end, instead of that to the beginning
        bool velocity = false;
    };
    /// The source knows of the change already.
    void InsertCells(int index, int count, const Keep& keep);
    void InsertCells(int index, int count) { InsertCells(index, count, {}); }
    void RemoveCells(int index, int count, const Keep& keep);
    void RemoveCells(int index, int count) { RemoveCells(index, count, {}); }

    /// A cell like this one, switched on and not filled yet. The original stays as it is: hide it if it can be seen.
    template <class C>
    C& TakeCell(const C& original) {
        return dynamic_cast<C&>(TakeCopy(original));
    }

    struct Jump {
        float align = 0; // 0 brings the entry to the beginning of the list, 0.5 to its middle, 1 to its end
        float seconds = 0;
        Ease ease = Ease::OutQuad;
        std::function<void()> onDone;
    };
    void JumpTo(int index, Jump jump);
    void JumpTo(int index) { JumpTo(index, {}); }

    int Count() const { return count; }
    /// Along the way in which it scrolls: how far it is, and how far it can be.
    float ScrollPosition() const { return Offset()[Axis()]; }
    float ScrollSize() const { return MaxOffset()[Axis()]; }
    /// Where an entry begins, from the beginning of the content.
    float PlaceOf(int index) const;
    float SizeOf(int index) const;
    /// None for an entry that is out of sight.
    ListCell* CellAt(int index) const;
    std::vector<ListCell*> CellsInSight() const;

    int Axis() const { return horizontal ? 0 : 1; }

    void OnCreated() override;
    void OnTouched(const Pointer& pointer) override;
    void OnScroll(const Pointer& pointer, glm::vec2 steps) override;
    void OnLateFrame() override;

private:
    struct Template {
        Ref<SceneObject> original;
        std::unique_ptr<Pool> pool;
    };
    /// One entry, or as many as there are columns.
    struct Line {
        float length = 0;
        float end = 0; // from the beginning of the content
    };
    /// An entry that has a cell; an empty one if it could not be filled.
    struct Shown {
        int index = 0;
        Ref<ListCell> cell;
    };

    ListCell& TakeCopy(const ListCell& original);
    Pool& PoolOf(SceneObject& original);

    float ReadLength(int line);
    void ReadLines();
    void MakeContent();
    void Change(int index, int added, const Keep& keep);
    /// Puts the lines one behind the other, and the content around them.
    void Arrange();
    float LineStart(int line) const { return line > 0 ? lines[line - 1].end + spacing : paddingBefore; }
    float ContentLength() const { return (lines.empty() ? paddingBefore : lines.back().end) + paddingAfter; }
    float ViewLength() const;
    void MoveTo(float place);

    void UpdateCells();
    void Fill(int index, int cellIndex);
    void PlaceCells();
    void MeasureCells();
    void GiveBack(ListCell* cell);
    void KeepCells(int first, int end);

    IListSource* source = nullptr;
    ListenerLife sourceLife;
    int count = 0;
    std::vector<Line> lines;
    std::vector<Shown> shown; // by index, without gaps
    std::vector<Template> templates;
    Tween jumping;
    int changes = 0; // of the entries and the cells, which the source may cause while it fills one
    int filled = -1; // the entry whose cell is being filled
    Ref<ListCell> lastTaken;
};

} // namespace engine
