/*
 * Sorts reward ids into kinds by looking at their first character alone. Neither the length nor
 * the other characters are checked, and an empty id belongs to no kind.
 */
#pragma once
#include <string_view>

namespace game {

/// Tells the kinds of rewards apart by the first digit of their id, however long it is.
class GameItemHelper {
public:
    static constexpr char HERO_CHARACTER_ID_PREFIX = '1';
    static constexpr char EQUIPMENT_ID_PREFIX = '2';
    static constexpr char MATERIAL_ID_PREFIX = '3';
    static constexpr char CURRENCY_ID_PREFIX = '4';
    static constexpr char ENEMY_CHARACTER_ID_PREFIX = '5';
    static constexpr char BOX_ID_PREFIX = '7';
    static constexpr char PACKAGE_ID_PREFIX = '8';

    // Only currencies, materials and boxes count as items: "4001" does, while "2001" is equipment
    // and "8001" a package, each with its own check.
    static bool CheckIfItemId(std::string_view id) {
        return id.starts_with(CURRENCY_ID_PREFIX) || id.starts_with(MATERIAL_ID_PREFIX) ||
               id.starts_with(BOX_ID_PREFIX);
    }
    static bool CheckIfCharacterId(std::string_view id) {
        return id.starts_with(HERO_CHARACTER_ID_PREFIX) || id.starts_with(ENEMY_CHARACTER_ID_PREFIX);
    }
    static bool CheckIfEquipmentId(std::string_view id) { return id.starts_with(EQUIPMENT_ID_PREFIX); }
    static bool CheckIfPackageId(std::string_view id) { return id.starts_with(PACKAGE_ID_PREFIX); }
};

} // namespace game
