#include "engine/screens/SnapScroll.h"

#include "engine/screens/RecyclingList.h"

namespace engine {
namespace {

constexpr float glideSeconds = 0.3f; // how far ahead of the finger the next resting place is looked for

} // namespace

void SnapScroll::OnCreated() {
    view = GetComponent<ScrollView>();
    if (!view) return;
    view->onDragBegan.Add(this, &SnapScroll::Stop);
    view->onDragEnded.Add(this, &SnapScroll::Snap);
}

std::vector<SnapScroll::Entry> SnapScroll::Entries() const {
    std::vector<Entry> entries;
    if (auto* list = dynamic_cast<RecyclingList*>(view.Get())) {
        for (int i = 0; i < list->Count(); ++i) entries.push_back({list->PlaceOf(i), list->SizeOf(i)});
        return entries;
    }
    const UiRect* content = view ? view->Content() : nullptr;
    if (!content) return entries;
    for (SceneObject* child : content->GetObject().Children()) {
        if (!child->rect || !child->IsActiveSelf()) continue;
        Rect area = child->rect->CanvasArea();
        const glm::vec2 middle = content->FromCanvas(area.Center());
        const glm::vec2 size = child->rect->Size();
        const glm::vec2 corner = glm::vec2(0, 1) - content->pivot;
        const glm::vec2 fromCorner = middle - corner * content->Size();
        float place = view->horizontal ? fromCorner.x - size.x / 2 : -fromCorner.y - size.y / 2;
        entries.push_back({place, view->horizontal ? size.x : size.y});
    }
    return entries;
}

float SnapScroll::RestOf(const Entry& entry) const {
    int axis = view->horizontal ? 0 : 1;
    float room = view->GetRect().Size()[axis] - entry.length;
    return std::clamp(entry.place - align * room, 0.0f, view->MaxOffset()[axis]);
}

void SnapScroll::Snap() {
    if (!IsActive()) return;
    int axis = view->horizontal ? 0 : 1;
    float goal = view->Offset()[axis] + view->velocity[axis] * glideSeconds;
    auto entries = Entries();
    auto nearest =
        std::ranges::min_element(entries, {}, [&](const Entry& entry) { return std::abs(RestOf(entry) - goal); });
    if (nearest != entries.end()) ScrollTo(static_cast<int>(nearest - entries.begin()));
}

void SnapScroll::ScrollTo(int index, float duration) {
    auto entries = Entries();
    if (index < 0 || index >= std::ssize(entries)) return;
    Stop();
    glm::vec2 offset = view->Offset();
    offset[view->horizontal ? 0 : 1] = RestOf(entries[index]);
    view->ScrollTo(offset, duration);
    if (duration <= 0) return Select(index);
    settling = CallAfter(*this, duration, [this, index] { Select(index); }).SetUnscaled();
}

void SnapScroll::Select(int index) {
    if (std::exchange(selected, index) != index) onSelectionChanged.Post(index);
}

} // namespace engine
