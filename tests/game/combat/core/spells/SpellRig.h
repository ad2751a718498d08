#pragma once
#include "engine/navigation/NavigationAgent.h"
#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/records/CastInfo.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/combat/core/spells/Spell.h"
#include "game/core/events/APIEventManager.h"
#include "tests/Heard.h"
#include "tests/game/combat/BattleRig.h"

/// A plain spell that lets a test see its cast and choose its projectile.
class OpenSpell : public game::Spell {
public:
    using Spell::castInfo;
    using Spell::projectileData;
};

/// A hero at the origin who learns spells that the test writes, and dummies to try them on.
class SpellRig : public BattleRig {
public:
    static constexpr glm::vec3 ahead{0, 0, 1};

    using BattleRig::BattleRig;

    Unit hero = Hero();
    Heard<game::DamageInfo> hits{game::EventID::TakeDamageEvent};

    /// A skill for the hero that deals 1 damage wherever it is told to, at once, and cools down for a second.
    static game::SpellData Skill() {
        game::SpellData row;
        row.SpellType = game::SpellType::Active;
        row.SpellSlotType = game::SpellSlotType::ActiveSlot;
        row.Cooldown = 1;
        row.CastRange = 8;
        row.TargetFilterFlags = game::TargetFilter::Enemy;
        row.CastingTypeFlags = game::CastingType::SelfDirection;
        row.ActionFlags = game::SpellActionFlag::Damage;
        row.SpellPhysicDamageBonus = 1;
        return row;
    }

    std::shared_ptr<OpenSpell> Learn(game::SpellData row, std::optional<game::ProjectileData> projectile = {}) {
        row.SpellID = nextSpellId++;
        auto spell = std::make_shared<OpenSpell>();
        spell->Construct(hero.Get(), row, nullptr);
        spell->projectileData = std::move(projectile);
        hero->AddSpell(spell, false);
        return spell;
    }

    /// Is placed exactly there, and stays.
    Unit Dummy(glm::vec3 position) {
        Unit dummy = Monster(501003, position);
        Run(1.5); // until it has grown out of its smoke
        dummy->GetComponent<engine::NavigationAgent>()->SetEnabled(false);
        dummy->SetPosition(position);
        return dummy;
    }

    void Frames(int count, double length = 0.02) {
        for (int i = 0; i < count; ++i) app.GetLoop().RunFrame(length);
    }
    int HitsOn(const Unit& unit) const {
        return static_cast<int>(std::ranges::count(hits.all, unit, &game::DamageInfo::TargetUnit));
    }
    bool IsHeroLocked() const {
        return hero->Status().LockMovement.GetValue() || hero->Status().LockRotation.GetValue();
    }
    template <class StatId>
    void RaiseStat(StatId stat, float bonus) {
        hero->AddStatModifier({{game::StatModifier{.StatID = static_cast<int>(stat), .BaseBonus = bonus}}});
    }

private:
    int nextSpellId = 90000;
};

#define EXPECT_AT(actual, ...) EXPECT_LT(glm::distance(actual, glm::vec3(__VA_ARGS__)), 0.01f) << Text(actual)
inline std::string Text(const glm::vec3& point) {
    return fmt::format("({}, {}, {})", point.x, point.y, point.z);
}
