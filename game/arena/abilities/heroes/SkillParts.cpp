#include "game/arena/abilities/heroes/SkillParts.h"

#include "game/arena/core/PresentationEvents.h"
#include "game/arena/world/effects/IArenaVfxHandler.h"

#include <ranges>
#include <utility>

namespace arena {

void GroundBuffSkill::WatchGround(ArenaProjectile& piece) {
    piece.onHitStay.Add(this, &GroundBuffSkill::OnGroundStay);
    piece.onHitExit.Add(this, &GroundBuffSkill::OnGroundExit);
}

void GroundBuffSkill::OnGroundStay(ArenaEntity& entity, ArenaProjectile&) {
    const bool isListed = std::ranges::find(hitEntities, &entity, &engine::Ref<ArenaEntity>::Get) != hitEntities.end();
    if (!isListed && ValidateTarget(&entity)) hitEntities.emplace_back(&entity);
}

void GroundBuffSkill::OnGroundExit(ArenaEntity& entity, ArenaProjectile&) {
    std::erase_if(hitEntities, [&](const auto& listed) { return listed == &entity; });
}

void GroundBuffSkill::LateRefresh(float lateDelta) {
    constexpr float applyBuffTick = 0.05f; // seconds

    currentBuffTick += lateDelta;
    if (currentBuffTick < applyBuffTick) return;
    currentBuffTick = 0;
    const auto standing = std::exchange(hitEntities, {});
    for (const auto& entity : standing | std::views::reverse) {
        if (!entity) continue;
        const IArenaAttackableEntity* attackable = entity->AsAttackable();
        if (!attackable || !attackable->IsDead()) GiveBuff(*entity, GroundBuffId());
    }
}

void HeldVfx::Show(const std::string& vfxId, ArenaEntity& anchor) {
    if (vfxId.empty()) return;
    const auto keep = [self = engine::Ref(this)](IArenaVfxHandler& created) {
        if (self) self->handler = &created;
    };
    Post(
        CoreGameplayEventID::ShowGameVfx,
        ShowVfxData{.vfxId = vfxId, .position = anchor.Position(), .attachTarget = &anchor, .createdVfxHandler = keep});
}

void HeldVfx::Hide() {
    if (handler && handler->CurrentLifeTime() > 0) handler->Hide();
    handler = nullptr;
}

} // namespace arena
