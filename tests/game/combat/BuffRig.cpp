#include "tests/game/combat/BuffRig.h"

#include "game/combat/core/projectiles/SpellProjectile.h"
#include "game/combat/core/spells/SpellCreator.h"

using namespace engine;
using namespace game;

namespace {

constexpr int mangosteen = 501001, matchlock = 2001;

} // namespace

BuffRig::BuffRig() {
    APIEventManager::Dispatcher().RegisterListener(EventID::TakeDamageEvent, this, &BuffRig::OnHit);
}

BuffRig::~BuffRig() {
    RemoveAll(); // before the rows of their buffs go
}

int BuffRig::Define(BuffData row, std::vector<BuffEffectData> effects) {
    ContentDataStorage& storage = ContentManager::Instance()->Storage;
    for (BuffEffectData& effect : effects) {
        row.EffectsID.push_back(effect.ID = nextId++);
        storage.BuffEffectDatas.Add({&effectRows.emplace_back(std::move(effect))});
    }
    row.ID = nextId++;
    if (row.TriggerType == BuffEventType::None) row.TriggerType = BuffEventType::Immediately;
    if (row.BuffAddPercentage == 0) row.BuffAddPercentage = 100;
    if (row.StackGroupId == 0) row.StackGroupId = -1;
    if (row.GroupCooldownId == 0) row.GroupCooldownId = -1;
    storage.BuffDatas.Add({&buffRows.emplace_back(std::move(row))});
    return buffRows.back().ID;
}

void BuffRig::Grant(int buffId, AttackableUnit* from, AttackableUnit& target) {
    GameplayHelper::TriggerTakeBuffAction({.BuffID = buffId, .From = from, .Target = &target});
}

AttackableUnit& BuffRig::Dummy(glm::vec3 position) {
    AttackableUnit& dummy = *Monster(mangosteen, position);
    dummy.Stats().InitCharacterStats(dummy, {.MaxHP = 10000, .Attack = 100, .MoveSpeed = 3, .AttackSpeed = 1});
    return dummy;
}

AttackableUnit& BuffRig::Hero(AttackType type) {
    AttackableUnit& hero = *BattleRig::Hero(glm::vec3(2, 0, 2));
    CharacterData character = hero.CharData();
    character.AttackType = type;
    hero.LoadCharacterData(character);
    hero.Stats().InitCharacterStats(hero, {.MaxHP = 10000, .Attack = 1000, .MoveSpeed = 3, .AttackSpeed = 1});
    if (type == AttackType::Range) {
        SpellData gun = *ContentManager::Instance()->GetSpellData(matchlock);
        gun.OverrideLogicScript.clear();
        weapon.PrimarySpell = SpellCreator::CreateSpell(&hero, &gun, &weapon);
        hero.AddSpell(weapon.PrimarySpell, true);
    }
    return hero;
}

void BuffRig::Attack(AttackableUnit& hero) {
    hero.Cast(*hero.NormalAttackSpell, nullptr, {0, 0, 1});
    Run(0.7);
}

void BuffRig::Remove(AttackableUnit& unit) {
    Objects().RemoveGameUnit(&unit);
    Objects().RemoveObject(&unit, true);
}

void BuffRig::RemoveAll() {
    for (const Ref<AttackableUnit>& unit : std::vector(Objects().Units())) {
        if (unit) Remove(*unit);
    }
}

std::vector<SpellProjectile*> BuffRig::Flying(int projectileId) const {
    auto found = All<SpellProjectile>();
    std::erase_if(found, [&](const SpellProjectile* shot) { return shot->Data.ProjectileID != projectileId; });
    return found;
}

std::vector<float> BuffRig::DamageTo(const AttackableUnit& unit) const {
    std::vector<float> damages;
    for (const DamageInfo& hit : hits) {
        if (hit.TargetUnit == &unit) damages.push_back(hit.PhysicDamage);
    }
    return damages;
}
