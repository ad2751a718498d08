#pragma once
#include "engine/core/Cancel.h"
#include "engine/data/OrderedMap.h"
#include "engine/tween/Tween.h"
#include "game/combat/core/units/CastType.h"
#include "game/combat/core/units/InGameObject.h"
#include "game/content/rows/CharacterData.h"

#include <cstdint>
#include <memory>
#include <optional>
#include <span>
#include <vector>

namespace game {

class ACharacterBuffHandler;
class ACharacterStatHandler;
class ACharacterStatusHandler;
class ASpellVisualizer;
class BaseEquipment;
class CharacterBuffs;
class CharacterHeadUI;
class CharacterNFTSpell;
class CharacterStats;
class CharacterStatus;
class Spell;
class SpellCaster;
enum class DamageType;
struct BuffInfo;
struct CharacterDieParameters;
struct CharacterStatsData;
struct CharacterStatsModifier;
struct DamageInfo;
struct DashParameter;
struct HealInfo;
struct HudConfig;
struct MonsterData;

/// Somebody who fights: the hero, every monster, every boss.
///
/// The spawner brings a unit to life with `Init`, `Initialize`, `LoadCharacterData`, `LoadCharacterStats`,
/// `InitializeSpells` and `SetModel`, then registers it. After `Die` it lies for a while, sinks and returns to its
/// pool, where it loses its spells, equipment, buffs and statuses.
///
/// The sources are split by subject: life and movement, `.Spells`, `.Health` and `.Equipment`.
class AttackableUnit : public InGameObject {
public:
    REFLECT_DERIVED(AttackableUnit, InGameObject, statHandler, buffHandler, statusHandler, spellCaster, spellVisualizer,
                    headUI, weaponHolder)

    static constexpr int SKILL_BODY_SHIELD_ID = 19;
    static constexpr std::uint8_t normalAttackSlot = 0;
    static constexpr float bossAnnouncementTime = 2; // seconds for which the HUD shows a new boss's name
    /// By slot, in the order in which the slots were first used.
    using SpellTable = engine::OrderedMap<std::uint8_t, std::shared_ptr<Spell>>;

    bool IsForcedDie = false; // removed in bulk instead of beaten
    bool IsUndying = false;   // stays alive at 0 HP
    bool CanTarget = false;   // found by searches for the nearest target
    // These three survive pooling.
    bool GodMode = false;
    bool OneShotKill = false;
    bool UnlimitedSpellBullet = false;

    /// The spell that was last put into slot 0.
    std::shared_ptr<Spell> NormalAttackSpell;
    /// Being cast, channelled or dashed. Spells set it.
    std::shared_ptr<Spell> CurrentSpell;
    /// The perks of a blockchain hero; empty for everybody else. Never none.
    std::shared_ptr<game::CharacterNFTSpell> CharacterNFTSpell;
    /// None for heroes.
    const game::MonsterData* MonsterData = nullptr;

    AttackableUnit();
    ~AttackableUnit() override;

    // Life
    void Init(const glm::vec3& position, const glm::quat& rotation) override;
    /// Gives the unit fresh statuses and buffs, and makes it solid and targetable.
    virtual void Initialize();
    /// Keeps a copy of the row.
    virtual void LoadCharacterData(const CharacterData& row);
    virtual void LoadCharacterStats(const CharacterStatsData& row);
    void LoadMonsterData(const game::MonsterData* row) { MonsterData = row; }
    virtual void ApplyHUDConfig(const HudConfig* config);
    void SetTeam(TeamId newTeam) override;
    /// A monster grows out of a puff of smoke before it starts to think. A boss is simply there, and waits until its
    /// name has been read.
    void Appear(const glm::vec3& position, const glm::quat& rotation) override;
    /// Keeps a boss still for as long as the HUD shows its name, from now on.
    engine::Task<> StandWhileAnnounced();
    void ActiveBehaviorTree(bool isActive);
    /// Makes the unit untouchable, or touchable again. The latter also drops the immunities that others gave it.
    void IgnoreAll(bool isIgnore);
    void SetHeadUIActive(bool isActive);
    void OnUpdate(float deltaTime) override;
    void OnRemoved(bool atOnce) override;
    void Release(bool shouldDestroy) override;

