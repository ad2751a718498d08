#pragma once
#include "engine/data/OrderedMap.h"
#include "game/arena/entities/ArenaEntity.h"
#include "game/arena/entities/components/CharacterStats.h"
#include "game/arena/entities/components/CharacterStatuses.h"
#include "game/content/AttackType.h"
#include "game/content/CharacterClass.h"
#include "game/content/CharacterType.h"

#include <span>
#include <stdexcept>

namespace arena {

class AArenaSpell;
class ArenaCharacterHeadUI;
class CharacterAttributeController;
class CharacterBuffHandler;
class ScriptableBaseCharacterData;
struct TakeBuffData;

/// Spells are spawned objects that travel as references, so their records name them as plain network components.
struct CharacterSyncData : BaseArenaEntitySyncData {
    using Spell = engine::Ref<engine::NetworkComponent>;

    std::string characterDataId;
    int selectedSkinId = 0;
    ArenaTeam team = ArenaTeam::Undefined;
    Spell castingSpell;
    Spell normalAttackSpell;
    engine::OrderedMap<int, Spell> spells;
    REFLECT_DERIVED(CharacterSyncData, BaseArenaEntitySyncData, characterDataId, selectedSkinId, team, castingSpell,
                    normalAttackSpell, spells)
};

/// A fighter: stats, statuses, hit points, buffs and spells. Once dead it stays dead, and stays in the match.
class ArenaCharacter : public ArenaEntity, public IArenaAttackableEntity {
public:
    REFLECT_DERIVED(ArenaCharacter, ArenaEntity)

    /// Null on a client until the server's record has come.
    const ScriptableBaseCharacterData* CharacterData() const { return characterData; }
    int SelectedSkinId() const { return selectedSkinId; }
    ArenaTeam Team() const override { return team; }
    game::AttackType AttackType() const { return attackType; }
    game::CharacterType CharacterType() const { return characterType; }
    game::CharacterClass CharacterClass() const { return characterClass; }
    CharacterStatsController& Stats() const { return Existing(statController); }
    CharacterStatusesController& Statuses() const { return Existing(statusController); }
    CharacterAttributeController& Attributes() const { return Existing(attributeController); }
    /// May be null.
    CharacterBuffHandler* BuffHandler() const { return buffHandler; }

    // Set-up, on the server
    /// Without `overrideStats` it has the record's.
    virtual void InitializeCharacter(const ScriptableBaseCharacterData& data, int skinId,
                                     const CharacterBaseStatData* overrideStats);
    virtual void LoadCharacterData(const ScriptableBaseCharacterData& data);
    void LoadCharacterStats(const CharacterBaseStatData& stats);
    /// Discards all stat modifiers.
    void SetBaseStats(const CharacterBaseStatData& stats);
    /// Ids that are empty or have no record are skipped.
    void InitializeNftPassiveSpells(std::span<const std::string> ids, int level);
    void SetTeam(ArenaTeam value);
    void SetAttackType(game::AttackType value);
    void SetCharacterType(game::CharacterType value);
    void SetCharacterClass(game::CharacterClass value);
    void SetActivated(bool value) override;

    // Modifiers: whoever adds one removes an equal one later.
    void AddStatModifier(const CharacterStatModifier& modifier);
    void RemoveStatModifier(const CharacterStatModifier& modifier);
    void AddStatModifiers(std::span<const CharacterStatModifier> modifiers);
    void RemoveStatModifiers(std::span<const CharacterStatModifier> modifiers);
    void AddStatusModifier(const CharacterStatusModifier& modifier);
    void RemoveStatusModifier(const CharacterStatusModifier& modifier);
    void AddStatusModifiers(std::span<const CharacterStatusModifier> modifiers);
    void RemoveStatusModifiers(std::span<const CharacterStatusModifier> modifiers);

    // Spells; each may be null
    AArenaSpell* CastingSpell() const { return castingSpell.Get(); }
    AArenaSpell* GetNormalAttackSpell() const { return normalAttackSpell.Get(); }
    AArenaSpell* GetActiveSpellByIndex(int slot) const;
    AArenaSpell* GetPassiveSpellByIndex(int index) const;
    /// The normal attack, the active spells and the passives.
    std::vector<AArenaSpell*> GetAllSpells() const;
    virtual void SetNormalAttackSpell(AArenaSpell* spell);
    void SetCastingSpell(AArenaSpell* spell);
    /// Empties the casting slot if this spell holds it. A spell that ends calls this, since another may have begun.
    void ClearCastingSpell(const AArenaSpell& spell);
    virtual void AddSpell(int slot, AArenaSpell* spell);
    void AddPassiveSpell(AArenaSpell& spell);

    // What it may do
    bool IsDead() const override;
    engine::Task<bool> IsDeadAsync() override;
    bool CanBeTargeted() const override;
    bool CanTakeDamage() const override;
    bool CanTakeHeal() const override;
    bool CanTakeBuff() const;
    bool CanDie() const override;
    bool CanMove() const override;
    bool CanRotate() const override;
    virtual bool CanAttack() const;
    virtual bool CanCastSpell(AArenaSpell* spell) const;

    // Numbers
    float GetMaxHp() const override;
    float GetCurrentHp() const override;
    float GetAttackDamage() const override;
    float ReduceDamage(float inputDamage) const override;
    float AmplifyHeal(float inputHeal) const override;
    bool EvadeHit() const override;
    float GetSightRange() const;
    float GetBushSightRange() const;

