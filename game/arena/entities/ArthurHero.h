#pragma once
#include "game/arena/entities/ArenaHero.h"

namespace engine {
class Animator;
}

namespace arena {

/// The hero who walks while aiming a charged shot. The sniper weapon is the model's part "Sword": it replaces the
/// equipped weapon during the shot, and for the whole match when that is the cane.
class ArthurHero : public ArenaHero {
public:
    static constexpr char CANE_WEAPON[] = "201011";
    REFLECT_DERIVED(ArthurHero, ArenaHero)

    /// On clients, once it has been needed.
    engine::SceneObject* CaneWeapon() const { return caneWeapon.Get(); }
    /// A client knows it only as of its joining.
    bool IsAimingSkill1() const { return isAimingSkill1; }

    // On the server
    void SetAimingSkill1(bool value, const glm::vec3& direction);
    /// `animation` is a trigger of the sniper weapon's own animator; it may be empty.
    void ShowSniper(bool value, const std::string& animation);

    bool CanCastSpell(AArenaSpell* spell) const override;
    /// Casting the shot while it is being aimed releases it.
    void CastSpell(int spellIndex, const glm::vec3& direction, bool useAutoTarget = false) override;
    void Refresh(float delta) override;

protected:
    void ServerSyncData(engine::ConnectionId connection) override;
    void PlayMoveAnimation(const glm::vec3& direction, float moveAnimationSpeed) override;
    ArenaEquipment& CreateWeaponGraphic(const ScriptableBaseEquipmentData& weapon) override;

private:
    bool IsShotInProgress(const AArenaSpell* spell) const;
    void UpdateAimingDirection();
    void LoadSniperWeapon();
    void SwitchWeapons();

    void DoSyncAimingStatus(bool isAiming) { isAimingSkill1 = isAiming; }
    void DoUpdateSniperAnimateDirection(float directionX, float directionY);
    void DoSetSniperMoveAnimation(float moveAnimationSpeed);
    void DoShowSniper(bool value, const std::string& animation);

    bool isAimingSkill1 = false;
    glm::vec3 aimingDirection{0};

    // On clients
    bool isUsingCane = false;
    bool isSniperShown = false;
    std::string sniperAnimation; // of the shot under way
    engine::Ref<engine::SceneObject> caneWeapon;
    engine::Ref<engine::Animator> sniperWeaponAnimator;

    engine::ToOne<&ArthurHero::DoSyncAimingStatus> TargetRpcSyncAimingStatus{this};
    engine::ToObservers<&ArthurHero::DoUpdateSniperAnimateDirection> ClientRpcUpdateSniperAnimateDirection{this};
    engine::ToObservers<&ArthurHero::DoSetSniperMoveAnimation> ClientRpcSetSniperMoveAnimation{this};
    engine::ToObservers<&ArthurHero::DoShowSniper, engine::Kept> ClientRpcShowSniper{this};
};

} // namespace arena
