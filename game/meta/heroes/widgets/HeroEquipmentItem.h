#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Glow.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/RowTypes.h"

#include <functional>
#include <memory>

namespace game {

/// Shows an image at once and lets it fade.
void FlashUp(engine::Image& effect);

/// The card of one piece of equipment.
class HeroEquipmentItem final : public engine::Component {
public:
    using Item = std::shared_ptr<EquipmentDataModel>;

    engine::Ref<engine::Image> imgIcon, imgRarity;
    engine::Ref<engine::Image> imgEmpty; // stands for an item that is missing
    engine::Ref<engine::Button> btnChoose;
    engine::Ref<engine::SceneObject> equippedTag;     // this hero wears it
    engine::Ref<engine::SceneObject> partFrameAvatar; // some hero wears it
    engine::Ref<engine::SceneObject> goNotify, starContainer;
    engine::Ref<engine::Shine> shinyEffect;
    engine::Ref<engine::Text> txtLevel;
    REFLECT(HeroEquipmentItem, imgIcon, imgRarity, imgEmpty, btnChoose, equippedTag, partFrameAvatar, goNotify,
            starContainer, shinyEffect, txtLevel)

    Item SavedData;
    const EquipmentData* Data = nullptr;
    std::function<void(Item)> OnSelect;

    void InitInEquipmentSlot(Item item);
    /// Without an item the card is blank.
    void InitForHeroInventory(Item item, std::shared_ptr<HeroDataModel> hero);
    void InitForInventory(Item item);
    void InitForFusePanel(Item item, bool isGrey);
    void InitForReward(int equipmentId, int rarity);

    bool IsEquipped() const;
    bool IsEquipedByAnyChar() const;

    void SetLevel(int level);
    void SetGrayscale(bool isGrey);
    void SetEmpty(bool isEmpty);
    void SetFrameAvatar() { partFrameAvatar->SetActive(wasEquipped || IsEquipedByAnyChar()); }
    void ProcessChangeEquip(bool isWorn) { equippedTag->SetActive(isWorn); }
    void ShinyLoop();

    void OnCreated() override;
    void OnDisabled() override;

private:
    void Show(Item item);
    void ShowRow(int equipmentId, int rarity, int level);

    std::shared_ptr<HeroDataModel> heroData;
    bool wasEquipped = false; // by `heroData`, when the card was set up
};

/// What one hero wears of one kind of equipment.
class EquipGeneralItem final : public engine::Component {
public:
    engine::Ref<HeroEquipmentItem> heroEquipItem;
    engine::Ref<engine::Button> bntChoose;
    engine::Ref<engine::SceneObject> goNotify;
    EquipmentType equipType{};
    engine::Ref<engine::Image> selectedEffect, upgradeEffect; // flash up and fade
    engine::Ref<engine::Shine> shinyEffect;
    REFLECT(EquipGeneralItem, heroEquipItem, bntChoose, goNotify, equipType, selectedEffect, upgradeEffect, shinyEffect)

    HeroEquipmentItem::Item SavedData;
    std::function<void(HeroEquipmentItem::Item)> OnSeeEquipment; // what is worn, or else what could be

    /// Another player's hero, and one that is leased or rented, shows no dot and is offered nothing to wear.
    void Init(std::shared_ptr<HeroDataModel> shownHero, bool isViewProfile);
    void TurnOffNotify() { goNotify->SetActive(false); }
    void SetLevel() {
        if (SavedData) heroEquipItem->SetLevel(SavedData->level);
    }
    void PlayEquipedVfx();
    void PlayLevelUpVfx();

    void OnCreated() override;

private:
    void RefreshDot();
    void OnClick();

    std::shared_ptr<HeroDataModel> hero;
    bool canDress = false;
};

} // namespace game
