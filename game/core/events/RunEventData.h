#pragma once
#include "engine/core/Destroyable.h"
#include "game/core/DifficultType.h"
#include "game/core/GameplayModes.h"
#include "game/core/SceneNameType.h"

#include <map>

namespace game {

class AttackableUnit;
class ChampionCharacter;

/// Asks for a run in one of the battle scenes.
struct PlayGameEventData {
    GameplayModes mode{};
    SceneNameType gameplayScene{};
};

struct LevelClearEventData {
    GameplayModes gameplayMode{};
    int campaignID = 0;
    int dungeonID = 0;
    int floor = 0; // the one just cleared
    DifficultType difficultType{};
};

struct CreateChampionEventData {
    engine::Ref<ChampionCharacter> champion;
    bool isLocalPlayer = false;
};

struct CharacterHpChangeEventData {
    engine::Ref<AttackableUnit> character;
    float lastHp = 0;
    float newHp = 0;
    float maxHp = 0;
    float newVirtualHP = 0;
    float maxVirtualHP = 0;
};

/// What the hero gained in experience during a run. Shared.
struct ExpEarnedEventData {
    std::map<int, float> lastLevelMaxExp; // what each level asks for, from the one before the gain to the current one
    float currentExp = 0;                 // towards the next level
    float maxLevelExp = 0;                // what the current level asks for
    int currentLevel = 0;
};

} // namespace game
