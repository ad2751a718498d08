#pragma once
#include "engine/data/Reflect.h"

#include <cstdint>

namespace game {

/// What is told on `APIEventManager::Dispatcher()`. Behind each id stands what is posted with it; most carry nothing.
/// The numbers are fixed.
enum class EventID : std::int32_t {
    SceneStartLoading = 0,  // SceneLoadParameters
    SceneBeingLoading = 1,  // SceneLoadParameters
    SceneFinishLoading = 2, // SceneLoadParameters
    CharacterHpChange = 3,  // CharacterHpChangeEventData
    CharacterDie = 4,       // CharacterDieParameters
    GameBegin = 5,
    GameLevelCleared = 6, // LevelClearEventData
    LevelGateOpen = 7,    // never posted
    GoToNextLevel = 8,
    CreateChampion = 9,             // CreateChampionEventData
    DamageEvent = 10,               // DamageEventParameters
    BeforeTakeDamageEvent = 11,     // DamageInfo
    TakeDamageEvent = 12,           // DamageInfo
    AfterTakeDamageEvent = 13,      // DamageInfo
    HealEvent = 14,                 // HealEventParameters
    BeforeTakeHealEvent = 15,       // HealInfo
    TakeHealEvent = 16,             // HealInfo
    AfterTakeHealEvent = 17,        // HealInfo
    CharacterSpellsChange = 18,     // AttackableUnit
    MainWeaponSpellAmmoChange = 19, // SpellAmmoChangeEventData
    AddDungeonBuff = 20,            // IDungeonBuffConfig
    RemoveDungeonBuff = 21,         // IDungeonBuffConfig
    ObjectRemoved = 22,             // InGameObject
    BuffEvent = 23,                 // TakeBuffParameters
    BeforeTakeBuffEvent = 24,       // BuffInfo
    TakeBuffEvent = 25,             // BuffInfo
    AfterTakeBuffEvent = 26,        // BuffInfo
    ProcessBuffEvent = 27,          // ProcessBuffEventExtendData
    ProcessBuffEventWithData = 28,  // never posted
    OnMovementInputHold = 29,       // glm::vec2, the direction
    OnMovementInputUp = 30,
    OnSpellInputDown = 31,            // SpellJoyStick
    OnSpellInputUp = 32,              // SpellJoyStick
    OnSpellInputDrag = 33,            // SpellJoyStick
    OnSpellInputHold = 34,            // SpellJoyStick
    OnSpellInputClear = 35,           // SpellJoyStick
    OnKeyboardSpellInputDown = 36,    // InputCastSpellData
    OnKeyboardSpellInputUp = 37,      // InputCastSpellData
    AutoAimSelected = 38,             // AttackableUnit, the target, or none
    GameStateChanged = 39,            // GameStates
    TriggerShowSpellIndicator = 40,   // TriggerSpellIndicatorEventData
    TriggerUpdateSpellIndicator = 41, // Spell
    TriggerRotateSpellIndicator = 42, // Spell
    SpellStateChanged = 43,           // SpellStateChangesParameter
    SpellStatusChanged = 44,          // SpellStatusChangesParameter
    SpawnMonster = 45,                // SpawnMonsterParameter
    RegisterBossCharacter = 46,       // AttackableUnit
    OpenWindow = 47,                  // OpenWindowEventData
    CloseWindow = 48,                 // CloseWindowEventData
    ShowPanel = 49,                   // ShowPanelEventData
    HidePanel = 50,                   // HidePanelEventData
    UpdateUICoinCollected = 51,
    PlayGame = 52,    // PlayGameEventData
    ChangeEquip = 53, // ChangeEquipEventData
    ChooseEquip = 54, // never posted
    UserInventoryItemUpdate = 55,
    UserEquipItemUpdate = 56, // EquipUpdateEventData
    PostExtractItem = 57,
    SuccessLevelUpEquipment = 58, // EquipmentDataModel
    LevelUpHero = 59,
    ShowCharacterRenderer = 60, // bool, whether to show it
    OnTriggerSpawnArea = 61,
    OnSpinFinished = 62,
    OnExpEarned = 63,              // ExpEarnedEventData
    TriggerFloatText = 64,         // FloatTextTriggerData
    TriggerClearAllFloatText = 65, // never posted
    TriggerReloadText = 66,        // ReloadTextTriggerData
    AccountLevelUp = 67,
    AllMonsterDied = 68,
    HeroRevived = 69,                    // AttackableUnit
    LoadingProcessPanelUpdateValue = 70, // float, percent
    LoadingProcessPanelSetNote = 71,     // std::string
    ShowAds = 72,                        // ShowAdEventData
    BeginWatchingAds = 73,
    EndWatchingAds = 74,
    PurchaseIapProduct = 75,        // PurchaseProductEventData
    OnChangeCharacterGallery = 76,  // never posted
    ChangeHeaderBarAppearance = 77, // IHeaderBarAppearanceConfig
    PauseGame = 78,
    UnpauseGame = 79,
    CheatNextLevel = 80,
    CheatReloadLevel = 81,
    CheatGoToLevel = 82, // int
    OnBuffDuration = 83, // BuffDurationParam
    OnShowTimeIngame = 84,
    IngameTimeUpdate = 85, // float, seconds of the run
    OnOpenBoxSuccess = 86,
    OnUpdateGuild = 87,     // UpdateGuildEventData
    SpellLockByDebuff = 88, // std::pair<std::shared_ptr<Spell>, bool>, whether it is locked
    SelectDungeonBuff = 89,
    MonsterEventRegistered = 90,        // never posted
    SuccessUpgradeRarityEquipment = 91, // EquipmentDataModel
    OpenHeroDetailFromGameplay = 92,
    OnHitStack = 93,      // OnHitStackParam
    OnUISpellCharge = 94, // OnUISpellChargeParam
};
REFLECT_ENUM(EventID, SceneStartLoading, SceneBeingLoading, SceneFinishLoading, CharacterHpChange, CharacterDie,
             GameBegin, GameLevelCleared, LevelGateOpen, GoToNextLevel, CreateChampion, DamageEvent,
             BeforeTakeDamageEvent, TakeDamageEvent, AfterTakeDamageEvent, HealEvent, BeforeTakeHealEvent,
             TakeHealEvent, AfterTakeHealEvent, CharacterSpellsChange, MainWeaponSpellAmmoChange, AddDungeonBuff,
             RemoveDungeonBuff, ObjectRemoved, BuffEvent, BeforeTakeBuffEvent, TakeBuffEvent, AfterTakeBuffEvent,
             ProcessBuffEvent, ProcessBuffEventWithData, OnMovementInputHold, OnMovementInputUp, OnSpellInputDown,
             OnSpellInputUp, OnSpellInputDrag, OnSpellInputHold, OnSpellInputClear, OnKeyboardSpellInputDown,
             OnKeyboardSpellInputUp, AutoAimSelected, GameStateChanged, TriggerShowSpellIndicator,
             TriggerUpdateSpellIndicator, TriggerRotateSpellIndicator, SpellStateChanged, SpellStatusChanged,
             SpawnMonster, RegisterBossCharacter, OpenWindow, CloseWindow, ShowPanel, HidePanel, UpdateUICoinCollected,
             PlayGame, ChangeEquip, ChooseEquip, UserInventoryItemUpdate, UserEquipItemUpdate, PostExtractItem,
             SuccessLevelUpEquipment, LevelUpHero, ShowCharacterRenderer, OnTriggerSpawnArea, OnSpinFinished,
             OnExpEarned, TriggerFloatText, TriggerClearAllFloatText, TriggerReloadText, AccountLevelUp, AllMonsterDied,
             HeroRevived, LoadingProcessPanelUpdateValue, LoadingProcessPanelSetNote, ShowAds, BeginWatchingAds,
             EndWatchingAds, PurchaseIapProduct, OnChangeCharacterGallery, ChangeHeaderBarAppearance, PauseGame,
             UnpauseGame, CheatNextLevel, CheatReloadLevel, CheatGoToLevel, OnBuffDuration, OnShowTimeIngame,
             IngameTimeUpdate, OnOpenBoxSuccess, OnUpdateGuild, SpellLockByDebuff, SelectDungeonBuff,
             MonsterEventRegistered, SuccessUpgradeRarityEquipment, OpenHeroDetailFromGameplay, OnHitStack,
             OnUISpellCharge)

} // namespace game
