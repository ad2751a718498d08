/*
 * Shows a long list with cells for just the entries in sight and a few around them. ReadLines asks
 * the source for lengths, Arrange turns them into places and sizes the content, and UpdateCells
 * then takes cells from pools for what has come into sight and gives back the rest. The source and
 * the cells may change the list from within their callbacks. The counter `changes` grows with each
 * change and each update, so an outer pass that finds it altered stops and leaves the newer result
 * alone.
 */
#include "engine/screens/RecyclingList.h"

#include "engine/assets/Instantiate.h"
#include "engine/core/Faults.h"
#include "engine/ui/Layout.h"

namespace engine {

void RecyclingList::OnCreated() {
    MakeContent();
}

void RecyclingList::MakeContent() {
    if (content) return;
    UiRect& made = UiRect::Create("Content", GetObject());
    made.Fill();
    content = &made;
}

// Entries

float RecyclingList::ReadLength(int line) {
    float length = 0;
    for (int index = line * columns; index < std::min((line + 1) * columns, count); ++index) {
        length = std::max(length, source->GetCellViewSize(*this, index));
    }
    return length;
}

void RecyclingList::ReadLines() {
    ++changes;
    count = source && !sourceLife.IsGone() ? std::max(source->GetNumberOfCells(*this), 0) : 0;
    // Rounds up: 7 entries in 3 columns make 3 lines.
    lines.resize((count + columns - 1) / columns);
    for (std::size_t line = 0; line < lines.size(); ++line) lines[line].length = ReadLength(static_cast<int>(line));
    Arrange();
}

void RecyclingList::Arrange() {
    MakeContent(); // it may be filled before it was ever seen
    // UpdateCells searches these ends by halving, so they must not decrease from line to line.
    for (std::size_t i = 0; i < lines.size(); ++i) lines[i].end = LineStart(static_cast<int>(i)) + lines[i].length;

    // Read before the anchors change and written back at the end, so that the content stays
    // scrolled where it was.
    const glm::vec2 offset = Offset();
    UiRect& rect = *Content();
    rect.pivot = rect.anchorMin = {0, 1};
    rect.anchorMax = {1, 1};
    rect.sizeDelta = {0, 0};
    if (Axis() == 0) {
        rect.anchorMin = {0, 0};
        rect.anchorMax = {0, 1};
    }
    rect.sizeDelta[Axis()] = ContentLength();
    rect.anchoredPosition = {-offset.x, offset.y};
}

// The share runs from 0 at the beginning to 1 at the end: 0.5 of a scroll size of 1000 goes to
// 500.
void RecyclingList::ReloadData(float share) {
    KeepCells(0, 0);
    ReadLines();
    StopMoving();
    MoveTo(share * ScrollSize());
}

void RecyclingList::ReloadInPlace() {
    float place = ScrollPosition();
    // All cells go back first, as their numbers may stand for other entries after the reading.
    KeepCells(0, 0);
    ReadLines();
    MoveTo(place);
}

void RecyclingList::InsertCells(int index, int added, const Keep& keep) {
    Change(index, added, keep);
}
void RecyclingList::RemoveCells(int index, int removed, const Keep& keep) {
    Change(index, -removed, keep);
}

// Serves both ways: a negative number removes. The length and the place are noted before anything
// changes, for the move at the end.
void RecyclingList::Change(int index, int added, const Keep& keep) {
    float lengthBefore = ContentLength();
    float place = ScrollPosition();
    // With 5 entries and 2 to remove, the last possible index is 3, so 4 becomes 3.
    index = std::clamp(index, 0, std::max(count + std::min(added, 0), 0));
    // Cells before the change keep their entries; all from there on would carry wrong numbers.
    KeepCells(0, index);
    // With several columns the entries behind the change move to other lines, so every length is
    // read anew. The same happens when the source's count doesn't match the change.
    if (columns > 1 || !source || source->GetNumberOfCells(*this) != count + added) {
        ReadLines();
    } else {
        // The other lines keep the lengths that were measured.
        ++changes;
        count += added;
        if (added > 0) {
            lines.insert(lines.begin() + index, added, {});
            for (int line = index; line < index + added; ++line) lines[line].length = ReadLength(line);
        } else {
            lines.erase(lines.begin() + index, lines.begin() + index - added);
        }
        Arrange();
    }
    if (!keep.velocity) StopMoving();
    // Keeps the distance to the end: at place 300, growing from 1000 to 1150 moves the list to
    // 450.
    MoveTo(keep.end ? place + ContentLength() - lengthBefore : place);
}

void RecyclingList::RefreshCells() {
    // Goes through a copy, as a cell that is refreshed may change the list.
    for (const Shown& entry : std::vector(shown)) {
        if (entry.cell) entry.cell->RefreshCellView();
    }
}

// Places

float RecyclingList::ViewLength() const {
    return GetRect().Size()[Axis()];
}

float RecyclingList::PlaceOf(int index) const {
    return count > 0 ? LineStart(std::clamp(index, 0, count - 1) / columns) : paddingBefore;
}

float RecyclingList::SizeOf(int index) const {
    return index >= 0 && index < count ? lines[index / columns].length : 0;
}

void RecyclingList::MoveTo(float place) {
    glm::vec2 offset = Offset();
    // A finger may pull the list past its ends; any other move stops there.
    offset[Axis()] = IsDragged() ? place : std::clamp(place, 0.0f, ScrollSize());
    SetOffset(offset);
    UpdateCells();
}

void RecyclingList::JumpTo(int index, Jump jump) {
    jumping.Kill();
    StopMoving();
    // An align of 0 puts the entry at the beginning of the view, 1 at its end. With 0.5, an entry
    // of 100 at place 500 in a view of 300 gives 500 - 0.5 * 200 = 400.
    float goal = std::clamp(PlaceOf(index) - jump.align * (ViewLength() - SizeOf(index)), 0.0f, ScrollSize());
    if (jump.seconds <= 0) {
        MoveTo(goal);
        if (jump.onDone) jump.onDone();
        return;
    }
    jumping = TweenValue(*this, ScrollPosition(), goal, jump.seconds, [this](float place) { MoveTo(place); })
                  .SetEase(jump.ease)
                  .SetUnscaled()
                  .OnComplete(std::move(jump.onDone));
}

void RecyclingList::OnTouched(const Pointer& pointer) {
    // The player's hand wins over a jump, which would otherwise go on setting the place against
    // it.
    jumping.Kill();
    ScrollView::OnTouched(pointer);
}

void RecyclingList::OnScroll(const Pointer& pointer, glm::vec2 steps) {
    jumping.Kill();
    ScrollView::OnScroll(pointer, steps);
}

void RecyclingList::OnLateFrame() {
    ScrollView::OnLateFrame();
    // After the base class, which may have moved the content in this frame.
    UpdateCells();
}

// Cells

ListCell* RecyclingList::CellAt(int index) const {
    for (const Shown& entry : shown) {
        if (entry.index == index) return entry.cell.Get();
    }
    return nullptr;
}

std::vector<ListCell*> RecyclingList::CellsInSight() const {
    std::vector<ListCell*> cells;
    for (const Shown& entry : shown) {
        if (entry.cell) cells.push_back(entry.cell.Get());
    }
    return cells;
}

void RecyclingList::UpdateCells() {
    if (!IsActive()) return; // a cell could not be created now
    float from = ScrollPosition();
    float to = from + ViewLength();
    // The first line that ends behind the upper edge; one that ends exactly on it is out of sight.
    auto firstLine = std::ranges::upper_bound(lines, from, {}, &Line::end) - lines.begin();
    auto endLine = firstLine;
    while (endLine < std::ssize(lines) && LineStart(static_cast<int>(endLine)) < to) ++endLine;
    int first = std::max(static_cast<int>(firstLine) * columns - marginCells, 0);
    int end = std::min(static_cast<int>(endLine) * columns + marginCells, count);

    // Also makes an outer update that is still running stop after this one.
    int before = ++changes;
    KeepCells(first, end);
    if (before != changes) return;
    for (int index = first; index < end; ++index) {
        // The shown cells are in the order of the entries and without gaps, so an entry's position
        // is its distance from the first. A gap at the front or the back is filled one by one.
        std::size_t place = index - first;
        if (place < shown.size() && shown[place].index == index) continue;
        Fill(index, static_cast<int>(place));
        if (before != changes) return; // the source has changed or moved the list, which has its cells by now
    }
    // Measured before they are placed, since a new length moves all that follows.
    MeasureCells();
    PlaceCells();
}

void RecyclingList::Fill(int index, int cellIndex) {
    int before = changes;
    lastTaken = nullptr;
    // TakeCopy reads the entry's number from here. The outer value comes back afterwards, because
    // the source may cause another filling from within this one.
    int outer = std::exchange(filled, index);
    Ref<ListCell> cell;
    try {
        cell = &source->GetCellView(*this, index, cellIndex);
    } catch (const std::exception& error) {
        Faults::Report("Entry {} of the list '{}' can't be shown: {}", index, Name(), error.what());
        // Keeps the cell that was taken before the failure, or none. The entry is listed either
        // way, so it is not tried again in every frame.
        cell = lastTaken;
    }
    filled = outer;
    // The list has changed meanwhile, and this position may belong to another entry.
    if (before != changes) return GiveBack(cell.Get());
    shown.insert(shown.begin() + cellIndex, {index, cell});
}

void RecyclingList::PlaceCells() {
    int across = 1 - Axis();
    float room = Content()->Size()[across];
    // A room of 320 with 3 columns and a spacing of 10 gives a width of 100, and entry 4 in column
    // 1 starts at 110.
    float width = (room - columnSpacing * static_cast<float>(columns - 1)) / static_cast<float>(columns);
    // Only content shorter than the view is shifted; shortAlign says which share of the free room
    // goes before it.
    float lead = shortAlign * std::max(ViewLength() - ContentLength(), 0.0f);
    for (const Shown& entry : shown) {
        UiRect* rect = entry.cell ? entry.cell->GetObject().rect : nullptr;
        if (!rect) continue;
        glm::vec2 place, size;
        place[Axis()] = lead + PlaceOf(entry.index);
        place[across] = static_cast<float>(entry.index % columns) * (width + columnSpacing);
        size[Axis()] = SizeOf(entry.index);
        size[across] = width;
        rect->Pin({0, 1}, {place.x, -place.y}, size);
    }
}

void RecyclingList::MeasureCells() {
    if (!measuresCells) return;
    float moved = 0;
    bool hasChanged = false;
    for (const Shown& entry : shown) {
        UiRect* rect = entry.cell ? entry.cell->GetObject().rect : nullptr;
        if (!rect) continue;
        Line& line = lines[entry.index / columns];
        float growth = WishedLength(*rect, Axis()) - line.length;
        // Differences below half a unit are left alone, so that rounding doesn't rearrange the
        // list in each frame.
        if (std::abs(growth) < 0.5f) continue;
        if (line.end <= ScrollPosition()) moved += growth; // what is in sight stays where it is
        line.length += growth;
        hasChanged = true;
    }
    if (!hasChanged) return;
    Arrange();
    // Lines above the view have grown or shrunk by this much; without the shift the visible ones
    // would jump.
    glm::vec2 offset = Offset();
    offset[Axis()] += moved;
    SetOffset(offset);
}

Pool& RecyclingList::PoolOf(SceneObject& original) {
    std::erase_if(templates, [](const Template& known) { return !known.original; });
    for (Template& known : templates) {
        if (known.original == &original) return *known.pool;
    }
    auto make = [this, copied = Ref<SceneObject>(&original)](SceneObject* parent) -> SceneObject& {
        SceneObject& made = Instantiate(*copied, parent);
        made.SetActive(true); // created now, so that what its parts refer to serves all its lives
        // Runs when a copy is made and not at each reuse, which suits the adding of listeners.
        source->OnCellMade(*this, *made.GetComponent<ListCell>());
        made.SetActive(false);
        return made;
    };
    // Cells keep a pointer to their pool, so it lives on the heap and stays put when the vector
    // grows.
    templates.push_back({&original, std::make_unique<Pool>(make)});
    return *templates.back().pool;
}

ListCell& RecyclingList::TakeCopy(const ListCell& original) {
    Pool& pool = PoolOf(original.GetObject());
    SceneObject& object = pool.Take(&Content()->GetObject());
    ListCell& cell = *object.GetComponent<ListCell>();
    // Set before the cell is switched on, so that hooks which run then already find their entry.
    cell.index = filled;
    cell.home = &pool;
    // Lets Fill find the cell should the source fail after taking it.
    lastTaken = &cell;
    object.SetActive(true);
    return cell;
}

void RecyclingList::GiveBack(ListCell* cell) {
    if (!cell) return;
    // Marks the cell as showing nothing before it goes back. One without a home belongs to no pool
    // and is left where it is.
    cell->index = -1;
    if (cell->home) cell->home->GiveBack(cell->GetObject());
}

/// Gives back those of all other entries. They may answer that with another change of the list, as when a field ends
/// its edit, so they are out of it first.
void RecyclingList::KeepCells(int first, int end) {
    std::vector<Ref<ListCell>> leaving;
    // An empty range, as from 0 to 0, lets every cell go.
    std::erase_if(shown, [&](const Shown& entry) {
        if (entry.index >= first && entry.index < end) return false;
        leaving.push_back(entry.cell);
        return true;
    });
    for (const auto& cell : leaving) GiveBack(cell.Get());
}

} // namespace engine
