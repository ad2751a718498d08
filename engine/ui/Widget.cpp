#include "engine/ui/Widget.h"

#include "engine/ui/UiGroup.h"
#include "engine/ui/UiParts.h"

namespace engine {

bool Widget::IsInteractable() const {
    if (!interactable) return false;
    for (const UiRect* rect = GetObject().rect; rect; rect = rect->Parent()) {
        const UiGroup* group = On(UiParts::Of(*rect).group);
        if (!group) continue;
        if (!group->interactable) return false;
        if (group->ignoresParents) break;
    }
    return true;
}

void Widget::OnPointerDown(const Pointer&) {
    isPressed = true;
}
void Widget::OnPointerUp(const Pointer&) {
    isPressed = false;
}

} // namespace engine
