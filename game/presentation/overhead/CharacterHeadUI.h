#pragma once
#include "game/combat/core/units/AttackableUnit.h"
#include "game/presentation/overhead/HeadBars.h"

namespace game {

struct CharacterHpChangeEventData;
struct SpellAmmoChangeEventData;

/// The bars above a unit's head, and the source of the numbers that float over it. Stays with its unit through pooling.
class CharacterHeadUI : public engine::Component {
public:
    engine::Ref<AttackableUnit> inGameCharacter;
    engine::Ref<engine::SceneObject> holder; // of all bars: placed, shown and hidden as one
    engine::Ref<HeadUIBarFiller> hpBarFill;
    engine::Ref<HeadUIBarFiller> bulletBarFill;
    engine::Ref<BlockProcessBar> reloadBulletBar;
    engine::Color allyColor{0, 1, 0, 1};
    engine::Color enemyColor{1, 0, 0, 1};
    engine::Color takePhysicDamageColor{1, 1, 1, 1};
    engine::Color takeMagicDamageColor{1, 0, 1, 1};
    engine::Color takeHealColor{0, 1, 0, 1};
    REFLECT(CharacterHeadUI, inGameCharacter, holder, hpBarFill, bulletBarFill, reloadBulletBar, allyColor, enemyColor,
            takePhysicDamageColor, takeMagicDamageColor, takeHealColor)

    virtual void Show() { holder->SetActive(true); }
    virtual void Hide() { holder->SetActive(false); }
    virtual void LoadConfig(const HudConfig& config);
    /// Colours the bar by the team that the unit itself tells.
    virtual void SetTeamTag(TeamId team);
    virtual void ShowBulletBar(bool isShown);
    virtual void OnHPChange(float hp, float virtualHp, float maxHp, float maxVirtualHp);
    virtual void OnBulletChange(int ammo, int maxAmmo, bool isReloading);

    void OnCreated() override;

private:
    bool IsMine(const engine::Ref<AttackableUnit>& unit) const { return unit && unit.Get() == inGameCharacter.Get(); }
    void OnCharacterHpChange(const CharacterHpChangeEventData& change);
    void OnAmmoChange(const SpellAmmoChangeEventData& change);
    void OnCharacterDie(const CharacterDieParameters& death);
    void OnTakeDamage(const DamageInfo& hit);
    void OnTakeHeal(const HealInfo& heal);
};

} // namespace game
