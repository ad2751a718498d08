/*
 * Gives scene props their tag, name and active state, and outer walls a detector.
 */
#include "game/arena/world/props/HardProp.h"

#include "game/arena/world/props/PropParts.h"

namespace arena {

void HardProp::OnCreated() {
    FixedEntity::OnCreated();
    // These are written directly, because the setters inherited from FixedEntity do nothing.
    tag = EntityTag::HardProp;
    isActivated = true;
    name = GetObject().Name();
}

void LevelBoundary::OnCreated() {
    HardProp::OnCreated();
    GetObject().GetOrAddComponent<HardPropColliderDetector>();
}

} // namespace arena
