#pragma once
#include "game/arena/entities/ArenaCharacter.h"

namespace arena {

class ArenaEquipment;
class ScriptableBaseEquipmentData;

struct HeroSyncData : CharacterSyncData {
    std::string equippedWeaponId;
    REFLECT_DERIVED(HeroSyncData, CharacterSyncData, equippedWeaponId)
};

/// The character of a player or a bot. The server keeps what the sticks hold, and acts on it every frame.
class ArenaHero : public ArenaCharacter {
public:
    REFLECT_DERIVED(ArenaHero, ArenaCharacter)

    /// What shows the weapon; only on clients, and a new one with each model.
    ArenaEquipment* EquippedWeapon() const { return equippedWeapon.Get(); }
    const ScriptableBaseEquipmentData* EquippedWeaponData() const { return equippedWeaponData; }

    /// On the server. Creates the normal attack, which the weapon may replace, and the active spells.
    virtual void InitializeHero(const ScriptableBaseEquipmentData& weapon, const ScriptableBaseCharacterData& data,
                                int skinId, const CharacterBaseStatData* overrideStats);

    virtual void SetMoving(const glm::vec3& direction);
    virtual void SetStopMoving();
    void SetAttacking(const glm::vec3& direction) { attackDirection = direction; }
    void SetStopAttacking() { attackDirection.reset(); }
    /// Nobody holds its sticks any more.
    void LetGo();

    // For some seconds it keeps turning that way, wherever it walks.
    virtual void FaceToDirectionForAWhile(const glm::vec3& direction, float time);
    virtual void FaceToEntityForAWhile(ArenaEntity* entity, float time);
    virtual void StopFacingDirection();
    virtual bool IsFacingDirection() const;
    virtual glm::vec3 GetFacingDirection() const;

    void Refresh(float delta) override;
    void OnClientStopped() override;

protected:
    void InitializeGraphic() override;
    void InitGraphic(engine::SceneObject& newModel) override;
    void ApplyBushLook(BushLook look) override;
    void SetBodyAlpha(float alpha) override;
    virtual ArenaEquipment& CreateWeaponGraphic(const ScriptableBaseEquipmentData& weapon);
    void PlayMoveAnimation(const glm::vec3& direction, float moveAnimationSpeed) override;
    virtual void UpdateFacingDirection(float delta);
    void ServerSyncData(engine::ConnectionId connection) override;
    virtual void ApplySyncHeroData(const HeroSyncData& data);
    void DoClientDie(engine::Ref<ArenaEntity> suspect) override;

    std::optional<glm::vec3> moveDirection;
    std::optional<glm::vec3> attackDirection;

private:
    void ReceiveHeroData(std::optional<HeroSyncData> data);
    void DestroyWeaponGraphic();
    engine::Task<> SinkBody();

    engine::Ref<ArenaEquipment> equippedWeapon;
    const ScriptableBaseEquipmentData* equippedWeaponData = nullptr;
    engine::Ref<ArenaEntity> facingTarget;
    std::optional<glm::vec3> facingDirection;
    float facingDirectionTime = 0; // seconds left

    engine::ToOne<&ArenaHero::ReceiveHeroData> TargetRpcSyncHeroData{this};
};

/// Always faces where it walks.
class ArenaMeleeHero : public ArenaHero {
public:
    REFLECT_DERIVED(ArenaMeleeHero, ArenaHero)

    void FaceToDirectionForAWhile(const glm::vec3& direction, float time) override {}
    void FaceToEntityForAWhile(ArenaEntity* entity, float time) override {}
};

} // namespace arena
