#pragma once
#include "game/arena/abilities/framework/ArenaSpell.h"

#include <algorithm>
#include <ranges>
#include <utility>

namespace arena {

/// Gives a spell trails, fields or lasers that give a buff, twenty times a second, to whoever stands in them.
template <class Spell>
class GroundBuffSpell : public Spell {
public:
    void LateRefresh(float lateDelta) override {
        constexpr float applyBuffTick = 0.05f; // seconds

        currentBuffTick += lateDelta;
        if (currentBuffTick < applyBuffTick) return;
        currentBuffTick = 0;
        const auto standing = std::exchange(hitEntities, {});
        for (const auto& entity : standing | std::views::reverse) {
            if (entity && !HasDied(*entity)) this->GiveBuff(*entity, GroundBuffId());
        }
    }

protected:
    virtual const std::string& GroundBuffId() const = 0;
    virtual bool TakesGroundBuff(ArenaEntity& entity) const { return this->ValidateTarget(&entity); }

    /// The piece needs a `ColliderDetectorWithStay`.
    void WatchGround(ArenaProjectile& piece) {
        piece.onHitStay.Add(this, &GroundBuffSpell::OnGroundStay);
        piece.onHitExit.Add(this, &GroundBuffSpell::OnGroundExit);
    }

    std::vector<engine::Ref<ArenaEntity>> hitEntities; // on any piece since the last tick

private:
    void OnGroundStay(ArenaEntity& entity, ArenaProjectile&) {
        const bool isListed = std::ranges::count(hitEntities, &entity, &engine::Ref<ArenaEntity>::Get) > 0;
        if (!isListed && TakesGroundBuff(entity)) hitEntities.emplace_back(&entity);
    }
    void OnGroundExit(ArenaEntity& entity, ArenaProjectile&) {
        std::erase_if(hitEntities, [&](const auto& listed) { return listed == &entity; });
    }

    float currentBuffTick = 0; // seconds since the last tick
};

} // namespace arena
