#pragma once
#include "game/arena/core/PresentationEvents.h"
#include "game/arena/entities/objects/ArenaProjectile.h"
#include "game/arena/world/props/IStaticMapProp.h"
#include "tests/game/arena/ArenaRig.h"

#include <gtest/gtest.h>

/// An arena that writes down what abilities post, with props that can't be hurt.
class AttackRig : public ArenaRig, public engine::Watched {
public:
    static constexpr glm::vec3 ahead{0, 0, 1};

    struct Prop : arena::ArenaEntity, arena::IStaticMapProp {
        REFLECT_DERIVED(Prop, ArenaEntity)
        bool stopsBullets = true;
        bool isWalkable = false;
        bool Walkable() const override { return isWalkable; }
        bool PreventBulletGoThrough() const override { return stopsBullets; }
    };

    /// `attack` holds the fields of the spell record "tried", which the weapon of that name gives.
    explicit AttackRig(std::string_view attack = {}, Options options = {});

    /// A dummy that holds the weapon "tried", with some of its stats changed.
    arena::ArenaHero& Armed(const std::function<void(arena::CharacterBaseStatData&)>& change = {});
    /// A cube of one unit.
    Prop& AddProp(glm::vec3 at, bool stopsBullets = true);
    /// Runs frames until the condition holds, for at most 5 s. Returns the milliseconds that this took.
    int Until(const std::function<bool()>& holds, int frameLength = 20);
    std::vector<arena::ArenaProjectile*> Projectiles() const;
    static float Lost(const arena::ArenaHero& hero) { return hero.GetMaxHp() - hero.GetCurrentHp(); }
    static bool IsFree(const arena::ArenaHero& hero) {
        return hero.CanMove() && hero.CanRotate() && !hero.CastingSpell();
    }

    std::vector<arena::TakeDamageData> hits;
    std::vector<std::string> shown; // the ids of effects, sounds and buffs

private:
    void OnDamage(const arena::TakeDamageData& hit) { hits.push_back(hit); }
    void OnBuff(const arena::TakeBuffData& buff) { shown.push_back(buff.buffId); }
    void OnVfx(const arena::ShowVfxData& effect) { shown.push_back(effect.vfxId); }
    void OnSfx(const arena::PlaySfxData& sound) { shown.push_back(sound.sfxId); }
};
