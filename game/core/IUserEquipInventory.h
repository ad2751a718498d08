#pragma once
#include <memory>
#include <vector>

namespace game {

struct EquipmentDataModel;

/// The equipment that the player owns, for whoever only asks.
class IUserEquipInventory {
public:
    virtual ~IUserEquipInventory() = default;
    virtual const std::vector<std::shared_ptr<EquipmentDataModel>>& EquipDataModels() const = 0;
    /// A weapon that another hero than the selected one wears.
    virtual bool IsEquipedByOtherCharacter(const EquipmentDataModel& item) const = 0;
    /// The best of its kind, and better than what the selected hero wears.
    virtual bool IsHighestRarity(const EquipmentDataModel& item) const = 0;
};

} // namespace game
