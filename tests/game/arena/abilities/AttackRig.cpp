/*
 * Builds an arena whose content defines one spell, one weapon and one collider for a test to try
 * out, and notes down the damage, buff, effect and sound events that follow. The records and the
 * prop class go into the options before the base constructor runs, since that is where the options
 * are handed over. The listeners are added in the constructor's body, once the base exists, and
 * fill `hits` and `shown`. A test then arms a hero, places props and runs frames.
 */
#include "tests/game/arena/abilities/AttackRig.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/core/Scenes.h"
#include "game/arena/entities/content/ContentProvider.h"
#include "game/arena/entities/content/Creators.h"
#include "game/arena/entities/content/EntityRecords.h"
#include "game/arena/session/core/GameController.h"

using namespace arena;

namespace {

// Replaces a caller's file under either of these two paths and leaves the others in place.
ArenaRig::Options WithTriedAttack(std::string_view attack, ArenaRig::Options options) {
    options.files["bodies/CoreGameplay/Controllers/MapPropControllers/Cube.json"] =
        R"({"template": "CoreGameplay/Controllers/ProjectileControllers/Body", "classes": {"ArenaEntity": "Prop"}})";
    // Doubled braces are literal for fmt, so an empty `attack` gives the record `{}`.
    options.files["content/AttackRig.json"] = fmt::format(R"({{
        "CoreGameplay/Configs/ColliderSizes": {{"Cube": {{"class": "BoxColliderSize", "size": [1, 2, 1]}}}},
        "CoreGameplay/Configs/SpellDatas": {{"tried": {{{}}}}},
        "CoreGameplay/Configs/EquipmentDatas": {{
            "tried": {{"hasOverrideNormalAttackSpell": true, "overrideNormalAttackID": "tried"}}}}}})",
                                                          attack);
    // The caller's hook is captured before the member is overwritten, so both run.
    options.addClasses = [addOthers = options.addClasses](engine::Classes& classes) {
        classes.Add<AttackRig::Prop>();
        if (addOthers) addOthers(classes);
    };
    return options;
}

} // namespace

AttackRig::AttackRig(std::string_view attack, Options options) : ArenaRig(WithTriedAttack(attack, std::move(options))) {
    Listen(CoreGameplayEventID::EntityTakeDamage, this, &AttackRig::OnDamage);
    Listen(CoreGameplayEventID::EntityTakeBuff, this, &AttackRig::OnBuff);
    Listen(CoreGameplayEventID::ShowGameVfx, this, &AttackRig::OnVfx);
    Listen(CoreGameplayEventID::PlayGameSfx, this, &AttackRig::OnSfx);
}

ArenaHero& AttackRig::Armed(const std::function<void(CharacterBaseStatData&)>& change) {
    // A copy, so the change stays with this hero.
    CharacterBaseStatData stats = AContentProvider::Instance()->GetCharacterData("dummy")->baseStatData;
    if (change) change(stats);
    return Hero({.weapon = "tried", .stats = stats});
}

AttackRig::Prop& AttackRig::AddProp(glm::vec3 at, bool stopsBullets) {
    Prop& prop = ServiceLocator::GetService<ArenaEntityCreator>()->CreateMapProp<Prop>("Cube", at, {1, 0, 0, 0});
    prop.stopsBullets = stopsBullets;
    prop.ApplyColliderData(engine::Assets::TryLoad<AColliderSizeData>("CoreGameplay/Configs/ColliderSizes/Cube").Get());
    Controller().AddEntityToManager(prop);
    Frame();
    return prop;
}

int AttackRig::Until(const std::function<bool()>& holds, int frameLength) {
    int time = 0;
    // A condition that already holds runs no frame and returns 0. One that turns true in the third
    // frame of 20 ms returns 60.
    for (; !holds() && time < 5000; time += frameLength) Frame(frameLength / 1000.0);
    EXPECT_TRUE(holds()) << "waited in vain";
    return time;
}

std::vector<ArenaProjectile*> AttackRig::Projectiles() const {
    return engine::FindAll<ArenaProjectile>();
}
