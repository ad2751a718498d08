#pragma once
#include "engine/core/Task.h"
#include "game/world/bots/BotMoves.h"

// Attacks of elite monsters that are one task each.

namespace engine {
class MaterialAsset;
}

namespace game {

/// Runs after the hero for `timeCharge` seconds, while the shared material of its part "VFX" fills up.
class BotBananaElite : public BaseBotAction {
public:
    engine::Shared<float> timeCharge;
    REFLECT(BotBananaElite, timeCharge)

    void OnStart() override;
    engine::TreeResult OnTick() override;

private:
    float timer = 0;
    engine::Ref<engine::MaterialAsset> mat;
};

/// Rushes the hero and strikes with `spell1` within `distance`. After `interval` seconds it leaps at the hero instead,
/// succeeds, and strikes with `spell2` as it lands.
class BotDurhogEliteSkill3 : public FollowMainCharacter {
public:
    engine::Shared<float> interval, distance;
    engine::Shared<unsigned> spell1, spell2;
    REFLECT(BotDurhogEliteSkill3, interval, distance, spell1, spell2)

    void OnStart() override;

private:
    engine::TreeResult Chase(const AttackableUnit& hero) override;
    engine::Task<> Leap(glm::vec3 target);
    std::shared_ptr<Spell> SpellOf(unsigned spellId) const;
    void Strike(unsigned spellId);
    void ShowTrail(bool isShown) const;

    float timer = 0;
};

} // namespace game
