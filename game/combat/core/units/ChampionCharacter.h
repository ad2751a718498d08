#pragma once
#include "game/combat/core/units/AttackableUnit.h"

namespace game {

class CharacterFusionController;
struct CharacterFusionInfo;
struct DungeonBuffConfig;
struct FusionLoadParameters;
struct FusionLoadedData;

/// The player's hero. Outside a running fight its buffs, stats and equipment stand still while its spells go on.
class ChampionCharacter : public AttackableUnit {
public:
    REFLECT_DERIVED(ChampionCharacter, AttackableUnit, characterFusionController)

    void OnCreated() override;

    /// Only while the fight runs or waits for its start.
    bool CanCast(Spell* spell) override;
    void Cast(Spell& spell, AttackableUnit* target, const glm::vec3& direction,
              CastType castType = CastType::Down) override;

    /// The legs go where the body goes, wherever the hero looks.
    void ApplyAnimationMoveDirection(const glm::vec3& direction) override;
    /// Where the hero walks, or else looks.
    glm::vec3 DirectionAhead() const override;

    // The look of a fused hero
    /// The template's, else the model's; none for other heroes.
    CharacterFusionController* FusionController() const;
    void ApplyFusionData(const CharacterFusionInfo& look);
    engine::Task<FusionLoadedData> LoadFusionData(FusionLoadParameters paths);

    /// For a revived hero. A run keeps only the highest level of a power-up, but that builds on the levels before it.
    void RestorePowerUp(const DungeonBuffConfig& config);

protected:
    void UpdateComponents(float deltaTime) override;

private:
    void OnAddDungeonBuff(const DungeonBuffConfig& config);

    engine::Ref<CharacterFusionController> characterFusionController;
};

} // namespace game
