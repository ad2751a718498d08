#include "game/arena/world/overhead/ArenaCharacterHeadUI.h"

namespace arena {

void ArenaCharacterHeadUI::SetPosition(const glm::vec3& position) {
    GetTransform().SetPosition(position + offset);
    if (const engine::SceneObject* parent = GetObject().Parent())
        fromParent = position + offset - parent->GetTransform().Position();
}

void ArenaCharacterHeadUI::OnLateFrame() {
    GetTransform().SetRotation(glm::quat(1, 0, 0, 0));
    // Figures lean away from the camera, so the body is not above the feet: as a plain child it would circle them.
    if (fromParent) GetTransform().SetPosition(GetObject().Parent()->GetTransform().Position() + *fromParent);
}

} // namespace arena
