#pragma once
#include <compare>

namespace game {

struct EquipmentDataModel;
struct HeroDataModel;

/// The orders in which owned equipment is listed. What is less comes first.
class SavedEquipSortComparer {
public:
    using Item = EquipmentDataModel;

    /// What the selected hero wears, then by rarity.
    static std::weak_ordering Compare(const Item& x, const Item& y);
    static std::weak_ordering CompareEquipCurChar(const Item& x, const Item& y);
    static std::weak_ordering CompareEquipAnyChar(const Item& x, const Item& y);
    static std::weak_ordering CompareRarityLevel(const Item& x, const Item& y);
    static std::weak_ordering CompareLevelRarity(const Item& x, const Item& y);
};

/// What one hero wears, then by rarity.
struct EquipSortComparer {
    const HeroDataModel* hero = nullptr;

    std::weak_ordering Compare(const EquipmentDataModel& x, const EquipmentDataModel& y) const;
};

} // namespace game
