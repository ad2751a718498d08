#pragma once
#include "engine/assets/DataAsset.h"
#include "engine/core/Cancel.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"

#include <cstdint>
#include <glm/vec3.hpp>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <vector>

namespace game {

class AttackableUnit;
class BaseEquipment;
class ChampionCharacter;
class EquipmentGraphic;
class InGameObject;
class ObjectPooler;
class SpellProjectile;
class VfxHandler;
enum class CharacterType : std::int32_t;
enum class EquipmentType : std::int32_t;
enum class TeamId : std::int32_t;
struct CharacterData;
struct CharacterDieParameters;
struct CharacterStatsData;
struct CreateProjectileData;
struct EquipmentDataModel;
struct TargetFilterParameter;
struct VfxData;

/// A body that characters ask for by their `CharacterLogicName`.
struct CharacterPrefabInfo {
    std::string prefabName;
    engine::Ref<engine::SceneObject> characterPrefab;
    REFLECT(CharacterPrefabInfo, prefabName, characterPrefab)
};

class ScriptableSpawnManagerUnitConfig : public engine::DataAsset {
public:
    std::vector<CharacterPrefabInfo> items;
    REFLECT(ScriptableSpawnManagerUnitConfig, items)
};

/// The objects that a search or a removal passes over.
using Exceptions = std::span<const engine::Ref<InGameObject>>;

/// Makes, numbers, pools, finds and removes every hero, monster, projectile and effect of a battle. Lives as long as
/// its scene. Lists that it hands out are snapshots, so a caller may kill while it walks one.
class GameSpawnManager : public engine::Component {
public:
    engine::Ref<ScriptableSpawnManagerUnitConfig> monsterCharacterPrefabs, championCharacterPrefabs;
    engine::Ref<engine::SceneObject> weaponPrefab, spellProjectilePrefab, vfxHandlerPrefab;
    engine::Ref<engine::SceneObject> objectHolder; // parent of heroes, monsters and projectiles
    std::vector<std::string> maskDetectCharacter;  // the layers that block a line of sight
    REFLECT(GameSpawnManager, monsterCharacterPrefabs, championCharacterPrefabs, weaponPrefab, spellProjectilePrefab,
            vfxHandlerPrefab, objectHolder, maskDetectCharacter)

    GameSpawnManager();
    ~GameSpawnManager() override;

    /// Empty outside a battle.
    static const engine::Ref<GameSpawnManager>& Instance();
    /// The parent of all objects that rest in a pool; none outside a battle.
    static engine::SceneObject* ObjectPoolHolder();

    // Making. `rotationY` is a yaw in degrees. Ids are given when the model has loaded. A monster that is still being
    // made at `ClearAll` ends as cancelled.
    engine::Task<engine::Ref<ChampionCharacter>> CreateChampion(std::string characterName, CharacterData characterData,
                                                                const CharacterStatsData* statsData, glm::vec3 position,
                                                                float rotationY);
    engine::Task<engine::Ref<AttackableUnit>> CreateGameCharacter(std::string characterName,
                                                                  CharacterData characterData,
                                                                  const CharacterStatsData* statsData,
                                                                  glm::vec3 position, float rotationY);
    engine::Task<engine::Ref<SpellProjectile>> CreateSpellProjectile(CreateProjectileData data, glm::vec3 position,
                                                                     float rotationY);
    engine::Task<engine::Ref<VfxHandler>> CreateVfxHandler(std::string vfxName, const VfxData* vfxData,
                                                           glm::vec3 position, float rotationY);
    /// The graphic of a weapon, which belongs to no pool.
    EquipmentGraphic& CreateWeapon(glm::vec3 position = {}, float rotationY = 0);
    /// None when the content has no such item.
    static std::shared_ptr<BaseEquipment> CreateEquipment(const EquipmentDataModel& equipData);
    static std::shared_ptr<BaseEquipment> CreateEquipmentByType(EquipmentType type);
    static void EquipItemForCharacter(AttackableUnit& character);
    static engine::Ref<InGameObject> LoadGameObject(std::string_view objectNamePath);
    std::uint32_t GenerateGameID() { return currentGameID++; }

