#pragma once
#include "engine/core/Component.h"
#include "engine/data/Reflect.h"

namespace game {

enum class TeamId : std::int32_t;
struct HudConfig;

/// What a unit tells the bars above its head. Nothing draws them yet.
class CharacterHeadUI : public engine::Component {
public:
    REFLECT(CharacterHeadUI)

    virtual void Show() {}
    virtual void Hide() {}
    virtual void LoadConfig(const HudConfig& config) {}
    virtual void SetTeamTag(TeamId team) {}
    virtual void ShowBulletBar(bool isShown) {}
    virtual void OnHPChange(float hp, float virtualHp, float maxHp, float maxVirtualHp) {}
    virtual void OnBulletChange(int ammo, int maxAmmo, bool isReloading) {}
};

} // namespace game
