#include "game/combat/core/equipment/ArthurCane.h"

#include "engine/animation/Animator.h"
#include "engine/core/SceneObject.h"
#include "game/combat/core/units/SlotManagers.h"

namespace game {

engine::SceneObject* HandleArthurCane(std::string_view animatorName, engine::SceneObject& model,
                                      std::string_view anim) {
    auto* parts = model.GetComponent<BaseBodyPartManager>();
    engine::SceneObject* sword = parts ? parts->GetBodyPart("Sword") : nullptr;
    if (!sword) return nullptr;
    bool isCane = animatorName.find("Cane") != animatorName.npos;
    sword->SetActive(isCane);
    if (!isCane) return nullptr;
    if (auto* animator = sword->GetComponent<engine::Animator>()) animator->SetFlag(anim, true);
    return sword;
}

} // namespace game