    // The two registries. A unit is in both.
    void AddObject(InGameObject* object);
    /// With `atOnce` the object returns to its pool at once, otherwise after its removal has played.
    void RemoveObject(InGameObject* object, bool atOnce);
    void AddGameUnit(AttackableUnit* unit);
    void RemoveGameUnit(AttackableUnit* unit);
    AttackableUnit* GetGameUnit(std::uint32_t id) const;
    /// Finds units only.
    InGameObject* GetObjectByID(std::uint32_t id) const;
    /// Without `atOnce` the units die, each as its own killer.
    void RemoveAllAttackableUnit(Exceptions excepts, bool atOnce, std::optional<CharacterType> chaTypeExcepts = {});
    /// Empties the level. The exceptions stay in the scene, but in neither registry.
    void ClearAll(Exceptions exceptions = {});
    /// Cancelled by the next `ClearAll`, for work that must not reach another floor.
    engine::CancelToken LevelToken() const { return level.Token(); }
    /// Destroys every hero.
    void ClearChampions();

    // Searches. They walk from the newest unit to the oldest, so the newer of two equally near ones is found.
    AttackableUnit* GetNearestUnit(const glm::vec3& position, float range, bool useRayCast,
                                   const TargetFilterParameter& parameter, Exceptions exceptions = {}) const;
    /// Within `angle` degrees to either side of `fromDirect`. Also finds units that can't be targeted.
    AttackableUnit* GetNearestUnit(const glm::vec3& position, const TargetFilterParameter& parameter, float range,
                                   bool useRayCast, float angle, const glm::vec3& fromDirect,
                                   Exceptions exceptions = {}) const;
    std::vector<engine::Ref<AttackableUnit>> GetUnitInRanges(const glm::vec3& position, float range, bool useRayCast,
                                                             const TargetFilterParameter& parameter,
                                                             Exceptions exceptions = {}) const;
    /// The objects of one team, or of all for `TeamId::None`; a range of 0 is unlimited. An object that is no unit
    /// gives an empty entry.
    std::vector<engine::Ref<AttackableUnit>> FindAllGameObjects(TeamId teamId, float range = 0,
                                                                const glm::vec3& position = {}, bool isAlive = true,
                                                                Exceptions exceptions = {}) const;
    /// In the order in which they came. An entry is empty when its unit was destroyed without being removed.
    const std::vector<engine::Ref<AttackableUnit>>& Units() const { return collectionGameUnits; }
    const std::vector<engine::Ref<InGameObject>>& Objects() const { return collectionInGameObjects; }

    void OnCreated() override;
    void OnDestroyed() override;

private:
    using Pools = std::map<std::string, std::unique_ptr<ObjectPooler>, std::less<>>;

    void InitializeObjectPools();
    void OnCharacterDie(const CharacterDieParameters& parameter);
    AttackableUnit& TakeUnit(const Pools& pools, const std::string& name, const CharacterData& characterData,
                             const CharacterStatsData& statsData, const glm::vec3& position, float rotationY);
    engine::Task<> LoadLook(engine::Ref<AttackableUnit> unit);
    void Register(AttackableUnit& unit);
    /// In the list of objects; its size for one that isn't listed.
    std::size_t PlaceOf(const InGameObject* object) const;
    void Unlist(std::size_t place);
    bool IsCandidate(AttackableUnit& unit, const glm::vec3& position, float range, bool useRayCast,
                     const TargetFilterParameter& parameter, Exceptions exceptions) const;

    std::vector<engine::Ref<AttackableUnit>> collectionGameUnits;
    std::vector<engine::Ref<InGameObject>> collectionInGameObjects;
    std::vector<const InGameObject*> objectAddresses; // of that list; searching them reads no object
    Pools monsterObjectPools, championObjectPools;    // by the name of the body
    std::unique_ptr<ObjectPooler> vfxHandlerObjectPool, projectilePool;
    engine::CancelSource level; // restarted by `ClearAll`
    engine::Ref<engine::SceneObject> objectPoolHolder;
    std::uint32_t sightLayers = 0;
    std::uint32_t currentGameID = 0;
};

} // namespace game
