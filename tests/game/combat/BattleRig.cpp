#include "tests/game/combat/BattleRig.h"

#include "engine/assets/Assets.h"
#include "engine/assets/Classes.h"
#include "engine/assets/Instantiate.h"
#include "engine/core/Random.h"
#include "engine/navigation/NavigationSurface.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Layers.h"
#include "engine/trees/BehaviorTree.h"
#include "game/backend/models/HeroModels.h"
#include "game/combat/core/GameplayHelper.h"
#include "game/combat/core/records/BuffInfo.h"
#include "game/combat/core/records/CreationParameters.h"
#include "game/combat/core/records/DamageInfo.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/flow/GameClasses.h"
#include "game/modes/run/NormalGameControllerStates.h"
#include "game/modes/run/RunRecords.h"
#include "game/presentation/camera/CameraController.h"
#include "game/world/map/AGameMapHandler.h"
#include "game/world/objects/Obstacle.h"
#include "tests/TestFolder.h"

#include <fstream>

using namespace engine;
using namespace game;

namespace {

/// Resolves hits, heals and buffs like every mode, and lets nothing follow from a death.
class EndlessFight : public CampaignGameController {
    void OnLocalCharacterDie(AttackableUnit&) override {}
    void OnMonsterDie(AttackableUnit&) override {}
};

class OpenGround : public AGameMapHandler {
    Task<> InitializeMapAsync(int, int) override { return {}; }
    void ClearMap() override {}
};

AGameMapHandler& LayOpenGround(const ContentManager& content) {
    SceneObject& ground = SceneObject::Create("Ground");
    auto& level = ground.AddComponent<LevelSceneData>();
    level.Width = level.Height = BattleRig::levelSize;
    auto& surface = ground.AddComponent<NavigationSurface>();
    surface.size = glm::vec3(3 * BattleRig::levelSize);
    auto& handler = ground.AddComponent<OpenGround>();
    handler.BuiltMapData = {.LevelSceneData = &level, .DungeonFloorConfig = content.GetDungeonFloorConfig(1, 1)};
    return handler;
}

} // namespace

BattleRig::BattleRig(std::uint64_t seed) : BattleRig("", seed) {}

BattleRig::BattleRig(std::string_view moreContent, std::uint64_t seed) {
    Random::Seed(seed);
    AddGameClasses(*classes);
    if (!moreContent.empty()) {
        auto folder = std::make_shared<TestFolder>();
        std::filesystem::create_directory(folder->path / "content");
        std::ofstream(folder->path / "content" / "More.json") << moreContent;
        Assets::AddFolder(folder->path);
        contentFolder = folder;
    }
    auto& content = SceneObject::Create("Content").AddComponent<ContentManager>();
    app.GetLoop().RunFrame(0.02);

    SceneObject& run = Instantiate(*Assets::Load<SceneObject>("Battle/Run"));
    controller = &run.AddComponent<EndlessFight>();
    controller->objectManager = run.GetInChildren<GameSpawnManager>();
    controller->gameControllerStates = run.GetInChildren<NormalGameControllerStates>();
    controller->gameRecordController = run.GetInChildren<NormalGameRecordController>();
    controller->characterSessionState = run.GetInChildren<NormalCharacterSessionState>();
    controller->dungeonPlayerSession = run.GetInChildren<NormalDungeonPlayerSession>();
    controller->dungeonSession = run.GetInChildren<NormalDungeonSession>();
    controller->dungeonSession->DungeonConfig = std::make_shared<DungeonConfig>(*content.GetDungeonConfig(1));
    controller->dungeonPlayerSession->CurrentDungeonFloor = 1;
    controller->gameMapHandler = &LayOpenGround(content);
    controller->ChangeState(GameStates::Running);
    BuildNavigation();
}

void BattleRig::BuildNavigation() {
    controller->gameMapHandler->GetComponent<NavigationSurface>()->Build();
}

template <class T>
T BattleRig::Finish(const Task<T>& task) {
    for (int frame = 0; frame < 100 && task.IsRunning(); ++frame) app.GetLoop().RunFrame(0.02);
    return task.Result();
}

BattleRig::Unit BattleRig::Hero(int characterId, glm::vec3 position) {
    Unit hero = Finish(controller->CreateChampion("Hero", {.CharacterID = characterId, .Level = 1}, TeamId::TeamA, true,
                                                  position, glm::quat(1, 0, 0, 0)));
    controller->gameControllerStates->SetLocalPlayer(hero.Get());
    CameraController::Instance().SetTarget(&hero->GetObject());
    return hero;
}

BattleRig::Unit BattleRig::ThinkingMonster(int monsterId, glm::vec3 position, unsigned level) {
    return Finish(controller->CreateMonster(monsterId, level, position, glm::quat(1, 0, 0, 0), false));
}

BattleRig::Unit BattleRig::Monster(int monsterId, glm::vec3 position, unsigned level) {
    Unit monster = ThinkingMonster(monsterId, position, level);
    if (auto* tree = monster->GetComponent<BehaviorTree>()) {
        tree->SetEnabled(false);
        Destroy(tree);
    }
    return monster;
}

SceneObject& BattleRig::Wall(glm::vec3 center, glm::vec3 size) {
    SceneObject& wall = SceneObject::Create("Wall", {.isActive = false});
    wall.SetLayer(Layers::Find("Obstacle"));
    wall.GetTransform().SetPosition(center);
    auto& obstacle = wall.AddComponent<Obstacle>();
    obstacle.preventBulletGoThrough = obstacle.preventDashThough = true;
    obstacle.boxColliderSize = size;
    obstacle.boxColliderCenter = {0, size.y / 2, 0};
    obstacle.obstacleCollider = &wall.AddComponent<BoxCollider>();
    wall.AddComponent<CollisionDetector>().actor = &obstacle;
    wall.SetActive(true);
    BuildNavigation();
    return wall;
}

void BattleRig::Equip(AttackableUnit& unit, int equipmentId, int rarity) {
    EquipmentDataModel item;
    item.ingame_id = equipmentId;
    item.rarity = rarity;
    unit.EquipEquipment(GameSpawnManager::CreateEquipment(item));
}

std::shared_ptr<Spell> BattleRig::SpellOf(AttackableUnit& unit, int spellId) {
    if (!unit.HasSpell(spellId)) unit.AddSpell(spellId);
    return unit.GetSpellByID(spellId);
}

std::shared_ptr<Spell> BattleRig::Cast(AttackableUnit& unit, int spellId, glm::vec3 direction, AttackableUnit* target) {
    std::shared_ptr<Spell> spell = SpellOf(unit, spellId);
    unit.Cast(*spell, target, direction);
    return spell;
}

void BattleRig::Hit(AttackableUnit& target, float damage, AttackableUnit* from) {
    GameplayHelper::TriggerTakeDamageAction({.From = from, .Targets = {&target}, .Damage = damage, .IgnoreDef = true});
}

void BattleRig::Buff(AttackableUnit& target, int buffId, AttackableUnit* from) {
    GameplayHelper::TriggerTakeBuffAction({.BuffID = buffId, .From = from ? from : &target, .Target = &target});
}
