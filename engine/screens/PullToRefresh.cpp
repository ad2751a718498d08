/*
 * Measures each frame how far the scroll view is beyond its ends, passes changes to the gizmo and
 * posts the refresh events when a drag ends at a full pull or more.
 */
#include "engine/screens/PullToRefresh.h"

namespace engine {

void PullGizmo::OnPull(double power) {
    GetObject().SetActive(power != 0);
}

void PullToRefresh::OnCreated() {
    view = GetInParents<ScrollView>();
    if (view) view->onDragEnded.Add(this, &PullToRefresh::Release);
    if (gizmo) gizmo->GetObject().SetActive(false);
}

double PullToRefresh::Power() const {
    if (!view) return 0;
    int axis = view->horizontal ? 0 : 1;
    float offset = view->Offset()[axis];
    // With a pull length of 120, an offset of -60 gives 0.5; one of 520 where 400 is the most
    // gives -1. Less than one unit counts as none.
    float over = offset - std::clamp(offset, 0.0f, view->MaxOffset()[axis]);
    return std::abs(over) < 1 ? 0 : -over / pullLength;
}

void PullToRefresh::OnFrame() {
    double power = Power();
    // Told only on a change, which includes the return to 0 that switches the gizmo off.
    if (std::exchange(shown, power) != power && gizmo) gizmo->OnPull(power);
}

void PullToRefresh::Release() {
    double power = Power();
    if (!IsActive() || std::abs(power) < 1) return;
    onRefresh.Post();
    onRefreshWithSign.Post(power > 0 ? 1.0f : -1.0f);
}

} // namespace engine
