#pragma once
#include "game/content/RowTypes.h"
#include "game/content/Table.h"

#include <memory>

namespace game {

/// All design data in memory. A loader fills it table by table (see TableInfo.h); from then on it is only read.
class ContentDataStorage {
public:
    ContentDataStorage();
    ~ContentDataStorage();

    Table<SpellData> SpellDatas;
    Table<BuffData> BuffDatas;
    Table<BuffConditionData> BuffConditionDatas;
    Table<BuffEffectData> BuffEffectDatas;
    Table<EquipmentData> EquipmentDataDatas;
    Table<CharacterData> CharacterDatas;
    Table<VfxData> VfxDatas;
    Table<ProjectileData> ProjectileDatas;
    Table<EquipmentGraphicData> EquipmentGraphicDatas;
    Table<StatDefinition> StatDefinitionDatas;
    Table<CharacterStatsData> CharacterBaseStatsData;
    Table<MonsterData> MonsterDatas;
    Table<MonsterStatModifier> MonsterStatModifiers;
    Table<MonsterStrength> MonsterStrengthConfigs;
    Table<SfxData> SfxDatas;
    Table<SfxPlayData> SfxPlayDatas;
    Table<game::CameraSettings> CameraSettings;
    Table<HudConfig> HudConfigs;
    Table<DungeonBuffConfig> DungeonBuffConfigs;
    Table<TierBuffPriorityConfig> TierPriorityConfigs;
    Table<StatAddedConfig> StatAddedConfigs;
    Table<DungeonConfig> DungeonConfigs;
    Table<LevelMapConfig> LevelMapConfigs;
    Table<LevelObjectGroup> LevelObjectGroupConfigs;
    GroupTable<DungeonFloorConfig> DungeonFloorConfigs; // by dungeon, within it by floor from 1
    GroupTable<LevelSpawningAreaConfig> SpawningAreaConfigs;
    Table<PropShadowColorConfig> PropShadowConfigs;
    Table<ExperiencePerFloorConfig> ExperiencePerFloorConfigs;
    Table<BuffAddData> SpellBuffAddDatas;
    Table<DungeonThemeConfig> DungeonThemeConfigs;
    Table<game::EnvironmentLightConfig> EnvironmentLightConfig;
    GroupTable<LevelUpData> LevelupData; // by hero; the first step leads to level 2
    Table<game::PerkData> PerkData;
    Table<game::RarityData> RarityData;
    Table<game::RarityData> RarityNFTData;
    GroupTable<game::RarityUpData> RarityUpData;
    Table<AdventureConfig> AdventureConfigs;
    Table<game::DungeonRewardConfig> DungeonRewardConfig;
    Table<game::MedalRankConfig> MedalRankConfig;
    Table<GameItem> GameItemConfig;
    GroupTable<AdventureMode1AdditionalConfig> AdditionalMode1Configs;
    Table<BackgroundMusicConfig> BackgroundMusics;
    Table<GameplayMusicThemeConfig> GameplayMusicThemes;
    Table<LevelUpIngameData> LevelUpIngameDatas;
    GroupTable<CoinDropableData> CoinDropableDatas; // by dungeon, within it by floor
    Table<HeartDropableData> HeartDropableDatas;
    Table<ForestDealerData> ForestDealerDatas;
    GroupTable<EquipLevelUpData> EquipLevelupData; // by equipment; the first step is level 1
    GroupTable<game::EquipRarityUpData> EquipRarityUpData;
    Table<DungeonUnlockCondition> DungeonUnlockConditions;
    GroupTable<EquipDropableData> EquipDropableDatas;
    GroupTable<ItemDropableData> ItemDropableDatas; // by dungeon, within it by floor
    Table<FeatureUnlockConfig> FeatureLockConfigs;
    Table<AccountExpConfig> AccountExpConfigs;
    Table<DungeonReviveConfig> DungeonReviveConfigs;
    Table<CharacterClassData> CharacterClassDatas;
    Table<AttackTypeData> AttackTypeDatas;
    Table<ItemPackData> ItemPackDatas;
    Table<AchivementData> AchivementDatas; // by text
    Table<EquipmentSetData> EquipSetDatas;
    Table<BuffRerollPaymentConfig> BuffRerollPaymentConfigs;
    Table<SurvivalConfig> SurvivalConfigs;
    Table<NFTSpellPassiveData> NftSpellPassiveDatas;

    /// Empties all tables. Rows that somebody still holds stay.
    void Clear();

    /// Keeps rows alive that no asset holds.
    void Keep(std::shared_ptr<void> row) { keptRows.push_back(std::move(row)); }

private:
    std::vector<std::shared_ptr<void>> keptRows;
};

} // namespace game
