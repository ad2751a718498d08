/*
 * Ties each content table to its row type, key fields, asset folder and text file in one static
 * list, and offers the steps that loading takes over that list. The templates at the top turn a
 * pointer to a member of `ContentDataStorage` into a `RowKind`, a set of plain function pointers
 * that hide the row type, so that loaders can treat all tables alike. From then on rows travel as
 * void pointers, and each cast back relies on the pointer having been made from exactly that row
 * type. `AddContentClasses` has to run before assets of these classes can be read; after that,
 * rows collected through `rowsOf` go to `AddRows`, which completes them and puts them into their
 * table. The order of the list matters, because completing a row may read the tables filled before
 * it.
 */
#include "game/content/TableInfo.h"

#include "engine/assets/Classes.h"
#include "engine/trees/Tree.h"
#include "engine/view/Renderer.h"
#include "game/content/ContentDataStorage.h"
#include "game/content/ContentManager.h"
#include "game/content/DBM.h"
#include "game/content/RowAsset.h"
#include "game/content/helpers/CountTime.h"
#include "game/content/levels/LevelDrawing.h"
#include "game/content/levels/LevelSceneData.h"
#include "game/content/levels/PropDebugColors.h"
#include "game/content/levels/PropTile.h"
#include "game/content/rows/AccountExpConfig.h"
#include "game/content/rows/AchivementData.h"
#include "game/content/rows/AdventureConfig.h"
#include "game/content/rows/AdventureMode1AdditionalConfig.h"
#include "game/content/rows/AttackTypeData.h"
#include "game/content/rows/BackgroundMusicConfig.h"
#include "game/content/rows/BuffAddData.h"
#include "game/content/rows/BuffConditionData.h"
#include "game/content/rows/BuffData.h"
#include "game/content/rows/BuffEffectData.h"
#include "game/content/rows/BuffRerollPaymentConfig.h"
#include "game/content/rows/CameraSettings.h"
#include "game/content/rows/CharacterClassData.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/CharacterStatsData.h"
#include "game/content/rows/CoinDropableData.h"
#include "game/content/rows/DungeonBuffConfig.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/content/rows/DungeonFloorConfig.h"
#include "game/content/rows/DungeonReviveConfig.h"
#include "game/content/rows/DungeonRewardConfig.h"
#include "game/content/rows/DungeonThemeConfig.h"
#include "game/content/rows/DungeonUnlockCondition.h"
#include "game/content/rows/EnvironmentLightConfig.h"
#include "game/content/rows/EquipDropableData.h"
#include "game/content/rows/EquipLevelUpData.h"
#include "game/content/rows/EquipRarityUpData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/EquipmentGraphicData.h"
#include "game/content/rows/EquipmentSetData.h"
#include "game/content/rows/ExperiencePerFloorConfig.h"
#include "game/content/rows/FeatureUnlockConfig.h"
#include "game/content/rows/ForestDealerData.h"
#include "game/content/rows/GameItem.h"
#include "game/content/rows/GameplayMusicThemeConfig.h"
#include "game/content/rows/GuildBossDungeonConfig.h"
#include "game/content/rows/HeartDropableData.h"
#include "game/content/rows/HeroUnlockConfig.h"
#include "game/content/rows/HudConfig.h"
#include "game/content/rows/ItemDropableData.h"
#include "game/content/rows/ItemPackData.h"
#include "game/content/rows/LevelMapConfig.h"
#include "game/content/rows/LevelObjectGroup.h"
#include "game/content/rows/LevelSpawningAreaConfig.h"
#include "game/content/rows/LevelUpData.h"
#include "game/content/rows/LevelUpIngameData.h"
#include "game/content/rows/MedalRankConfig.h"
#include "game/content/rows/MonsterData.h"
#include "game/content/rows/MonsterStatModifier.h"
#include "game/content/rows/MonsterStrength.h"
#include "game/content/rows/NFTSpellPassiveData.h"
#include "game/content/rows/PerkData.h"
#include "game/content/rows/ProjectileData.h"
#include "game/content/rows/PropShadowColorConfig.h"
#include "game/content/rows/RarityData.h"
#include "game/content/rows/RarityUpData.h"
#include "game/content/rows/ScriptableGuildSeasonConfig.h"
#include "game/content/rows/SfxData.h"
#include "game/content/rows/SfxPlayData.h"
#include "game/content/rows/SpellData.h"
#include "game/content/rows/StatAddedConfig.h"
#include "game/content/rows/StatDefinition.h"
#include "game/content/rows/SurvivalConfig.h"
#include "game/content/rows/TierBuffPriorityConfig.h"
#include "game/content/rows/VfxData.h"

