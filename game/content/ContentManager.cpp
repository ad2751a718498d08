/*
 * Loads the design data once the component starts and answers lookups in it. OnCreated settles
 * which object is the instance, OnStarted creates the provider and starts the load, and
 * isInitialized turns true only after the provider has finished. The getters pass their keys
 * straight to a table in Storage and don't look at that flag, so a caller who asks too early may
 * miss rows that are still to come. Tables grouped by a first key are asked directly, while plain
 * tables with a DungeonID are filtered by OfDungeon.
 */
#include "game/content/ContentManager.h"

#include "engine/assets/Assets.h"
#include "engine/core/App.h"
#include "engine/core/Log.h"
#include "engine/core/SceneObject.h"
#include "engine/trees/TreeAsset.h"
#include "game/content/ScriptableDataProvider.h"
#include "game/content/rows/DungeonRewardConfig.h"
#include "game/content/rows/ExperiencePerFloorConfig.h"

using namespace engine;

namespace game {
namespace {

// Empty until OnCreated or BecomeInstanceIfNone fills it. It doesn't keep the manager alive.
PerApp<Ref<ContentManager>> instance;

// Works for row types with a DungeonID. The list of pointers is copied first, so the erasing
// leaves the table as it is. The rows keep their order, and a dungeon without rows gives an empty
// list. Each call goes through the whole table, so callers should hold on to the result instead of
// asking again in a loop.
template <class Row>
std::vector<const Row*> OfDungeon(const Table<Row>& table, int dungeon) {
    std::vector<const Row*> rows = table.Rows().Copy();
    std::erase_if(rows, [dungeon](const Row* row) { return row->DungeonID != dungeon; });
    return rows;
}

} // namespace

// Returns the slot itself, not a copy, so a reference kept by the caller also shows a later change
// of the instance.
const Ref<ContentManager>& ContentManager::Instance() {
    return *instance;
}

ContentManager::ContentManager() = default;
ContentManager::~ContentManager() = default;

void ContentManager::OnCreated() {
    // A second manager removes its own object and must return here; otherwise it would take the
    // place of the first one, whose Storage others already use.
    if (*instance) return Destroy(&GetObject());
    *instance = this;
    // Reached only by the manager that became the instance, so its data outlives a change of
    // scene.
    GetObject().KeepAcrossScenes();
}

// Unlike OnCreated, this neither destroys the object when the place is taken nor keeps it across
// scenes.
void ContentManager::BecomeInstanceIfNone() {
    if (!*instance) *instance = this;
}

void ContentManager::OnStarted() {
    // Until this line has run there is no provider, so Provider and both load methods must not be
    // called earlier. The provider works on this object's Storage by reference; as the later
    // member it is destroyed first.
    provider = std::make_unique<ScriptableDataProvider>(Storage);
    // OnStarted doesn't await the load. Other components can't take the data for granted in their
    // own start and have to watch Initialized.
    Start(InitializeAsync());
}

// Doesn't clear anything: tables that already hold rows keep them. For a fresh load use
// ReInitializeAsync.
Task<> ContentManager::InitializeAsync() {
    isInitialized = false;
    co_await provider->Initialize();
    // Not reached when the provider throws, so after a failed load the flag stays false although
    // some tables may be filled.
    isInitialized = true;
}

Task<> ContentManager::ReInitializeAsync() {
    // Must fall before the tables are emptied, so that whoever checks Initialized never takes
    // empty tables for a complete load.
    isInitialized = false;
    // The provider leaves filled tables as they are, so without this the old rows would remain.
    Storage.Clear();
    co_await InitializeAsync();
}

const AccountExpConfig* ContentManager::GetAccountExpConfig(int level) const {
    return Storage.AccountExpConfigs.Find(level);
}
const AdventureConfig* ContentManager::GetAdventureConfig(int id) const {
    return Storage.AdventureConfigs.Find(id);
}
// The adventure picks the group and the floor picks the row in it; if either is unknown, there is
// no row.
const AdventureMode1AdditionalConfig* ContentManager::GetAdventureMode1AdditionalConfig(int adventure,
                                                                                        int floor) const {
    return Storage.AdditionalMode1Configs.Find(adventure, floor);
}
const BackgroundMusicConfig* ContentManager::GetBackgroundMusicConfig(int id) const {
    return Storage.BackgroundMusics.Find(id);
}
const BuffRerollPaymentConfig* ContentManager::GetBuffRerollPaymentConfig(int id) const {
    return Storage.BuffRerollPaymentConfigs.Find(id);
}
const CameraSettings* ContentManager::GetCameraSettings(int id) const {
    return Storage.CameraSettings.Find(id);
}
const CharacterData* ContentManager::GetCharacterData(int id) const {
    return Storage.CharacterDatas.Find(id);
}
// The key is the character's id, so the same id finds the CharacterData and its base stats.
const CharacterStatsData* ContentManager::GetCharacterStatData(int character) const {
    return Storage.CharacterBaseStatsData.Find(character);
}
const DungeonBuffConfig* ContentManager::GetDungeonBuffConfig(int id) const {
    return Storage.DungeonBuffConfigs.Find(id);
}
const DungeonConfig* ContentManager::GetDungeonConfig(int id) const {
    return Storage.DungeonConfigs.Find(id);
}
// Floors count from 1 within their dungeon: (3, 1) asks for the first floor of dungeon 3, and (3,
// 0) finds nothing.
const DungeonFloorConfig* ContentManager::GetDungeonFloorConfig(int dungeon, int floor) const {
    return Storage.DungeonFloorConfigs.Find(dungeon, floor);
}
const DungeonReviveConfig* ContentManager::GetDungeonReviveConfig(int id) const {
    return Storage.DungeonReviveConfigs.Find(id);
}
const DungeonRewardConfig* ContentManager::GetDungeonRewardConfig(int id) const {
    return Storage.DungeonRewardConfig.Find(id);
}
const DungeonThemeConfig* ContentManager::GetDungeonThemeConfig(int id) const {
    return Storage.DungeonThemeConfigs.Find(id);
}
const DungeonUnlockCondition* ContentManager::GetDungeonUnlockCondition(int id) const {
    return Storage.DungeonUnlockConditions.Find(id);
}
const EnvironmentLightConfig* ContentManager::GetEnvironmentLightConfig(int id) const {
    return Storage.EnvironmentLightConfig.Find(id);
}
const EquipmentData* ContentManager::GetEquipmentData(int id) const {
    return Storage.EquipmentDataDatas.Find(id);
}
const EquipmentGraphicData* ContentManager::GetEquipmentGraphicData(int id) const {
    return Storage.EquipmentGraphicDatas.Find(id);
}
const FeatureUnlockConfig* ContentManager::GetFeatureLockConfig(int id) const {
    return Storage.FeatureLockConfigs.Find(id);
}
const GameItem* ContentManager::GetGameItem(int id) const {
    return Storage.GameItemConfig.Find(id);
}
const GameplayMusicThemeConfig* ContentManager::GetGameplayMusicThemeConfig(int id) const {
    return Storage.GameplayMusicThemes.Find(id);
}
const HudConfig* ContentManager::GetHudConfig(int id) const {
    return Storage.HudConfigs.Find(id);
}
const LevelMapConfig* ContentManager::GetLevelMapConfig(int id) const {
    return Storage.LevelMapConfigs.Find(id);
}
const LevelObjectGroup* ContentManager::GetLevelObjectGroup(int id) const {
    return Storage.LevelObjectGroupConfigs.Find(id);
}
// An area's number only means something within its group, so both are needed to name a row.
const LevelSpawningAreaConfig* ContentManager::GetAreaConfig(int group, int area) const {
    return Storage.SpawningAreaConfigs.Find(group, area);
}
const LevelUpIngameData* ContentManager::GetLevelUpIngameData(int character) const {
    return Storage.LevelUpIngameDatas.Find(character);
}
const MedalRankConfig* ContentManager::GetMedalRankConfig(int id) const {
    return Storage.MedalRankConfig.Find(id);
}
const MonsterData* ContentManager::GetMonsterData(int id) const {
    return Storage.MonsterDatas.Find(id);
}
const MonsterStatModifier* ContentManager::GetMonsterStatModifier(int id) const {
    return Storage.MonsterStatModifiers.Find(id);
}
// The level is looked up as it is, not limited to the highest one in the table; a level without a
// row gives none.
const MonsterStrength* ContentManager::GetMonsterStrengthConfig(unsigned level) const {
    return Storage.MonsterStrengthConfigs.Find(level);
}
const ProjectileData* ContentManager::GetProjectileData(int id) const {
    return Storage.ProjectileDatas.Find(id);
}
const PropShadowColorConfig* ContentManager::GetPropShadowColor(int theme) const {
    return Storage.PropShadowConfigs.Find(theme);
}
const SfxData* ContentManager::GetSfxData(int id) const {
    return Storage.SfxDatas.Find(id);
}
const SfxPlayData* ContentManager::GetSfxPlayData(int id) const {
    return Storage.SfxPlayDatas.Find(id);
}
const SpellData* ContentManager::GetSpellData(int id) const {
    return Storage.SpellDatas.Find(id);
}
const BuffAddData* ContentManager::GetSpellBuffAddData(int id) const {
    return Storage.SpellBuffAddDatas.Find(id);
}
const StatAddedConfig* ContentManager::GetStatAddedConfig(int id) const {
    return Storage.StatAddedConfigs.Find(id);
}
const StatDefinition* ContentManager::GetStatDefinition(int id) const {
    return Storage.StatDefinitionDatas.Find(id);
}
const SurvivalConfig* ContentManager::GetSurvivalConfig(int id) const {
    return Storage.SurvivalConfigs.Find(id);
}
const TierBuffPriorityConfig* ContentManager::GetTierPriority(int tier) const {
    return Storage.TierPriorityConfigs.Find(tier);
}
const VfxData* ContentManager::GetVfxData(int id) const {
    return Storage.VfxDatas.Find(id);
}

// The warning doesn't replace the caller's check: an unknown id still returns null, here and in
// the next two getters.
const BuffData* ContentManager::GetBuffData(int id) const {
    const BuffData* row = Storage.BuffDatas.Find(id);
    if (!row) Log::Warning("Buff with id = {} doesn't exist", id);
    return row;
}
const BuffEffectData* ContentManager::GetBuffEffectData(int id) const {
    const BuffEffectData* row = Storage.BuffEffectDatas.Find(id);
    if (!row) Log::Warning("BuffEffect with id = {} doesn't exist", id);
    return row;
}
const BuffConditionData* ContentManager::GetBuffConditionData(int id) const {
    const BuffConditionData* row = Storage.BuffConditionDatas.Find(id);
    if (!row) Log::Warning("BuffCondition with id = {} doesn't exist", id);
    return row;
}

// Asks the assets and not Storage, so it doesn't depend on the load. The name is put behind the
// folder: "Golem" becomes "BehaviorTrees/Golem".
Ref<TreeAsset> ContentManager::GetExternalBehaviorTree(std::string_view name) const {
    return Assets::Load<TreeAsset>(fmt::format("BehaviorTrees/{}", name));
}

// With the first key alone, a group table returns the whole group, here all floors of the dungeon.
RowList<DungeonFloorConfig> ContentManager::GetAllDungeonFloorConfigs(int dungeon) const {
    return Storage.DungeonFloorConfigs.Find(dungeon);
}
RowList<LevelSpawningAreaConfig> ContentManager::GetAreaConfigs(int group) const {
    return Storage.SpawningAreaConfigs.Find(group);
}
RowList<AdventureConfig> ContentManager::GetAllAdventureConfigs() const {
    return Storage.AdventureConfigs.Rows();
}
// Without an id this returns the whole table; the overload with an id returns a single row or
// none.
RowList<CameraSettings> ContentManager::GetCameraSettings() const {
    return Storage.CameraSettings.Rows();
}
RowList<DungeonConfig> ContentManager::GetAllDungeonConfig() const {
    return Storage.DungeonConfigs.Rows();
}
RowList<EquipmentData> ContentManager::GetAllEquipmentData() const {
    return Storage.EquipmentDataDatas.Rows();
}
RowList<GameItem> ContentManager::GetAllGameItems() const {
    return Storage.GameItemConfig.Rows();
}
RowList<StatDefinition> ContentManager::GetAllStatsDefinition() const {
    return Storage.StatDefinitionDatas.Rows();
}
RowList<TierBuffPriorityConfig> ContentManager::GetAllTiersPriority() const {
    return Storage.TierPriorityConfigs.Rows();
}

// This table isn't grouped by dungeon, so its rows are filtered on each call, as are the rewards
// below.
std::vector<const ExperiencePerFloorConfig*> ContentManager::GetDungeonExperienceConfigs(int dungeon) const {
    return OfDungeon(Storage.ExperiencePerFloorConfigs, dungeon);
}
std::vector<const DungeonRewardConfig*> ContentManager::GetDungeonRewards(int dungeon) const {
    return OfDungeon(Storage.DungeonRewardConfig, dungeon);
}

} // namespace game