    // Stats, statuses and buffs
    const CharacterData& CharData() const { return charData; }
    // For a unit whose template has no such handler, these two throw and the `Find` forms give none.
    CharacterStats& Stats() const;
    CharacterStatus& Status() const;
    CharacterStats* FindStats() const;
    CharacterStatus* FindStatus() const;
    bool IsStunned() const;
    /// May be none outside a life.
    CharacterBuffs* CharacterBuff() const;
    void AddStatModifier(const CharacterStatsModifier& modifier);
    void RemoveStatModifier(const CharacterStatsModifier& modifier);
    void TakeBuff(const BuffInfo& buff);
    void EndBuff(int buffID);

    // Health. The mode controller decides about crits, misses and amounts; the unit takes the results.
    bool IsDead() const { return isDead; }
    bool CanTakeDamage(DamageType type) const;
    float ResistPhysicDamage(float damage) const;
    float ResistMagicDamage(float damage) const { return damage; }
    void TakeDamage(const DamageInfo& hit);
    void TakeHeal(const HealInfo& heal);
    void DisableBodyShield();
    virtual bool ShouldBeDead() const;
    virtual void Die(const CharacterDieParameters& death);
    /// Dies as its own killer.
    void KillSelf(std::shared_ptr<Spell> cause = nullptr);

    // The spell table. A spell with normal-attack logic trades places with the one in slot 0.
    const SpellTable& Spells() const { return spells; }
    bool HasSpell(int spellID) const { return SlotOf(spellID).has_value(); }
    std::shared_ptr<Spell> GetSpellByID(int spellID) const;
    std::shared_ptr<Spell> GetSpellBySlot(std::uint8_t slot) const;
    /// The skills that have a button.
    std::vector<std::shared_ptr<Spell>> GetActiveSlotSpells() const;
    /// Adds the row's normal attack first, then the others in order.
    void InitializeSpells(std::span<const int> spellIDs);
    std::shared_ptr<Spell> CreateSpell(int spellID);
    bool AddSpell(int spellID);
    /// `allowReplace`: a spell of the same id gives way.
    bool AddSpell(std::shared_ptr<Spell> spell, bool allowReplace);
    /// `allowReplace`: the spell in that slot gives way.
    bool AddSpell(std::uint8_t slot, std::shared_ptr<Spell> spell, bool allowReplace);
    bool RemoveSpell(int spellID);
    void RemoveAllSpells();
    /// The lock belongs to its holder, as in `Spell::Lock`.
    void LockAllSpells(const void* holder = nullptr);
    void UnlockAllSpells(const void* holder = nullptr);

    // Casting
    virtual bool CanCast(Spell* spell);
    virtual void Cast(Spell& spell, AttackableUnit* target, const glm::vec3& direction,
                      CastType castType = CastType::Down);
    /// The input of a held cast has changed its direction.
    virtual void HoldCastingSpell(Spell& spell, AttackableUnit* target, const glm::vec3& direction);
    void CancelCurrentSpell();
    /// Where a cast goes that has neither an aim nor a target.
    virtual glm::vec3 DirectionAhead() const { return FaceDirection(); }

    // Moving and turning. Ordinary input is ignored during a dash; forced input ends the dash.
    bool CanMove() const override;
    bool CanRotate() const override;
    using InGameObject::MoveDirection;
    /// At the unit's move speed.
    void MoveDirection(const glm::vec3& direction, bool force = false) override;
    using InGameObject::RotateTo;
    void RotateTo(const glm::vec3& angles, bool force = false) override;
    /// False when the dash is refused: then none of its hooks is called.
    bool DashToDirection(const DashParameter& parameter, bool force = false);
    void StopDashing();
    /// Turns at once and ignores ordinary turns for a while.
    void ApplySoftLockRotation(const glm::vec3& angles, float seconds);