namespace game {

namespace {

using S = ContentDataStorage;

// Declared without a body because it is named only inside `decltype`: deduction strips the "member
// of S" part and leaves the type of the table. In this declaration `Table` is just the template
// parameter and hides the class template of that name, so a `GroupTable` member matches too.
template <class Table>
Table TableBehind(Table S::*);
// Works for both `Table` and `GroupTable`, as each publishes `RowType`. The row type is thus
// written once, where the storage declares the member, and an entry of the list can't disagree
// with it.
template <auto member>
using RowOf = typename decltype(TableBehind(member))::RowType;

// Fills the part of a `RowKind` that is the same for single rows and collections. The member
// pointer is a template argument rather than a function parameter, so the lambdas need no capture;
// only lambdas without captures convert to the plain function pointers that `RowKind` holds.
template <auto member>
constexpr RowKind KindOf() {
    using Row = RowOf<member>;
    // The storage is handed in on each call, so the static list isn't bound to one storage object.
    // `row` takes the address of `TypeOf` without calling it, so building the list doesn't ask for
    // the reflected type. The `shared_ptr<void>` from `make` still destroys a proper `Row`,
    // because `make_shared` fixed the deleter before the type was dropped.
    RowKind kind{.table = [](S& storage) -> AnyTable& { return storage.*member; },
                 .row = &engine::TypeOf<Row>,
                 .make = []() -> std::shared_ptr<void> { return std::make_shared<Row>(); }};
    // The optional parts are found by asking whether the expression compiles for this row type. A
    // member with another name or an unsuitable signature therefore gives no error here; its
    // pointer just stays null, or the span of checks empty. The span only views the array, so
    // `checks` must be a static member that lives as long as the list.
    if constexpr (requires { Row::checks; }) kind.checks = Row::checks;
    if constexpr (requires(Row& row) { row.OnReadFromCsv(); }) {
        // A cast from void adjusts no address, so the caller must pass a pointer that started out
        // as `Row*`, such as the one that `make` returns. The address of some other base of the
        // same object would be read as the wrong bytes.
        kind.onReadFromCsv = [](void* row) { static_cast<Row*>(row)->OnReadFromCsv(); };
    }
    // The test uses a const storage, so a `Complete` that wants to change the storage isn't picked
    // up. Rows can read other tables here but can't add to them.
    if constexpr (requires(Row& row, const S& storage) { row.Complete(storage); }) {
        kind.complete = [](const void* row, const S& storage) {
            // `RowPointers` carries const pointers, hence the cast. Writing through it is defined
            // only because the row object itself was not created const, and it has to happen
            // before the row's key is used to file it.
            const_cast<Row*>(static_cast<const Row*>(row))->Complete(storage); // nobody has seen it yet
        };
    }
    // Asked of a const row: `Check` may report on a row but must be a const method to be found at
    // all.
    if constexpr (requires(const Row& row, RowReport& report) { row.Check(report); }) {
        kind.check = [](const void* row, RowReport& report) { static_cast<const Row*>(row)->Check(report); };
    }
    // `addClass` and `rowsOf` are still null at this point, since they depend on how an asset
    // holds its rows. `Rows` or `Collections` has to set them before the entry is used, as
    // `AddContentClasses` calls `addClass` without testing it.
    return kind;
}

/// Each asset is a row.
template <auto member>
constexpr RowKind Rows() {
    using Row = RowOf<member>;
    RowKind kind = KindOf<member>();
    // What gets registered is the asset class wrapped around the row, not the bare row type. `Row`
    // is known at compile time here, so the caller needs nothing but the folder from the list.
    kind.addClass = [](engine::Classes& classes, std::string_view folder) { classes.Add<RowAsset<Row>>(folder); };
    kind.rowsOf = [](engine::DataAsset& asset, RowPointers& rows) {
        // The cast checks the real type of the asset and also accepts one whose class extends
        // `Row`. It yields the address of the `Row` part, which may differ from that of the
        // `DataAsset` part; storing the latter would break the later casts back from void.
        const auto* row = dynamic_cast<const Row*>(&asset);
        // The row is not copied: the table will point into the asset itself, so the asset has to
        // stay alive for as long as the table holds the row. An asset of another type leaves
        // `rows` as it was.
        if (row) rows.push_back(row);
        return row != nullptr;
    };
    return kind;
}

/// Each asset is a `Collection`, a record whose only field is the list of rows.
template <auto member, class Collection>
constexpr RowKind Collections() {
    // The row type comes from the table and not from `Collection`. The list in the collection must
    // hold exactly that type, because its entries pass through void pointers and a mismatch would
    // not be caught by the compiler.
    RowKind kind = KindOf<member>();
    kind.addClass = [](engine::Classes& classes, std::string_view folder) {
        classes.Add<RowAsset<Collection>>(folder);
    };
    kind.rowsOf = [](engine::DataAsset& asset, RowPointers& rows) {
        auto* collection = dynamic_cast<Collection*>(&asset);
        if (!collection) return false;
        // Taken by position, so the list of rows must stay the first reflected field of every
        // collection used here. A field declared before it would be taken for the list, and
        // `type->list` is used without a test, so that field has to be of a list type.
        const engine::Field& entries = engine::TypeOf<Collection>().Fields()[0];
        void* list = entries.In(collection);
        // Count and access go through the reflected list functions, which work on an untyped list.
        // That way one loop serves all collections whatever they call their field. Entries are
        // appended in list order, and with `Grouping::ByAsset` the first of them names the group
        // for all.
        for (std::size_t i = 0; i < entries.type->list->count(list); i++) {
            // These point at entries inside the collection. The collection must outlive the
            // table's use of them, and its list must not grow or shrink afterwards, since that
            // could move the entries.
            rows.push_back(entries.type->list->at(list, i));
        }
        // Also reached with an empty list, where nothing was appended. True only says that the
        // asset was of the right type; a caller who cares about emptiness has to compare the size
        // of `rows` before and after.
        return true;
    };
    return kind;
}

// The position here orders the assets, while `csv.step` orders the text files on its own:
// `SpellDatas` stands first but is step 4, and `BackgroundMusics` with step 10 stands after
// `SfxPlayDatas` with step 12. Move an entry only after looking at what its rows' `Complete`
// reads. What an entry leaves out keeps its default: grouping by row, an error for a repeated key,
// no text file. `RarityData` and `RarityNFTData` share a folder and divide its rows by the flag
// `isNFTData`, one by `unless`, the other by `onlyIf`. Designators must follow the order of the
// fields in `TableInfo`.
const TableInfo tables[]{
    {.name = "SpellDatas",
     .kind = Rows<&S::SpellDatas>(),
     .key = "SpellID",
     .folder = "Scriptable/GameConfig/SpellData",
     .csv = {4, "CSV/GameConfig/SpellData"}},
    {.name = "BuffDatas",
     .kind = Rows<&S::BuffDatas>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/BuffData",
     .csv = {1, "CSV/GameConfig/BuffData"}},
    {.name = "BuffConditionDatas",
     .kind = Rows<&S::BuffConditionDatas>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/BuffConditionData",
     .csv = {2, "CSV/GameConfig/BuffConditionData"}},
    {.name = "BuffEffectDatas",
     .kind = Rows<&S::BuffEffectDatas>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/BuffEffectData",
     .csv = {3, "CSV/GameConfig/BuffEffectData"}},
    {.name = "EquipmentDataDatas",
     .kind = Rows<&S::EquipmentDataDatas>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/EquipmentData",
     .csv = {5, "CSV/GameConfig/EquipmentData"}},
    {.name = "EquipmentGraphicDatas",
     .kind = Rows<&S::EquipmentGraphicDatas>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/EquipmentGraphicData",
     .csv = {6, "CSV/GameConfig/EquipmentGraphicData"}},
    {.name = "CharacterDatas",
     .kind = Rows<&S::CharacterDatas>(),
     .key = "CharID",
     .sameKey = SameKey::FirstCounts,
     .folder = "Scriptable/GameConfig/CharacterData",
     .csv = {7, "CSV/GameConfig/CharacterData"}},
    {.name = "VfxDatas",
     .kind = Rows<&S::VfxDatas>(),
     .key = "VfxID",
     .folder = "Scriptable/GameConfig/VfxData",
     .csv = {8, "CSV/GameConfig/VfxData"}},
    {.name = "SfxDatas",
     .kind = Rows<&S::SfxDatas>(),
     .key = "SfxID",
     .folder = "Scriptable/GameConfig/SfxData",
     .csv = {9, "CSV/GameConfig/SfxData"}},
    {.name = "GameplayMusicThemes",
     .kind = Rows<&S::GameplayMusicThemes>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/GameplayMusicThemeConfig",
     .csv = {11, "CSV/GameConfig/GameplayMusicThemeConfig"}},
    {.name = "SfxPlayDatas",
     .kind = Rows<&S::SfxPlayDatas>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/SfxPlayData",
     .csv = {12, "CSV/GameConfig/SfxPlayData"}},
    {.name = "BackgroundMusics",
     .kind = Rows<&S::BackgroundMusics>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/BGMusicConfig",
     .csv = {10, "CSV/GameConfig/BGMusicConfig"}},
    {.name = "ProjectileDatas",
     .kind = Rows<&S::ProjectileDatas>(),
     .key = "ProjectileID",
     .folder = "Scriptable/GameConfig/ProjectileData",
     .csv = {13, "CSV/GameConfig/ProjectileData"}},
    {.name = "HudConfigs",
     .kind = Rows<&S::HudConfigs>(),
     .key = "HudID",
     .folder = "Scriptable/GameConfig/HudConfigs",
     .csv = {14, "CSV/GameConfig/HudConfigs"}},
    {.name = "StatDefinitionDatas",
     .kind = Rows<&S::StatDefinitionDatas>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/StatDefinitions",
     .csv = {15, "CSV/GameConfig/BaseStatDefinition"}},
    {.name = "CharacterBaseStatsData",
     .kind = Rows<&S::CharacterBaseStatsData>(),
     .key = "CharID",
     .folder = "Scriptable/GameConfig/CharacterBaseStats",
     .csv = {16, "CSV/GameConfig/CharacterBaseStat"}},
    {.name = "StatAddedConfigs",
     .kind = Rows<&S::StatAddedConfigs>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/StatAddedConfigs",
     .csv = {17, "CSV/GameConfig/StatAddedConfigs"}},
    {.name = "MonsterDatas",
     .kind = Rows<&S::MonsterDatas>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/MonsterData",
     .csv = {18, "CSV/LevelConfig/MonsterData"}},
    {.name = "MonsterStatModifiers",
     .kind = Rows<&S::MonsterStatModifiers>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/MonsterStatModifier",
     .csv = {19, "CSV/LevelConfig/MonsterStatModifier"}},
    {.name = "MonsterStrengthConfigs",
     .kind = Rows<&S::MonsterStrengthConfigs>(),
     .key = "Level",
     .folder = "Scriptable/LevelConfig/MonsterStrengthConfig",
     .csv = {20, "CSV/LevelConfig/MonsterStrengthConfig"}},
    {.name = "CameraSettings",
     .kind = Rows<&S::CameraSettings>(),
     .key = "CameraID",
     .folder = "Scriptable/LevelConfig/CameraConfigs",
     .csv = {21, "CSV/LevelConfig/CameraConfigs"}},
    {.name = "DungeonBuffConfigs",
     .kind = Rows<&S::DungeonBuffConfigs>(),
     .key = "BuffID",
     .folder = "Scriptable/LevelConfig/DungeonBuffConfig",
     .csv = {22, "CSV/LevelConfig/DungeonBuffConfig"}},
    {.name = "TierPriorityConfigs",
     .kind = Rows<&S::TierPriorityConfigs>(),
     .key = "Tier",
     .folder = "Scriptable/LevelConfig/TierBuffPriorityConfigs",
     .csv = {23, "CSV/LevelConfig/TierBuffPriorityConfigs"}},
    {.name = "SpellBuffAddDatas",
     .kind = Rows<&S::SpellBuffAddDatas>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/BuffAddConfigs",
     .csv = {24, "CSV/GameConfig/BuffAddData"}},
    {.name = "DungeonConfigs",
     .kind = Rows<&S::DungeonConfigs>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/DungeonConfig",
     .csv = {25, "CSV/LevelConfig/DungeonConfigs"}},
    {.name = "LevelMapConfigs",
     .kind = Rows<&S::LevelMapConfigs>(),
     .key = "MapID",
     .folder = "Scriptable/LevelConfig/LevelMapConfig",
     .csv = {26, "CSV/LevelConfig/LevelMapConfig"}},
    {.name = "LevelObjectGroupConfigs",
     .kind = Rows<&S::LevelObjectGroupConfigs>(),
     .key = "GroupID",
     .folder = "Scriptable/LevelConfig/ObjectGroupConfig",
     .csv = {27, "CSV/LevelConfig/ObjectGroupConfig"}},
    {.name = "DungeonFloorConfigs",
     .kind = Rows<&S::DungeonFloorConfigs>(),
     .key = "ID",
     .innerKey = "DungeonID",
     .folder = "Scriptable/LevelConfig/LevelDungeonConfig",
     .csv = {28, "CSV/LevelConfig/LevelDungeonConfig"}},
    {.name = "SpawningAreaConfigs",
     .kind = Rows<&S::SpawningAreaConfigs>(),
     .key = "SpawningGroupID",
     .innerKey = "SpawningAreaID",
     .folder = "Scriptable/LevelConfig/SpawningAreaConfig",
     .csv = {29, "CSV/LevelConfig/SpawningAreaConfig"}},
    {.name = "PropShadowConfigs",
     .kind = Rows<&S::PropShadowConfigs>(),
     .key = "ThemeID",
     .folder = "Scriptable/LevelConfig/PropShadowColorConfigs",
     .csv = {30, "CSV/LevelConfig/PropShadowColorConfigs"}},
    {.name = "ExperiencePerFloorConfigs",
     .kind = Rows<&S::ExperiencePerFloorConfigs>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/ExperiencePerFloorConfig",
     .csv = {31, "CSV/LevelConfig/ExperiencePerFloorConfig"}},
    {.name = "DungeonThemeConfigs",
     .kind = Rows<&S::DungeonThemeConfigs>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/DungeonThemeConfigs",
     .csv = {32, "CSV/LevelConfig/DungeonThemeConfigs"}},
    {.name = "EnvironmentLightConfig",
     .kind = Rows<&S::EnvironmentLightConfig>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/DungeonEnvironmentLightConfigs",
     .csv = {33, "CSV/LevelConfig/DungeonEnvironmentLightConfigs"}},
    {.name = "PerkData",
     .kind = Rows<&S::PerkData>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/PerkData",
     .csv = {38, "CSV/GameConfig/PerkData"}},
    {.name = "RarityData",
     .kind = Rows<&S::RarityData>(),
     .key = "ID",
     .unless = "isNFTData",
     .folder = "Scriptable/GameConfig/RarityData"},
    {.name = "RarityNFTData",
     .kind = Rows<&S::RarityNFTData>(),
     .key = "ID",
     .onlyIf = "isNFTData",
     .folder = "Scriptable/GameConfig/RarityData"},
    {.name = "RarityUpData",
     .kind = Rows<&S::RarityUpData>(),
     .key = "ObjUpgradeId",
     .folder = "Scriptable/GameConfig/RarityUpData",
     .csv = {39, "CSV/GameConfig/RarityUpData"}},
    {.name = "AdventureConfigs",
     .kind = Rows<&S::AdventureConfigs>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/AdventureConfigs",
     .csv = {34, "CSV/LevelConfig/AdventureConfigs"}},
    {.name = "DungeonRewardConfig",
     .kind = Rows<&S::DungeonRewardConfig>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/DungeonRewardConfigs",
     .csv = {35, "CSV/LevelConfig/DungeonRewardConfigs"}},
    {.name = "MedalRankConfig",
     .kind = Rows<&S::MedalRankConfig>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/MedalRankConfigs",
     .csv = {36, "CSV/LevelConfig/MedalRankConfigs"}},
    {.name = "GameItemConfig",
     .kind = Rows<&S::GameItemConfig>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/GameItemConfigs",
     .csv = {37, "CSV/GameConfig/GameItemConfigs"}},
    {.name = "AdditionalMode1Configs",
     .kind = Rows<&S::AdditionalMode1Configs>(),
     .key = "AdventureID",
     .innerKey = "FloorIndex",
     .folder = "Scriptable/LevelConfig/AdventureAdditionalConfigs/Mode1",
     .csv = {40, "CSV/LevelConfig/AdventureAdditionalConfigs/Mode1"}},
    {.name = "LevelUpIngameDatas",
     .kind = Rows<&S::LevelUpIngameDatas>(),
     .key = "ChaId",
     .folder = "Scriptable/GameConfig/LevelUpIngameData"},
    {.name = "CoinDropableDatas",
     .kind = Collections<&S::CoinDropableDatas, CoinDropableCollectionData>(),
     .key = "DungeonId",
     .innerKey = "DungeoFloor",
     .grouping = Grouping::ByAsset,
     .folder = "Scriptable/GameConfig/LootSystemData/CoinDropable"},
    {.name = "HeartDropableDatas",
     .kind = Rows<&S::HeartDropableDatas>(),
     .key = "DungeonId",
     .folder = "Scriptable/GameConfig/LootSystemData/HeartDropable"},
    {.name = "ForestDealerDatas",
     .kind = Rows<&S::ForestDealerDatas>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/LootSystemData/ForestDealer"},
    {.name = "DungeonUnlockConditions",
     .kind = Rows<&S::DungeonUnlockConditions>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/DungeonUnlockConditions"},
    {.name = "EquipDropableDatas",
     .kind = Collections<&S::EquipDropableDatas, EquipDropableCollectionData>(),
     .key = "DungeonId",
     .folder = "Scriptable/GameConfig/LootSystemData/EquipDropable"},
    {.name = "ItemDropableDatas",
     .kind = Collections<&S::ItemDropableDatas, ItemDropableCollectionData>(),
     .key = "DungeonId",
     .innerKey = "DungeoFloor",
     .grouping = Grouping::ByAsset,
     .folder = "Scriptable/GameConfig/LootSystemData/ItemDropable"},
    {.name = "FeatureLockConfigs",
     .kind = Rows<&S::FeatureLockConfigs>(),
     .key = "FeatureLockID",
     .sameKey = SameKey::LastCounts,
     .folder = "Scriptable/LevelConfig/FeatureUnlockConfig",
     .csv = {41, "CSV/LevelConfig/FeatureUnlockConfig"}},
    {.name = "AccountExpConfigs",
     .kind = Rows<&S::AccountExpConfigs>(),
     .key = "Level",
     .sameKey = SameKey::LastCounts,
     .folder = "Scriptable/GameConfig/AccountExpConfigPath",
     .csv = {42, "CSV/GameConfig/AccountExpConfigPath"}},
    {.name = "DungeonReviveConfigs",
     .kind = Rows<&S::DungeonReviveConfigs>(),
     .key = "ID",
     .sameKey = SameKey::LastCounts,
     .folder = "Scriptable/LevelConfig/DungeonReviveConfig",
     .csv = {43, "CSV/LevelConfig/DungeonReviveConfig"}},
    {.name = "EquipLevelupData",
     .kind = Collections<&S::EquipLevelupData, EquipLevelUpCollectionData>(),
     .key = "objUpgradeId",
     .grouping = Grouping::ByAsset,
     .folder = "Scriptable/GameConfig/EquipLevelUpData"},
    {.name = "LevelupData",
     .kind = Collections<&S::LevelupData, LevelUpCollectionData>(),
     .key = "objUpgradeId",
     .grouping = Grouping::ByAsset,
     .folder = "Scriptable/GameConfig/LevelUpData"},
    {.name = "EquipRarityUpData",
     .kind = Collections<&S::EquipRarityUpData, EquipRarityCollectionData>(),
     .key = "ObjUpgradeId",
     .grouping = Grouping::ByAsset,
     .folder = "Scriptable/GameConfig/EquipRarityUpData"},
    {.name = "CharacterClassDatas",
     .kind = Rows<&S::CharacterClassDatas>(),
     .key = "CharacterClass",
     .folder = "Scriptable/GameConfig/CharacterClassData"},
    {.name = "AttackTypeDatas",
     .kind = Rows<&S::AttackTypeDatas>(),
     .key = "AttackType",
     .folder = "Scriptable/GameConfig/AttackTypeData"},
    {.name = "ItemPackDatas",
     .kind = Rows<&S::ItemPackDatas>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/ItemPackData"},
    {.name = "AchivementDatas",
     .kind = Collections<&S::AchivementDatas, AchivementCollectionData>(),
     .key = "Id",
     .folder = "Scriptable/GameConfig/AchivementData"},
    {.name = "EquipSetDatas",
     .kind = Collections<&S::EquipSetDatas, EquipmentSetDataCollection>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/EquipmentSetData"},
    {.name = "BuffRerollPaymentConfigs",
     .kind = Rows<&S::BuffRerollPaymentConfigs>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/BuffRerollPaymentConfig"},
    {.name = "SurvivalConfigs",
     .kind = Rows<&S::SurvivalConfigs>(),
     .key = "ID",
     .folder = "Scriptable/LevelConfig/SurvivalConfig"},
    {.name = "NftSpellPassiveDatas",
     .kind = Rows<&S::NftSpellPassiveDatas>(),
     .key = "ID",
     .folder = "Scriptable/GameConfig/NFTSpellPassive"},
};

} // namespace

// The span views a static array that is never changed or moved, so pointers to its entries, such
// as the one a table keeps as its info, may be held for good.
std::span<const TableInfo> AllTables() {
    return tables;
}

const TableInfo* FindTable(std::string_view name) {
    // Compares whole names, case included, from the top of the list. The names are those of the
    // tables and not of their rows: "SpellDatas" is found, "SpellData" is not.
    const auto* found = std::ranges::find(tables, name, &TableInfo::name);
    // An iterator of a plain array is a pointer, so a hit can be returned as it is. The end must
    // be turned into null, since it points behind the last entry and must not be read.
    return found == std::end(tables) ? nullptr : found;
}

// Pass the rows of one asset at a time for tables grouped by asset: the whole call goes to the
// group that its first row names, so rows of two assets in one call would end up together.
void AddRows(const TableInfo& info, const RowPointers& rows, ContentDataStorage& storage) {
    if (info.kind.complete) {
        // All rows are completed before the first one is added. `Complete` therefore finds in the
        // storage only what earlier calls have added, not its neighbours from this call, and if it
        // throws, the table has not been touched yet.
        for (const void* row : rows) info.kind.complete(row, storage);
    }
    // Comes last because the table files each row under the key it has at this moment; a key that
    // `Complete` fills in would otherwise be missed. The virtual `Add` decides between one row per
    // key and groups.
    info.kind.table(storage).Add(rows);
}

// Meant to run once, before content is loaded. It registers the classes of the tables and then
// those that have no entry in the list, which therefore reach no table through `AddRows`.
void AddContentClasses(engine::Classes& classes) {
    for (const TableInfo& table : tables) {
        // A new table needs no line of its own in this function, as its entry in the list brings
        // the class and the folder along. The folder shared by `RarityData` and `RarityNFTData` is
        // passed twice, once for each entry.
        table.kind.addClass(classes, table.folder);
    }
    classes.Add<ContentManager>();
    // Assets outside the tables.
    classes.Add<DBM>();
    classes.Add<HitStackData>("Scriptable/GameConfig/HitStackData");
    classes.Add<HitEffectData>("Scriptable/GameConfig/HitEffectData");
    classes.Add<HeroUnlockConfig>("Scriptable/GameConfig/HeroUnlockConfig");
    classes.Add<HeroShopUnlockConfig>("Scriptable/GameConfig/HeroShopUnlockConfig");
    classes.Add<PropDebugColors>();
    classes.Add<ScriptableDungeonFloorsConfig>();
    classes.Add<ScriptableGuildSeasonConfig>();
    // Rows that extend others; files name them as "class".
    classes.Add<RowAsset<GuildBossDungeonConfig>>();

    classes.Add<LevelSceneData>();
    classes.Add<LevelEditorObjectPoint>();
    classes.Add<LevelEditorSpawningArea>();
    classes.Add<LevelDrawing>();
    classes.Add<PropTile>("PropTiles");
    // Goes to the engine's global registry of tree tasks and not to `classes`, so `treeTasks` must
    // already point to one when this function is called.
    engine::treeTasks->Add<CountTime>();
}

} // namespace game
