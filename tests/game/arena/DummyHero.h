#pragma once
#include <string_view>

/// The records of the hero "dummy", who has no spells, and of the weapon "bare_hands".
inline constexpr std::string_view dummyHeroRecords = R"({
    "CoreGameplay/Configs/CharacterDatas": {
        "dummy": {"tag": "Unit", "modelCode": "HoaMai", "animatorCode": "Animators/HoaMai",
                  "characterType": "Champion", "attackType": "Range", "sightRange": 9, "bushSightRange": 2.5,
                  "colliderSize": "CoreGameplay/Configs/ColliderSizes/Hero",
                  "baseStatData": {"HP": 1000, "ATK": 100, "CritDmgRate": 1, "MoveSpeed": 4, "AttackSpeed": 1,
                                   "ReloadSpeed": 1, "HeroSkillCdRate": 1, "TurnSpeed": 18}}},
    "CoreGameplay/Configs/EquipmentDatas": {"bare_hands": {"equipmentType": "Weapon"}}})";
