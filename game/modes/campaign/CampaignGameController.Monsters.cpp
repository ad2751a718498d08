#include "game/modes/campaign/CampaignGameController.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/core/Random.h"
#include "engine/core/Rotation.h"
#include "engine/trees/BehaviorTree.h"
#include "engine/trees/TreeAsset.h"
#include "engine/tween/Tween.h"
#include "game/combat/core/records/CreationParameters.h"
#include "game/combat/core/stats/CharacterStats.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/ContentManager.h"
#include "game/content/progression/MonsterService.h"
#include "game/content/rows/DungeonFloorConfig.h"
#include "game/content/rows/LevelSpawningAreaConfig.h"
#include "game/content/rows/MonsterData.h"
#include "game/content/rows/MonsterStatModifier.h"
#include "game/content/rows/MonsterStrength.h"
#include "game/core/GameHelper.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/modes/spawning/SpawnSystems.h"
#include "game/world/map/AGameMapHandler.h"

using namespace engine;

namespace game {
namespace {

// A summoned monster jumps in, and can't be hurt until shortly after its landing.
constexpr float summonJumpHeight = 5;
constexpr float summonJumpTime = 0.5f;  // seconds
constexpr float summonGraceTime = 0.4f; // seconds

glm::quat RandomHeading() {
    return Rotation::FromYaw(Random::Range(0.0f, 360.0f));
}

void ApplyStrength(AttackableUnit& monster, const MonsterData& row, const MonsterStrength& strength,
                   const MonsterStatModifier& percent) {
    using enum BaseStatDefinitions;
    monster.AddStatModifier({{{.StatID = static_cast<int>(hp), .PercentBonus = percent.HealthPoint / 100},
                              {.StatID = static_cast<int>(atk), .PercentBonus = percent.AttackDamage / 100},
                              {.StatID = static_cast<int>(def), .PercentBonus = percent.Defend / 100}}});
    CharacterStats& stats = monster.Stats();
    stats.GetBaseStat(move_spd)->SetBaseValue(row.OverrideMoveSpeed);
    stats.GetBaseStat(hp)->SetBaseValue(strength.HealthPoint);
    stats.GetBaseStat(atk)->SetBaseValue(strength.AttackDamage);
    stats.GetBaseStat(def)->SetBaseValue(strength.Defend);
    stats.SetCurrentPercentHP(1);
}

void Strengthen(CharacterStats& stats, float fraction) {
    auto raise = [&stats](BaseStatDefinitions id, float by) {
        Stat& stat = *stats.GetBaseStat(id);
        stat.SetBaseValue(stat.BaseValue() * (1 + by));
    };
    using enum BaseStatDefinitions;
    for (BaseStatDefinitions id : {hp, atk, def, attack_spd}) raise(id, fraction);
    raise(move_spd, fraction / 2);
    stats.SetCurrentPercentHP(1);
}

/// Ends with the monster's life.
// NOLINTNEXTLINE(cppcoreguidelines-avoid-reference-coroutine-parameters): the task belongs to the monster
Task<> JumpIn(AttackableUnit& monster, glm::vec3 origin, glm::vec3 goal) {
    monster.TeleportTo(origin);
    monster.ActiveBehaviorTree(false);
    co_await TweenJump(monster, goal, summonJumpHeight, 1, summonJumpTime).SetEase(Ease::Linear).Finished();
    monster.ActiveBehaviorTree(true);
    co_await Delay(summonGraceTime, TimeKind::Physics);
    monster.GodMode = false;
}

} // namespace

int CampaignGameController::GetMonsterID(const LevelSpawningAreaConfig& area, int themeId) {
    if (!area.MonsterIDs.empty()) return Random::Pick(area.MonsterIDs);
    return MonsterService::GetMonsterIdByNpcTypes(area, themeId);
}

std::vector<glm::vec3> CampaignGameController::GetSpawnPoint(int id, const LevelSceneData::SpawningWave& areas) {
    std::vector<glm::vec3> points;
    for (const auto& area : areas) {
        if (area->ID == id) points.insert(points.end(), area->Points.begin(), area->Points.end());
    }
    return points;
}

Task<> CampaignGameController::CreateMonsters(LevelSceneData::SpawningWave spawnAreas, int spawningGroupID,
                                              const DungeonFloorConfig* floor, CancelToken cancel,
                                              std::optional<WaveLimits> limits) {
    const auto rows = ContentManager::Instance()->GetAreaConfigs(spawningGroupID);
    if (rows.empty()) throw ContentError(fmt::format("Cannot find LevelSpawningAreaConfig {}", spawningGroupID));

    const CancelToken level = objectManager->LevelToken();
    const auto percentIncrease = limits ? std::optional(limits->percentIncrease) : std::nullopt;
    for (const LevelSpawningAreaConfig* row : rows) {
        const int monsterId = GetMonsterID(*row, floor->ThemeID);
        const std::vector<glm::vec3> points = GetSpawnPoint(row->SpawningAreaID, spawnAreas);
        for (int placed = 0; placed < row->SpawningNum && !points.empty(); ++placed) {
            if (limits && limits->allMonster++ >= limits->limitMonster) co_return;
            co_await PlaceMonster(monsterId, Random::Pick(points), floor->MonsterLevel, percentIncrease, cancel);
            cancel.ThrowIfCancelled();
            level.ThrowIfCancelled();
        }
    }
}

Task<> CampaignGameController::PlaceMonster(int monsterId, glm::vec3 point, unsigned level,
                                            std::optional<float> percentIncrease, CancelToken cancel) {
    try {
        const glm::quat heading = RandomHeading();
        Ref<AttackableUnit> monster = co_await CreateMonster(monsterId, level, point, heading, false);
        if (cancel.IsCancelled()) {
            objectManager->RemoveGameUnit(monster.Get());
            co_return objectManager->RemoveObject(monster.Get(), true);
        }
        if (monster->IsDead()) co_return; // it was hit in its first frame
        monster->Appear(point, heading);
        if (percentIncrease) {
            Strengthen(monster->Stats(), *percentIncrease);
        } else if (!TutorialSystem::Instance().IsCompleteTut(E_Tutorial::Tutorial2)) {
            TutorialSystem::Instance().ActiveTut(E_Tutorial::Tutorial2, 3);
        }
    } catch (const std::exception& failure) {
        if (!WasCancelled(failure)) Log::Error("{}", failure.what());
    }
}

Task<Ref<AttackableUnit>> CampaignGameController::CreateMonster(int monsterId, unsigned monsterLevel,
                                                                glm::vec3 spawnPoint, glm::quat rotation,
                                                                bool isGodMod) {
    const ContentManager& content = *ContentManager::Instance();
    const MonsterData* row = content.GetMonsterData(monsterId);
    if (!row) throw ContentError(fmt::format("MONSTER DATA NUL {}", monsterId));
    const MonsterStatModifier* modifier = content.GetMonsterStatModifier(row->StatModifierID);
    if (!modifier) throw ContentError(fmt::format("MONSTER STAT NULL {} {}", row->ID, row->StatModifierID));
    const MonsterStrength* strength = content.GetMonsterStrengthConfig(monsterLevel);
    if (!strength) throw ContentError(fmt::format("MONSTER STRENGTH NULL {}", monsterLevel));

    CreateNpcParameter npc{.CharacterID = row->CharacterID,
                           .Name = row->MonsterName,
                           .Description = row->Note,
                           .CharacterType = row->CharacterType,
                           .Team = GameHelper::PVE_MONSTER_TEAM,
                           .Level = monsterLevel,
                           .OverridePassiveSpellIDs = row->OverridePassiveSkillIDs,
                           .OverrideActiveSpellIDs = row->OverrideActiveSkillIDs};
    Ref<AttackableUnit> monster = co_await CreateNpc(std::move(npc), spawnPoint, rotation);
    monster->LoadMonsterData(row);
    ApplyStrength(*monster, *row, *strength, *modifier);
    monster->SetModelScale(row->ModelScale);
    monster->SetIndicatorScale(row->IndicatorScale);
    monster->SetColliderRadius(row->ColliderRadius);
    monster->GodMode = isGodMod;
    monster->SetHeadUIActive(false); // or its bar would show for a frame before it appears
    co_await AddBehaviorTreeForBotAsync(monster, row->BehaviorTree);
    if (!monster->IsDead()) monster->SetHeadUIActive(true);
    co_return monster;
}

Task<> CampaignGameController::AddBehaviorTreeForBotAsync(Ref<AttackableUnit> monster, std::string behaviorTreeName) {
    co_await EndOfFrame();
    if (!monster) throw Cancelled(); // the level was emptied meanwhile
    if (Ref<TreeAsset> tree = ContentManager::Instance()->GetExternalBehaviorTree(behaviorTreeName)) {
        auto& will = monster->GetObject().GetOrAddComponent<BehaviorTree>();
        will.SetTree(tree);
        will.SetEnabled(true);
    }
}

Task<> CampaignGameController::OnSpawnMonster(SpawnMonsterParameter request) {
    const unsigned level =
        request.UseDungeonLevel ? gameMapHandler->BuiltMapData.value().DungeonFloorConfig->MonsterLevel : request.Level;
    Ref<AttackableUnit> monster =
        co_await CreateMonster(request.MonsterID, level, request.Position, RandomHeading(), true);
    Start(JumpIn(*monster, request.OriginPos, request.Position));
}

void CampaignGameController::OnTriggerSpawnAreaListener() {
    Start(SpawnSystem->GenerateLevelMonster(gameMapHandler->BuiltMapData.value()));
}

} // namespace game
