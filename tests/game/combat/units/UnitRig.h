/*
 * Sets up small battles for the unit tests from content written into the code, so that their
 * numbers don't depend on the game's own tables. UnitRig hands its JSON to BattleRig and then
 * creates dummies and champions that share one stat row, whatever body they get. Row makes
 * variants by copying the plain hero's row, which needs a living rig because the row comes from
 * the current ContentManager. TestDash supplies the parameters for DashToDirection and counts what
 * the unit reports back through the hooks.
 */
#pragma once
#include "game/backend/core/APIManager.h"
#include "game/backend/models/HeroModels.h"
#include "game/combat/core/records/CreationParameters.h"
#include "game/combat/core/records/DashParameter.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/ChampionCharacter.h"
#include "game/content/ContentManager.h"
#include "game/core/FactoryHelper.h"
#include "game/core/events/APIEventManager.h"
#include "game/session/APIData.h"
#include "game/session/HeroInfoViewModel.h"
#include "game/session/ListHeroViewModel.h"
#include "tests/Heard.h"
#include "tests/game/combat/BattleRig.h"

#include <gtest/gtest.h>

/// A battle with a plain hero, and spells that do nothing but take their time.
class UnitRig : public BattleRig {
public:
    static constexpr int plainHero = 900001; // 100 HP, speed 5
    static constexpr int plainAttack = 9000; // the hero's normal attack
    static constexpr int plainPassive = 9001;
    static constexpr int plainSkill = 9002;    // casts for a second
    static constexpr int stubbornSkill = 9003; // the same, but can't be cancelled and works while stunned
    static constexpr int plainGun = 9100;

    // The base is built before any member of this class; content is static and constexpr, so it
    // can be passed on already.
    UnitRig() : BattleRig(content) {}

    /// The plain hero's row on any body.
    static game::CharacterData Row(std::string body, game::CharacterType type = game::CharacterType::NormalMonster) {
        // A copy, so changing the body or type leaves the table's row as it is. The CharID stays
        // that of the plain hero, and with it his spells.
        game::CharacterData row = *game::ContentManager::Instance()->GetCharacterData(plainHero);
        row.CharacterLogicName = std::move(body);
        row.CharacterType = type;
        return row;
    }
    // The default row is looked up anew at each call, so it belongs to the content of the battle
    // that is running.
    Unit Dummy(glm::vec3 position, const game::CharacterData& row = Row("AttackableUnit")) {
        Unit unit = Wait(Objects().CreateGameCharacter("Dummy", row, Stats(), position, 0));
        // Dummies and the champions from HeroOf stand on different teams.
        unit->SetTeam(game::TeamId::TeamMonster);
        return unit;
    }
    template <class Body>
    Body& HeroOf(const game::CharacterData& row) {
        auto hero = Wait(Objects().CreateChampion("Hero", row, Stats(), glm::vec3(0), 0));
        hero->SetTeam(game::TeamId::TeamA);
        // The row's CharacterLogicName decides what is created. If that isn't a Body, the cast to
        // a reference throws std::bad_cast, so the two must be changed together.
        return dynamic_cast<Body&>(*hero);
    }

    /// Makes the plain hero the player's selected one, who owns and wears that weapon.
    static void SelectHeroWearing(int weaponId, int level = 1, int rarity = 1) {
        game::FactoryHelper::Setup({game::AddCoreProducts});
        auto weapon = std::make_shared<game::EquipmentDataModel>();
        weapon->ingame_id = weaponId;
        weapon->equipment_type = game::EquipmentType::Weapon;
        weapon->level = level;
        weapon->rarity = rarity;
        auto hero = std::make_shared<game::HeroDataModel>();
        hero->ingame_id = plainHero;
        // The entry pairs the weapon with the hero's own id, which is a different field from the
        // ingame_id set above.
        hero->equipped.emplace_back(hero->id, weapon);
        game::APIManager::Data().VmListHero->SetSelectedHero(std::make_shared<game::HeroInfoViewModel>(hero));
    }

    // Runs a single frame. At the default length a TestDash moves 1 and a walking hero half a
    // unit, which keeps expected positions easy to count.
    void Frame(double length = 0.1) { app.GetLoop().RunFrame(length); }

private:
    // Dummies get these stats as well, so a hit of 100 or more is lethal for them before any
    // reduction.
    static const game::CharacterStatsData* Stats() {
        return game::ContentManager::Instance()->GetCharacterStatData(plainHero);
    }

