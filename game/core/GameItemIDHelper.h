#pragma once
#include <cstdint>
#include <string>
#include <string_view>

namespace game {

enum class TypeResource : std::int32_t { None, NormalItem, Equipment, Hero };

/// Tells what a content id stands for by its first two of six digits. All questions take the id as text or as number.
class GameItemIDHelper {
public:
    enum class IDType : std::int32_t {
        Undefined,
        Hero,
        Weapon,
        Backpack,
        Gloves,
        Armor,
        Boots,
        Necklace,
        Hat,
        Material,
        Currency,
        Enemies,
        Chest,
        Box,
        Package,
    };

    static IDType GetIDType(std::string_view id);
    static IDType GetIDType(int id) { return GetIDType(std::to_string(id)); }

    static bool IsEquipmentId(const auto& id) { return ResourceOf(GetIDType(id)) == TypeResource::Equipment; }
    static bool IsGameItemId(const auto& id) { return ResourceOf(GetIDType(id)) == TypeResource::NormalItem; }
    static bool IsCharacterId(const auto& id) { return ResourceOf(GetIDType(id)) == TypeResource::Hero; }
    static bool IsChestId(const auto& id) { return GetIDType(id) == IDType::Chest; }
    static bool IsBoxId(const auto& id) { return GetIDType(id) == IDType::Box; }
    static bool IsPackageId(const auto& id) { return GetIDType(id) == IDType::Package; }
    /// Enemies count as heroes.
    static TypeResource GetTypeResourceOfItem(std::string_view id) { return ResourceOf(GetIDType(id)); }

    /// -1 for an empty text; throws `std::invalid_argument` when it is no number.
    static int ConvertFromString(std::string_view id);

private:
    static TypeResource ResourceOf(IDType type);
};

} // namespace game
