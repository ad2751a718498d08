/*
 * Answers questions about what is on screen from one snapshot taken in the constructor. SeeScreens
 * delivers the things, the constructor drops those that are hidden, and all searches then run over
 * what is left, in its order. A search goes by path, part by part, or by the label that an object
 * shows. PathOf goes the other way and tries out paths with the same search until one is narrow
 * enough. Results point to live scene objects, so the snapshot is of use only while the scene
 * stays as it was.
 */
#include "engine/play/Finder.h"

#include "engine/ui/Graphic.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Text.h"
#include "engine/ui/Widget.h"

#include <algorithm>
#include <charconv>

namespace engine {
namespace {

constexpr std::size_t longestOverview = 30; // things that a message names

bool Contains(const Rect& outer, const Rect& inner) {
    return inner.x >= outer.x && inner.y >= outer.y && inner.Right() <= outer.Right() &&
           inner.Bottom() <= outer.Bottom();
}

// The first label that isn't empty among the active visuals of this very object; children don't
// count. Empty when there is none.
std::string OwnLabel(const SceneObject& object) {
    std::string label;
    for (const Visual* visual : UiParts::Of(*object.rect).visuals) {
        if (visual->IsActive() && label.empty()) label = visual->Label();
    }
    return label;
}

/// Top to bottom, left to right, as one reads.
bool ReadsBefore(const Seen* a, const Seen* b) {
    if (a->area.y != b->area.y) return a->area.y < b->area.y;
    return a->area.x < b->area.x;
}

/// Where the entries of a list lie: below the content of a scroll view, or below the object itself.
const SceneObject& HolderOfEntries(const SceneObject& list) {
    const auto* scroll = list.GetInChildren<ScrollView>();
    const UiRect* content = scroll ? scroll->Content() : nullptr;
    return content ? content->GetObject() : list;
}

} // namespace

Finder::Finder() : seen(SeeScreens()) {
    // What a later, solid thing hides completely isn't seen, unless that thing is a part of it.
    std::vector<Seen> visible;
    // These point into `seen`, which therefore must stay untouched until the loop is over.
    std::vector<const Seen*> covers;
    // Backwards, so that `covers` holds just the things that come later than the one being looked
    // at.
    for (auto thing = seen.rbegin(); thing != seen.rend(); ++thing) {
        bool isHidden = std::ranges::any_of(covers, [&](const Seen* cover) {
            // One cover has to hide the whole area by itself; two that hide half each leave the
            // thing visible.
            return Contains(cover->area, thing->area) && !cover->object->IsBelow(*thing->object);
        });
        if (!isHidden) visible.push_back(*thing);
        if (thing->covers) covers.push_back(&*thing);
    }
    // Collected back to front, so this restores the order from SeeScreens, which the searches and
    // TextOf pass on.
    std::ranges::reverse(visible);
    seen = std::move(visible);
}

// The result points into `seen` and is null for an object that isn't visible.
const Seen* Finder::Find(const SceneObject& object) const {
    auto found = std::ranges::find(seen, &object, &Seen::object);
    return found == seen.end() ? nullptr : &*found;
}

Rect Finder::VisibleArea(const SceneObject& object) const {
    // An object that isn't seen has an empty area, which is no error here.
    const Seen* found = Find(object);
    return found ? found->area : Rect{};
}

std::vector<SceneObject*> Finder::FindAll(std::string_view what) const {
    // Quotes ask for a label only. Without them a path wins, and labels are tried only when no
    // object matches, so a text that equals some object's name needs the quotes.
    bool isQuoted = what.size() >= 2 && what.front() == '"' && what.back() == '"';
    if (isQuoted) return FindByLabel(what.substr(1, what.size() - 2));
    std::vector<SceneObject*> found = FindByPath(what);
    return found.empty() ? FindByLabel(what) : found;
}

std::vector<SceneObject*> Finder::FindByPath(std::string_view path) const {
    std::vector<SceneObject*> found;
    // Each round takes one part and narrows `found` to its matches. From "lstOffers[2]/btnBuy" the
    // first round cuts off "lstOffers[2]", looks for lstOffers with index 2, and leaves "btnBuy"
    // to be sought below the entry picked.
    for (bool isFirst = true; !path.empty(); isFirst = false) {
        std::string_view part = path.substr(0, path.find('/'));
        // The last part has no slash after it, so the count is limited to what is left.
        path.remove_prefix(std::min(part.size() + 1, path.size()));
        // Stays negative when no number is given, and then all matches are kept.
        int index = -1;
        if (std::size_t bracket = part.find('['); bracket != part.npos && part.ends_with(']')) {
            std::from_chars(part.data() + bracket + 1, part.data() + part.size() - 1, index);
            part = part.substr(0, bracket);
        }
        std::vector<SceneObject*> next;
        for (const Seen& thing : seen) {
            // The first part may match anywhere; later ones must lie below a match of the part
            // before. Once a part finds nothing, the following ones can't either.
            bool isBelow = isFirst || std::ranges::any_of(found, [&](const SceneObject* above) {
                               return thing.object->IsBelow(*above);
                           });
            if (isBelow && thing.object->Name() == part) next.push_back(thing.object);
        }
        found = index < 0 ? next : PickIndexed(next, index);
    }
    return found;
}

/// [2] is the third of several matches, or the third entry of the only one.
std::vector<SceneObject*> Finder::PickIndexed(std::vector<SceneObject*> found, int index) const {
    std::vector<const Seen*> entries;
    if (found.size() == 1) {
        for (const SceneObject* child : HolderOfEntries(*found.front()).Children()) {
            // Only entries that are seen count, so an index refers to what is visible now and not
            // to the place among all children.
            if (const Seen* entry = Find(*child)) entries.push_back(entry);
        }
    } else {
        // These matches were taken from `seen`, so Find can't return null for them.
        for (const SceneObject* object : found) entries.push_back(Find(*object));
    }
    std::ranges::stable_sort(entries, ReadsBefore);
    // Past the end is an empty result, which PathOf uses to stop counting. Callers pass no
    // negative index.
    if (index >= static_cast<int>(entries.size())) return {};
    return {entries[index]->object};
}

std::vector<SceneObject*> Finder::FindByLabel(std::string_view label) const {
    std::vector<SceneObject*> found;
    for (const Seen& thing : seen) {
        if (OwnLabel(*thing.object) == label) found.push_back(thing.object);
    }
    return found;
}

// Joins the labels of the object and of everything seen below it with spaces, in the order of
// `seen`.
std::string Finder::TextOf(const SceneObject& object) const {
    std::string text;
    for (const Seen& thing : seen) {
        if (thing.object != &object && !thing.object->IsBelow(object)) continue;
        std::string label = OwnLabel(*thing.object);
        if (!label.empty()) text += (text.empty() ? "" : " ") + label;
    }
    return text;
}

// Starts with the bare name and puts ancestors in front while several things match. An index comes
// last, when names alone can't tell them apart.
std::string Finder::PathOf(const SceneObject& object) const {
    std::string path = object.Name();
    std::vector<SceneObject*> matches = FindByPath(path);
    for (const SceneObject* above = object.Parent(); above && matches.size() > 1; above = above->Parent()) {
        std::string longer = above->Name() + "/" + path;
        std::vector<SceneObject*> fewer = FindByPath(longer);
        // An ancestor that doesn't reduce the matches, or that isn't seen itself and so leaves
        // none, is left out of the path. The next one up is tried with the path as it was.
        if (fewer.empty() || fewer.size() == matches.size()) continue;
        path = std::move(longer);
        matches = std::move(fewer);
    }
    // More than one match is left here, so PickIndexed counts among the matches and not among the
    // entries of a single one, just as FindByPath will.
    for (int index = 0; matches.size() > 1; ++index) {
        std::vector<SceneObject*> picked = PickIndexed(matches, index);
        if (picked.empty()) break;
        if (picked.front() == &object) return fmt::format("{}[{}]", path, index);
    }
    return path;
}

std::string Finder::Overview() const {
    std::string text;
    std::size_t count = 0;
    for (const Seen& thing : seen) {
        const SceneObject& object = *thing.object;
        bool isWidget = UiParts::Of(*object.rect).widget != nullptr;
        std::string label = isWidget ? TextOf(object) : OwnLabel(object);
        // A text inside a widget is already part of that widget's TextOf and would be named twice.
        bool belongsToWidget = !isWidget && object.GetInParents<Widget>();
        if ((!isWidget && label.empty()) || belongsToWidget) continue;
        // The 31st thing isn't named but turned into the ellipsis.
        if (++count > longestOverview) return text + ", …";
        text += text.empty() ? "" : ", ";
        text += object.Name();
        if (!label.empty()) text += " \"" + label + "\"";
    }
    return text.empty() ? "nothing" : text;
}

} // namespace engine
