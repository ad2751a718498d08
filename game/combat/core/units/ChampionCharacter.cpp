#include "game/combat/core/units/ChampionCharacter.h"

#include "engine/assets/Assets.h"
#include "engine/core/Maths.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/equipment/Equipment.h"
#include "game/combat/core/spells/Spell.h"
#include "game/combat/core/units/CharacterFusion.h"
#include "game/combat/scripts/perks/CharacterNFTSpell.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/DungeonBuffConfig.h"
#include "game/core/events/APIEventManager.h"

namespace game {

void ChampionCharacter::OnCreated() {
    AttackableUnit::OnCreated();
    APIEventManager::Dispatcher().RegisterListener(EventID::AddDungeonBuff, this, &ChampionCharacter::OnAddDungeonBuff);
}

void ChampionCharacter::UpdateComponents(float deltaTime) {
    if (CurrentGameState() == GameStates::Running) {
        UpdateEquipments(deltaTime);
        UpdateBuffsAndStats(deltaTime);
        CharacterNFTSpell->SpellsUpdate(deltaTime);
    }
    if (CharacterBuffs* buffs = CharacterBuff()) buffs->UpdateEventBuffs(deltaTime);
    UpdateSpells(deltaTime);
}

bool ChampionCharacter::CanCast(Spell* spell) {
    const GameStates state = CurrentGameState();
    return (state == GameStates::Running || state == GameStates::WaitForStart) && AttackableUnit::CanCast(spell);
}

void ChampionCharacter::Cast(Spell& spell, AttackableUnit* target, const glm::vec3& direction, CastType castType) {
    if (!spell.Equipment) return AttackableUnit::Cast(spell, target, direction, castType);
    const auto kept = spell.shared_from_this(); // the cast may end with the equipment taken off
    spell.Equipment->ExecuteSpell(spell, target, direction);
    AnnounceCast(spell);
}

void ChampionCharacter::ApplyAnimationMoveDirection(const glm::vec3& direction) {
    BlendWalk(FaceDirection(), direction);
}

glm::vec3 ChampionCharacter::DirectionAhead() const {
    return WalkDirection() == glm::vec3(0) ? FaceDirection() : engine::Normalized(WalkDirection());
}

void ChampionCharacter::OnAddDungeonBuff(const DungeonBuffConfig& config) {
    if (!Released) GameplayHelper::TriggerTakeBuffAction({.BuffID = config.EffectID, .From = this, .Target = this});
}

void ChampionCharacter::RestorePowerUp(const DungeonBuffConfig& config) {
    const DungeonBuffConfig* parent = ContentManager::Instance()->GetDungeonBuffConfig(config.ParentBuffID);
    const bool neededParent = parent && parent->Level < config.Level && config.Turn < 1;
    if (neededParent) RestorePowerUp(*parent);
    OnAddDungeonBuff(config);
}

CharacterFusionController* ChampionCharacter::FusionController() const {
    if (characterFusionController) return characterFusionController.Get();
    return CurrentModel() ? CurrentModel()->GetComponent<CharacterFusionController>() : nullptr;
}

void ChampionCharacter::ApplyFusionData(const CharacterFusionInfo& look) {
    if (auto* controller = FusionController()) controller->ApplyFusionData(look);
}

engine::Task<FusionLoadedData> ChampionCharacter::LoadFusionData(FusionLoadParameters paths) {
    FusionLoadedData loaded;
    loaded.headHornPart = co_await engine::Assets::LoadAsync<CharacterFusionPartData>(paths.headHornPart);
    loaded.bodyPart = co_await engine::Assets::LoadAsync<CharacterFusionPartData>(paths.bodyPart);
    loaded.handPart = co_await engine::Assets::LoadAsync<CharacterFusionPartData>(paths.handPart);
    loaded.legPart = co_await engine::Assets::LoadAsync<CharacterFusionPartData>(paths.legPart);
    co_return loaded;
}

} // namespace game
