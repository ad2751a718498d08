#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/content/RowTypes.h"
#include "game/content/helpers/GameDataHelper.h"
#include "game/ui/widgets/CurrencyButton.h"

#include <memory>

namespace game {

class HeroInfoViewModel;
struct EquipmentDataModel;
struct SavedInventoryItem;

using ItemCounts = engine::OrderedMap<const GameItem*, int>;

/// The cell of a material.
class PartItemUpgradeMat final : public engine::Component {
public:
    engine::Ref<engine::Image> imgIcon, imgRarity;
    engine::Ref<engine::Text> txtAmount;
    std::string defaultFrameRarity = "Atlas/item_bg_0"; // for a rarity without a row
    REFLECT(PartItemUpgradeMat, imgIcon, imgRarity, txtAmount, defaultFrameRarity)

    void Init(const SavedInventoryItem& saved);
    void Init(const GameItem& item, double amount);
    /// How many the player owns of those that are needed.
    void InitAsCost(const GameItem& item, int needed);
};

/// What one step of an upgrade costs.
class BasePartItemConsume : public engine::Component {
public:
    engine::Ref<CurrencyButton> btnCoin, btnDiamond;
    engine::Ref<engine::SceneObject> itemMaterailContain; // its first child is the pattern of the cells
    engine::Ref<engine::Text> txtHighestLevel;
    REFLECT(BasePartItemConsume, btnCoin, btnDiamond, itemMaterailContain, txtHighestLevel)

    /// Without a step the strip shows nothing.
    template <class Step>
    void SetUpgradebleItem(const Step* step) {
        ShowCost(step ? GameDataHelper::GetConsumeUpgade(step->ItemIDs, step->ItemCounts) : ItemCounts{});
    }

protected:
    void ShowCost(const ItemCounts& cost);
};

/// The cost of an item's next level; hidden at the highest one.
class PartItemConsumeEquip final : public BasePartItemConsume {
public:
    REFLECT_DERIVED(PartItemConsumeEquip, BasePartItemConsume)

    std::shared_ptr<EquipmentDataModel> SavedData;

    bool IsMaxLevel() const;
    void Init();
};

/// The cost of a hero's next level or rarity.
class PartItemConsumeHero final : public BasePartItemConsume {
public:
    REFLECT_DERIVED(PartItemConsumeHero, BasePartItemConsume)

    void Init(const HeroInfoViewModel& hero);
    void LevelUpSuccess() { GameDataHelper::UpgradebleSuccess(); }
    void RarityUpSuccess() { GameDataHelper::UpgradebleSuccess(); }
};

/// What comes back when equipment is taken apart.
class PartItemDetachEquip final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> itemMaterailContain;
    REFLECT(PartItemDetachEquip, itemMaterailContain)

    void Init(const ItemCounts& items);
};

} // namespace game
