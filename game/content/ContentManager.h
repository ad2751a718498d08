#pragma once
#include "engine/core/Component.h"
#include "engine/core/Task.h"
#include "engine/data/Reflect.h"
#include "game/content/ContentDataStorage.h"

namespace engine {
class TreeAsset;
}

namespace game {

class ContentDataProvider;

/// All design data of the game, from its start to its end. Whoever needs data early waits for `Initialized`.
///
///     const SpellData* spell = ContentManager::Instance()->GetSpellData(19);   // none when there is no such row
class ContentManager : public engine::Component {
public:
    REFLECT(ContentManager)

    ContentManager();
    ~ContentManager() override;

    /// The first one that was created; empty before.
    static const engine::Ref<ContentManager>& Instance();

    void OnCreated() override;
    void OnStarted() override;

    ContentDataStorage Storage;

    ContentDataProvider& Provider() const { return *provider; }
    /// Whether a complete load is in place.
    bool Initialized() const { return isInitialized; }

    engine::Task<> InitializeAsync();
    /// Empties all tables and loads them again.
    engine::Task<> ReInitializeAsync();

    // Rows by id.
    const AccountExpConfig* GetAccountExpConfig(int level) const;
    const AdventureConfig* GetAdventureConfig(int id) const;
    const AdventureMode1AdditionalConfig* GetAdventureMode1AdditionalConfig(int adventure, int floor) const;
    const BackgroundMusicConfig* GetBackgroundMusicConfig(int id) const;
    const BuffRerollPaymentConfig* GetBuffRerollPaymentConfig(int id) const;
    const CameraSettings* GetCameraSettings(int id) const;
    const CharacterData* GetCharacterData(int id) const;
    const CharacterStatsData* GetCharacterStatData(int character) const;
    const DungeonBuffConfig* GetDungeonBuffConfig(int id) const;
    const DungeonConfig* GetDungeonConfig(int id) const;
    const DungeonFloorConfig* GetDungeonFloorConfig(int dungeon, int floor) const;
    const DungeonReviveConfig* GetDungeonReviveConfig(int id) const;
    const DungeonRewardConfig* GetDungeonRewardConfig(int id) const;
    const DungeonThemeConfig* GetDungeonThemeConfig(int id) const;
    const DungeonUnlockCondition* GetDungeonUnlockCondition(int id) const;
    const EnvironmentLightConfig* GetEnvironmentLightConfig(int id) const;
    const EquipmentData* GetEquipmentData(int id) const;
    const EquipmentGraphicData* GetEquipmentGraphicData(int id) const;
    const FeatureUnlockConfig* GetFeatureLockConfig(int id) const;
    const GameItem* GetGameItem(int id) const;
    const GameplayMusicThemeConfig* GetGameplayMusicThemeConfig(int id) const;
    const HudConfig* GetHudConfig(int id) const;
    const LevelMapConfig* GetLevelMapConfig(int id) const;
    const LevelObjectGroup* GetLevelObjectGroup(int id) const;
    const LevelSpawningAreaConfig* GetAreaConfig(int group, int area) const;
    const LevelUpIngameData* GetLevelUpIngameData(int character) const;
    const MedalRankConfig* GetMedalRankConfig(int id) const;
    const MonsterData* GetMonsterData(int id) const;
    const MonsterStatModifier* GetMonsterStatModifier(int id) const;
    const MonsterStrength* GetMonsterStrengthConfig(unsigned level) const;
    const ProjectileData* GetProjectileData(int id) const;
    const PropShadowColorConfig* GetPropShadowColor(int theme) const;
    const SfxData* GetSfxData(int id) const;
    const SfxPlayData* GetSfxPlayData(int id) const;
    const SpellData* GetSpellData(int id) const;
    const BuffAddData* GetSpellBuffAddData(int id) const;
    const StatAddedConfig* GetStatAddedConfig(int id) const;
    const StatDefinition* GetStatDefinition(int id) const;
    const SurvivalConfig* GetSurvivalConfig(int id) const;
    const TierBuffPriorityConfig* GetTierPriority(int tier) const;
    const VfxData* GetVfxData(int id) const;

    // These also log an id that doesn't exist.
    const BuffData* GetBuffData(int id) const;
    const BuffEffectData* GetBuffEffectData(int id) const;
    const BuffConditionData* GetBuffConditionData(int id) const;

    /// How a monster behaves, by the name of its tree; none when there is no such tree.
    engine::Ref<engine::TreeAsset> GetExternalBehaviorTree(std::string_view name) const;

    // Groups; empty when there is none.
    RowList<DungeonFloorConfig> GetAllDungeonFloorConfigs(int dungeon) const;
    RowList<LevelSpawningAreaConfig> GetAreaConfigs(int group) const;

    // Whole tables.
    RowList<AdventureConfig> GetAllAdventureConfigs() const;
    RowList<CameraSettings> GetCameraSettings() const;
    RowList<DungeonConfig> GetAllDungeonConfig() const;
    RowList<EquipmentData> GetAllEquipmentData() const;
    RowList<GameItem> GetAllGameItems() const;
    RowList<StatDefinition> GetAllStatsDefinition() const;
    RowList<TierBuffPriorityConfig> GetAllTiersPriority() const;

    // The rows of one dungeon.
    std::vector<const ExperiencePerFloorConfig*> GetDungeonExperienceConfigs(int dungeon) const;
    std::vector<const DungeonRewardConfig*> GetDungeonRewards(int dungeon) const;

protected:
    /// `Instance` is a weak reference, so it is cleared when this very object goes.
    void BecomeInstanceIfNone();

private:
    std::unique_ptr<ContentDataProvider> provider;
    bool isInitialized = false;
};

} // namespace game