    // Equipment
    /// In the order in which it was put on.
    const std::vector<std::shared_ptr<BaseEquipment>>& Equipments() const { return equipments; }
    BaseEquipment* CurrentWeapon() const { return currentWeapon.get(); }
    void EquipEquipment(std::shared_ptr<BaseEquipment> item);
    void UnEquipEquipment(std::shared_ptr<BaseEquipment> item);
    void UnEquipAllEquipments();
    // That bone, or the default place when the model has none of that name.
    virtual engine::SceneObject& GetWeaponHolder(std::string_view boneName) const;
    engine::SceneObject& GetEquipmentHolder(std::string_view boneName) const;
    engine::SceneObject& DefaultWeaponHolder() const { return weaponHolder ? *weaponHolder : GraphicHolder(); }
    engine::SceneObject& DefaultEquipmentHolder() const { return GraphicHolder(); }

    // What the template provides; each may be none.
    game::SpellCaster* SpellCaster() const { return spellCaster.Get(); }
    ASpellVisualizer* SpellVisualizer() const { return spellVisualizer.Get(); }
    CharacterHeadUI* HeadUI() const { return headUI.Get(); }

protected:
    void OnGameStateChanged() override;
    void OnGameLevelCleared() override;

    // The frame of a living unit
    virtual void UpdateComponents(float deltaTime);
    virtual void UpdateSpells(float deltaTime);
    virtual void UpdateEquipments(float deltaTime);
    void UpdateBuffsAndStats(float deltaTime);

    /// Lets the unit's buffs react to a cast.
    void AnnounceCast(const Spell& spell);

    // The steps of dying
    bool CanDie() const { return !isDead && !IsUndying && !Released; }
    /// Marks the unit dead, stops it and tells everybody. False when a listener has sent it back to its pool.
    bool BeginDeath(const CharacterDieParameters& death);
    /// Also lets the unit's buffs react to its death.
    virtual void PlayDieSfx();
    void PlayDieAnimation();
    void PlayDieVfx();

    void SetCollidersActive(bool isActive);

private:
    engine::Task<> GrowIntoBattle(glm::vec3 position, glm::quat rotation);
    void PauseThinking();
    void StartThinking();

    std::uint8_t NextFreeSlot() const;
    std::optional<std::uint8_t> SlotOf(int spellID) const;
    template <class Visit>
    void ForEachSpell(Visit visit);
    void MakeNormalAttack(std::uint8_t slot, const std::shared_ptr<Spell>& spell);
    void CheckBuffOnCastSpellEvent(int spellID);

    /// Gives what is left of the damage after the shield.
    float LoseHealth(float damage);
    void PostHpChange(float lastHp);
    void ShowAmmo(const Spell& spell);
    engine::Task<> PlayHitReaction();
    engine::Task<> PlayDeath(CharacterDieParameters death);

    engine::Ref<ACharacterStatHandler> statHandler;
    engine::Ref<ACharacterBuffHandler> buffHandler;
    engine::Ref<ACharacterStatusHandler> statusHandler;
    engine::Ref<game::SpellCaster> spellCaster;
    engine::Ref<ASpellVisualizer> spellVisualizer;
    engine::Ref<CharacterHeadUI> headUI;
    engine::Ref<engine::SceneObject> weaponHolder;

    CharacterData charData;
    SpellTable spells;
    std::vector<std::shared_ptr<BaseEquipment>> equipments;
    std::shared_ptr<BaseEquipment> currentWeapon;
    engine::CancelSource announcement;
    bool isDead = false;
    engine::Tween delayRelease, shrinkTween; // lying dead, then sinking
};

} // namespace game
