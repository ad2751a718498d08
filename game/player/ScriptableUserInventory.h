#pragma once
#include "game/content/ResourceType.h"
#include "game/core/IUserInventory.h"

#include <cstdint>

namespace game {

/// The currencies, materials and boxes that the player owns, as the last fetch of the profile told. Reached through
/// `UserInventoryManager`.
class ScriptableUserInventory : public IUserInventory {
public:
    static constexpr int energyId = static_cast<int>(ResourceType::Energy);
    static constexpr int coinId = static_cast<int>(ResourceType::Gold);
    static constexpr int gemId = static_cast<int>(ResourceType::Diamond);
    static constexpr int heroUpgradeId = static_cast<int>(ResourceType::HeroUpgrade);
    static constexpr int weaponUpgradeId = static_cast<int>(ResourceType::WeaponUpgrade);
    static constexpr int equipUpgradeId = static_cast<int>(ResourceType::EquipmentUpgrade);

    /// Counts everything anew from the profile, and says so on the event bus.
    void Init();

    const engine::OrderedMap<int, SavedInventoryItem>& DicItemByItem() const override { return items; }
    bool HasItem(int itemId) const { return items.contains(itemId); }
    /// None when the player never had it.
    const SavedInventoryItem* TryGetItem(int itemId) const;
    bool HaveItems(const ItemAmounts& wanted) const override;

    // These only change what is shown, until the next fetch of the profile.
    void AddItem(int itemId, unsigned amount);
    void RemoveItem(int itemId, unsigned amount);

private:
    void Put(int itemId, std::int64_t amount);

    engine::OrderedMap<int, SavedInventoryItem> items;
};

} // namespace game
