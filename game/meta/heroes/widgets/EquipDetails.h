#pragma once
#include "game/meta/heroes/widgets/CostStrips.h"
#include "game/meta/heroes/widgets/HeroEquipmentItem.h"
#include "game/meta/heroes/widgets/StatLines.h"

namespace game {

/// What one piece of equipment gives, now and at higher rarities and in its set, and what its next level costs.
class EquipDetails final : public engine::Component {
public:
    engine::Ref<engine::Text> txtName, txtLevel;
    engine::Ref<HeroEquipmentItem> item;
    engine::Ref<PartItemConsumeEquip> partConsumeEquip;
    engine::Ref<engine::SceneObject> levelUpBtnNotify, attackTypeContainer, levelUpStatContain;
    engine::Ref<PartEquipStat> levelUpStat;
    engine::Ref<engine::SceneObject> rarityUpContain, goRarityUnlockTitle, goRarityMaxlevelTitle, setContain;
    engine::Ref<engine::Text> txtStatRarityUp, txtStatRarityUnlock, txtSetStat;
    engine::Ref<engine::Image> raiseFace;     // of the button for the next level
    engine::Ref<engine::Image> upgradeEffect; // flashes up and fades
    engine::Ref<engine::Shine> shinyEffect;
    REFLECT(EquipDetails, txtName, txtLevel, item, partConsumeEquip, levelUpBtnNotify, attackTypeContainer,
            levelUpStatContain, levelUpStat, rarityUpContain, goRarityUnlockTitle, goRarityMaxlevelTitle, setContain,
            txtStatRarityUp, txtStatRarityUnlock, txtSetStat, raiseFace, upgradeEffect, shinyEffect)

    /// A tap on its picture tells what it does.
    void Show(const HeroEquipmentItem::Item& shown, const EquipmentData& shownRow);
    bool IsMaxLevel() const;
    /// Whether the player can pay for the next level; if not, a toast says so.
    bool CheckLevelUp() const;
    void PlayLevelUpVfx();
    /// Gold goes to the next level, unless the piece can be put on first.
    void ShowMainAction(bool canBePutOn) { raiseFace->style = canBePutOn ? "button.blue" : "button.gold"; }

private:
    const EquipmentDataModel& Saved() const { return *item->SavedData; }
    bool IsComplete() const;
    void SetName();
    void SetPartLevelUpStat();
    void SetRarity();
    void SetSetBonuses();

    const EquipmentData* row = nullptr;
};

} // namespace game