    // Actions, on the server. A zero direction aims by itself, whatever `useAutoTarget` says.
    using ArenaEntity::MoveDirection;
    virtual void MoveDirection(const glm::vec3& direction);
    virtual void GoToPosition(const glm::vec3& position);
    virtual void Rotate(const glm::quat& rotation);
    virtual void Attack(const glm::vec3& direction, bool useAutoTarget = false);
    virtual void CastSpell(int spellIndex, const glm::vec3& direction, bool useAutoTarget = false);
    void AimSpell(int spellIndex, const glm::vec3& direction);
    void InterruptCurrentActions() override;

    // What is done to it; nothing on a client. None of them asks whether it can take that.
    void TakeDamage(ArenaEntity* from, float damage, bool shouldReveal) override;
    void TakeHeal(ArenaEntity* from, float heal) override;
    void TakeBuff(const TakeBuffData& data);
    void Die(ArenaEntity* suspect) override;

    void Refresh(float delta) override;
    void LateRefresh(float lateDelta) override;
    void ActiveHeadUI(bool isShown);
    void ShowBushGraphic(bool canSeeThrough) override;
    void HideBushGraphic() override;
    void OnCreated() override;

protected:
    virtual void LoadAdditionalData(AdditionalData entries) {}
    virtual void InitializeGraphic();
    void InitGraphic(engine::SceneObject& newModel) override;
    void InitializeNormalAttackSpell(std::string_view spellId);
    /// An id without a record leaves its slot empty.
    void InitializeActiveSpells(std::span<const std::string> ids);

    bool Is(CharacterStatusType status) const;
    /// Dead, stunned or knocked back.
    bool IsDisabled() const;
    /// No spell is being cast, or that spell may be cancelled.
    bool IsFreeToCast() const;
    /// For a moment no bush hides it.
    void Reveal();

    void CheckAndRequestSyncData() override;
    void ServerSyncData(engine::ConnectionId connection) override;
    CharacterSyncData CreateCharacterSyncData() const;
    void ApplySyncCharacterData(const CharacterSyncData& data);
    virtual void DoClientDie(engine::Ref<ArenaEntity> suspect);

    static constexpr float sunkHeight = -5; // where a dead body ends up, below the floor
    /// Floors cover nothing that is drawn, so a body fades as it goes under and is then switched off.
    void CoverSunkBody();
    virtual void SetBodyAlpha(float alpha);

    const ScriptableBaseCharacterData* characterData = nullptr;
    engine::OrderedMap<int, engine::Ref<AArenaSpell>> spells;

private:
    enum class Passives { With, Without };

    /// Without its parts a character has failed in `OnCreated`, but a server may still send it calls.
    template <class Part>
    static Part& Existing(Part* part) {
        if (!part) throw std::logic_error("the character lacks a part");
        return *part;
    }

    AArenaSpell* CreateSpell(std::string_view spellId);
    template <class Visit>
    void ForEachSpell(Passives passives, Visit visit) const;
    void WriteSpells(CharacterSyncData& data) const;
    void ReadSpells(const CharacterSyncData& data);
    void InitHeadUIPosition();
    engine::Task<> SyncDeadStatus();

    void ReceiveCharacterData(std::optional<CharacterSyncData> data);
    void DoSetAttackType(game::AttackType value) { attackType = value; }
    void DoSetCharacterType(game::CharacterType value) { characterType = value; }
    void DoSetCharacterClass(game::CharacterClass value) { characterClass = value; }
    void DoSetTeam(ArenaTeam value) { team = value; }
    void DoClientTakeDamage(float damage);

    int selectedSkinId = 0;
    ArenaTeam team = ArenaTeam::Undefined;
    game::AttackType attackType{};
    game::CharacterType characterType{};
    game::CharacterClass characterClass{};

    // Components of the same object, which live as long as this one
    CharacterStatsController* statController = nullptr;
    CharacterStatusesController* statusController = nullptr;
    CharacterAttributeController* attributeController = nullptr;
    CharacterBuffHandler* buffHandler = nullptr;
    engine::Ref<ArenaCharacterHeadUI> headUI;

    engine::Ref<AArenaSpell> castingSpell;
    engine::Ref<AArenaSpell> normalAttackSpell;
    std::vector<engine::Ref<AArenaSpell>> passiveSpells;

    engine::ToOne<&ArenaCharacter::ReceiveCharacterData> TargetRpcSyncCharacterData{this};
    engine::ToObservers<&ArenaCharacter::DoSetAttackType, engine::Kept> ClientRpcSetAttackType{this};
    engine::ToObservers<&ArenaCharacter::DoSetCharacterType, engine::Kept> ClientRpcSetCharacterType{this};
    engine::ToObservers<&ArenaCharacter::DoSetCharacterClass, engine::Kept> ClientRpcSetCharacterClass{this};
    engine::ToObservers<&ArenaCharacter::DoSetTeam, engine::Kept> ClientRpcSetTeam{this};
    engine::ToObservers<&ArenaCharacter::DoClientDie> ClientRpcDie{this};
    engine::ToObservers<&ArenaCharacter::DoClientTakeDamage> ClientRpcTakeDamage{this};
};

} // namespace arena