    // Everything inside the raw string is data, so notes have to stand out here. Times in the
    // spell rows are seconds: 9002 and 9003 reach their cast point at 0.5 and may be left at 1.
    // Spell 9004 belongs to the gun 9100, which carries six rounds. Buff 9200 is tied to 9002 by
    // its trigger and to 9003 by its end, while 9201 names no cookies. A group ID of -1 means no
    // group; leaving it out would give group 0.
    static constexpr std::string_view content = R"({
        "Scriptable/GameConfig/CharacterData": [
            {"CharID": 900001, "ModelCode": "HoaMai", "CharacterType": "Champion", "AnimatorName": "Animators/Standard",
             "CharacterLogicName": "ChampionCharacter", "NormalAttackSpellID": 9000, "PassiveSpellsID": [9001],
             "ActiveSpellsID": [9002, 9003], "DieSfxID": -1, "DieVfxID": -1, "HudID": 1, "VfxScale": 1,
             "DelayDeadTime": 2}],
        "Scriptable/GameConfig/CharacterBaseStats": [{"CharID": 900001, "MaxHP": 100, "MoveSpeed": 5, "AttackSpeed": 1}],
        "Scriptable/GameConfig/LevelUpIngameData": [
            {"ID": 900001, "ChaId": 900001, "GainStatIds": [12, 999, 22], "GainStatValues": [40, 1]}],
        "Scriptable/GameConfig/SpellData": [
            {"SpellID": 9000, "SpellType": "Active", "SpellSlotType": "NormalAttackSlot", "CastingTypeFlags": "Self"},
            {"SpellID": 9001, "SpellType": "Passive", "SpellSlotType": "PassiveSlot"},
            {"SpellID": 9002, "SpellType": "Active", "SpellSlotType": "ActiveSlot", "CastingTypeFlags": "Self",
             "AnimationCastPoint": 0.5, "AnimationCastCancelPoint": 1, "Cooldown": 5, "CastCancelMovement": true},
            {"SpellID": 9003, "SpellType": "Active", "SpellSlotType": "ActiveSlot", "CastingTypeFlags": "Self",
             "AnimationCastPoint": 0.5, "AnimationCastCancelPoint": 1, "CantCancelWhileCasting": true,
             "CanExecuteWhenStunned": true},
            {"SpellID": 9004, "SpellType": "Active", "SpellSlotType": "NormalAttackSlot", "CastingTypeFlags": "Self",
             "Cooldown": 3, "MaxAmmoCount": 1}],
        "Scriptable/GameConfig/BuffData": [
            {"ID": 9200, "TriggerType": "Attack", "TriggerCookies": [9002], "EndType": "Attack", "EndCookies": [9003],
             "BuffAddPercentage": 100, "GroupCooldownId": -1, "StackGroupId": -1, "VfxTriggered": -1},
            {"ID": 9201, "TriggerType": "Attack", "BuffAddPercentage": 100, "GroupCooldownId": -1, "StackGroupId": -1,
             "VfxTriggered": -1}],
        "Clips": {"Endless": {"class": "AnimationClip", "length": 100}},
        "Scriptable/GameConfig/EquipmentData": [
            {"ID": 9100, "EquipmentType": "Weapon", "EquipmentSize": "M", "PrimarySpellID": 9004, "OptionalSpellID": -1,
             "GraphicsID": [201001], "BonusStatIDs": [22], "BonusStatValues": [7], "MaxAmmoCount": 6,
             "AmmoPerReload": 6, "ReloadTimePerAmmo": 1, "ReloadingSfxIDs": -1},
            {"ID": 9101, "EquipmentType": "Ring", "PrimarySpellID": -1, "OptionalSpellID": -1}]
    })";
};

/// A dash along +z at speed 10 that makes the unit immune, and what its hooks were told.
struct TestDash {
    // Passed to the unit by the tests, which also replace single hooks or add a layer before the
    // dash starts.
    game::DashParameter parameter;
    int starts = 0, steps = 0, stops = 0;

    // The hooks keep this object's address, so it must stay in place while they can be called. A
    // copy would go on counting in the original. The length is captured by value: 0 ends the dash
    // as it starts, and 2.5 takes three frames of 0.1 s.
    explicit TestDash(float length) {
        // Contrary to how the name reads, true makes IgnoreDamage hold during the dash.
        parameter.DashVulnerable = true;
        // Held by pointer, so the distance the unit records there can be read through this
        // parameter afterwards.
        parameter.DashMetaData = std::make_shared<game::DashMetaData>();
        parameter.GetDirection = [] { return glm::vec3(0, 0, 1); };
        parameter.GetSpeed = [] { return 10.0f; };
        parameter.GetEstimateDistance = [length] { return length; };
        parameter.OnStartDashing = [this](auto&) { ++starts; };
        parameter.OnDashing = [this](auto&) { ++steps; };
        parameter.OnStopDashing = [this](auto&) { ++stops; };
    }
};
