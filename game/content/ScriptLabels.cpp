/*
 * Lists the scripts that rows can name, with the labels each reads and the tables that its ids
 * point into. The label arrays come first because the entries of `scripts` hold spans over them
 * instead of copies. `FindScript` searches that array and returns a pointer into it, which stays
 * valid as long as the program runs. To add a script, put its labels in an array, unless an
 * existing one has the same set, and add an entry with its exact name.
 */
#include "game/content/ScriptLabels.h"

#include <algorithm>

namespace game {

namespace {

// These names serve both as the link of a label and as the link of a first cookie, so one constant
// per table keeps the spelling the same everywhere.
constexpr std::string_view spells = "SpellDatas";
constexpr std::string_view buffs = "BuffDatas";
// A label that speaks of a buff doesn't tell which table its id is from: `buff_should_add_id`
// links to `BuffDatas`, but `modifier_buff_id` and `move_speed_buff_id` link here.
constexpr std::string_view grants = "SpellBuffAddDatas";
constexpr std::string_view projectiles = "ProjectileDatas";
constexpr std::string_view effects = "VfxDatas";
constexpr std::string_view monsters = "MonsterDatas";
constexpr std::string_view stats = "StatDefinitionDatas";

// Effects of buffs
constexpr ScriptLabel addBuff[]{{"buff_should_add_id", buffs}};
// A braced pair is an id with its table. A bare string converts to a `ScriptLabel` with an empty
// link, which marks a plain value, so `modifier_name` isn't looked up as an id.
constexpr ScriptLabel attackModifier[]{{"modifier_buff_id", grants}, "modifier_name"};
constexpr ScriptLabel damageOverTime[]{"init_damage_percent", "init_damage_flat", "total_percent_bonus",
                                       "total_flat_bonus"};
// Shared by `DOTByHpBuff` and `DOTTileBuff`; a label added here applies to both.
constexpr ScriptLabel tileDamage[]{"flat_damage", "percent_damage"};
// Shared by `ElectroEffect` and `MeleeElectroEffect`, so both must read the same five labels.
constexpr ScriptLabel electro[]{"shock_target_count", "shock_damage_percent", "shock_range", "shock_delay", "cooldown"};
constexpr ScriptLabel headshotEffect[]{"headshot_chance", "remain_hp_percent_threshold", "target_filter"};
constexpr ScriptLabel knockBack[]{"knock_back_speed", "knock_back_distance"};
constexpr ScriptLabel airborne[]{"height", "duration"};
constexpr ScriptLabel fury[]{"fury_range", "damage_percent"};
constexpr ScriptLabel thirdBlow[]{"hit_limit", "damage_bonus_percent", "attack_speed_bonus", "next_hit_duration"};
constexpr ScriptLabel regeneration[]{"flat_heal", "percent_heal"};
constexpr ScriptLabel triggeredDamage[]{"flat_bonus", "percent_bonus"};

// Spells
constexpr ScriptLabel swings[]{"cast_anim_1", "cast_anim_2"};
constexpr ScriptLabel blockShield[]{"shield_num"};
// Not interchangeable with `headshotEffect`: the spell reads `remain_hp_percent` and `chance`, the
// buff effect `remain_hp_percent_threshold` and `headshot_chance`.
constexpr ScriptLabel headshot[]{"remain_hp_percent", "chance"};
// Only the monster is an id; the labels after it are plain values.
constexpr ScriptLabel spawnAfterDeath[]{{"monster_id", monsters},
                                        "monster_count",
                                        "monster_level",
                                        "use_current_dungeon_monster_level",
                                        "monster_spawn_range"};
// Five of the six labels are ids of projectiles; `detect_angle` is the plain value between them.
constexpr ScriptLabel fireBall[]{{"ball_obs_lv_1", projectiles},       "detect_angle",
                                 {"aoe_projectile_lv_1", projectiles}, {"aoe_projectile_lv_3", projectiles},
                                 {"ball_obs_lv_2", projectiles},       {"ball_obs_lv_3", projectiles}};
constexpr ScriptLabel arthur3[]{"timeAnimAppear"};
// The trail distance is a plain value, while the buff id goes through `SpellBuffAddDatas`.
constexpr ScriptLabel foxDash[]{"distance_per_trail", {"vulnerable_buff_add_id", grants}};
constexpr ScriptLabel foxLanding[]{{"move_speed_buff_id", grants}, {"attack_speed_buff_id", grants}};
constexpr ScriptLabel jack1[]{
    "middle_radius",    "max_radius",          "radius_change_time", "max_treat_or_trick_stack_level",
    "min_radius_speed", "middle_radius_speed", "max_radius_speed"};
constexpr ScriptLabel jack2[]{{"attach_projectile_id", projectiles}, "head_fly_back_time"};
constexpr ScriptLabel jack3[]{"fire_interval"};

// Plugins of effects that are seen
constexpr ScriptLabel levelUpHighlight[]{"highlight_color_r", "highlight_color_g", "highlight_color_b",
                                         "highlight_color_a"};

// The members are filled by position: name, labels, link of the first cookie. An entry that needs
// only the link leaves the labels as `{}`, as `UpgradeSpell` does. An entry with a name alone
// still matters: it makes the script known and says that it reads no labels, whereas a name absent
// from here gives null.
constexpr ScriptInfo scripts[]{
    {"AlwaysSatisfyCondition"},
    {"HpCondition"},
    {"BulletCondition"},

    {"AddBuffEffect", addBuff},
    {"AddBuffTriggerEffect", addBuff},
    {"AddNormalAttackModifier", attackModifier},
    {"AddSpellEffect", {}, spells},
    {"BounceAdjustBuff"},
    {"BuffVfxPlayer", {}, effects},
    {"DOTBuff", damageOverTime},
    {"DOTByHpBuff", tileDamage},
    {"DOTTileBuff", tileDamage},
    {"ElectroEffect", electro},
    {"HeadshotEffect", headshotEffect},
    {"HealingAdjustBuff"},
    {"KnockBackEffect", knockBack},
    {"KnockInAirborneBuffEffect", airborne},
    {"MeleeElectroEffect", electro},
    {"MeleeFuryEffect", fury},
    {"MeleeThirdBlowEffect", thirdBlow},
    {"NormalAttackVfxAttach", {}, effects},
    {"PierceAdjustBuff"},
    {"QuickRegenBuffEffect", regeneration},
    {"RandomHpHealingEffect"},
    {"RicochetEffect"},
    {"StatAdjustBuff", {}, stats},
    {"StunEffect"},
    {"TriggerDamageEffect", triggeredDamage},
    {"TriggerUpdateCharacterStatEffect"},
    {"TriggerUpdateMainSpellAmmoEffect"},
    {"UpgradeSpell", {}, spells},
    {"VulnerableBuff"},
    {"VulnerableBuffEffect"},

    {"ShootSpell"},
    {"ShotgunSpell"},
    {"RifleSpell"},
    {"WeaponKnifeSpell", swings},
    {"HammerSpell", swings},
    {"BlockShield", blockShield},
    {"BodyShield"},
    {"FireBall", fireBall},
    {"Headshot", headshot},
    {"SpawnMonsterAfterDie", spawnAfterDeath},
    {"ArthurSkill1"},
    {"ArthurSkill2"},
    {"ArthurSkill3", arthur3},
    {"FireFoxDash", foxDash},
    {"FirefoxSkill2_New", foxLanding},
    {"JackSkill01", jack1},
    {"JackSkill02", jack2},
    {"JackSkill03", jack3},
    {"MinotaurP3Skill2"},

    {"AttachTargetProjectile"},
    {"BlockShieldProjectile"},
    {"ElementalBallProjectile"},
    {"OrbitProjectile"},
    {"ThrowBackProjectile"},
    {"ThrowedBombProjectile"},

    {"BurnVfxPlugin"},
    {"CharacterLevelUpHighlightPlugin", levelUpHighlight},
    {"DurhogPosionVfxPlugin"},
    {"FreezeVfxPlugin"},

    {"NormalGameScript"},
    {"SingleBossFightGameScript"},
};

} // namespace

// The match is exact, including case: "UpgradeSpell" finds an entry with no labels whose first
// cookie links to `SpellDatas`, while "upgradeSpell" finds nothing.
const ScriptInfo* FindScript(std::string_view script) {
    // The search goes from front to back, so if a name stood here twice, the first entry would
    // count.
    const auto* found = std::ranges::find(scripts, script, &ScriptInfo::script);
    return found == std::end(scripts) ? nullptr : found;
}

} // namespace game
