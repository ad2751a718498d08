#include "game/meta/heroes/widgets/EquipDetails.h"

#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/progression/EquipService.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/EquipLevelUpData.h"
#include "game/content/rows/EquipRarityUpData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/EquipmentSetData.h"
#include "game/content/rows/RarityData.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/meta/heroes/widgets/Handles.h"
#include "game/player/UserInventoryManager.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/sounds/UISfxPlayer.h"
#include "game/widgets/kit/SpecialExtensionShinyEffect.h"

#include <cmath>

using namespace engine;

namespace game {

static std::string MarkupColorOf(const RarityData& rarity) {
    auto byte = [](float share) { return std::lround(share * 255); };
    return fmt::format("#{:02X}{:02X}{:02X}", byte(rarity.color.r), byte(rarity.color.g), byte(rarity.color.b));
}

static void AppendLine(std::string& text, const std::string& line) {
    if (!text.empty()) text += '\n';
    text += line;
}

void EquipDetails::Show(const HeroEquipmentItem::Item& shown, const EquipmentData& shownRow) {
    row = &shownRow;
    item->InitInEquipmentSlot(shown);
    item->OnSelect = [place = Ref(item->GetObject().rect)](const HeroEquipmentItem::Item& tapped) {
        if (place) SpecialExtensionUI::ShowItemDetail(std::to_string(tapped->ingame_id), *place, tapped->rarity);
    };
    AttackTypeHandle{attackTypeContainer}.Set(row->AttackType);
    SetName();
    SetPartLevelUpStat();
    SetRarity();
    SetSetBonuses();
    partConsumeEquip->SavedData = shown;
    partConsumeEquip->Init();
    levelUpBtnNotify->SetActive(BadgeRules::IsEquipmentUnlocked() && BadgeRules::CanLevelUp(shown.get()));
}

bool EquipDetails::IsMaxLevel() const {
    return EquipService::IsMaxLevel(row->ID, Saved().level, Saved().rarity);
}

bool EquipDetails::IsComplete() const {
    return IsMaxLevel() && EquipService::IsMaxRarity(Saved().rarity);
}

bool EquipDetails::CheckLevelUp() const {
    if (row && EquipService::EquipLevelUp(row->ID, Saved().level, UserInventoryManager::Instance().UserInventory))
        return true;
    ToastNew::Show("Insufficient Item");
    return false;
}

void EquipDetails::PlayLevelUpVfx() {
    FlashUp(*upgradeEffect);
    Start(upgradeEffect->GetComponent<UISfxPlayer>()->PlaySfx());
    SpecialExtensionShinyEffect::TriggerShinyEffect(*shinyEffect, 1.1f);
}

void EquipDetails::SetName() {
    txtName->text = row->Name;
    if (const RarityData* rarity = RarityService::GetRarityData(Saved().rarity, false))
        txtName->text = fmt::format("<color={}>{} {}", MarkupColorOf(*rarity), rarity->Name, row->Name);
    const int cap = EquipService::GetLevelMaxByRarity(row->ID, Saved().rarity);
    txtLevel->text = IsComplete() ? "MAX level" : fmt::format("Level {}/{}", Saved().level, cap);
}

void EquipDetails::SetPartLevelUpStat() {
    const EquipLevelUpData* level = EquipService::GetELevelUp(row->ID, Saved().level);
    const bool hasStats = level && !EquipService::GetStat(*level).Modifiers.empty();
    levelUpStatContain->SetActive(hasStats);
    if (!hasStats) return;
    levelUpStat->Init(Saved(), *level, IsMaxLevel() ? nullptr : EquipService::GetELevelUp(row->ID, Saved().level + 1));
    levelUpStat->SetUniqueEquipStat(*row);
}

void EquipDetails::SetRarity() {
    const auto steps = EquipService::GetERarties(row->ID);
    rarityUpContain->SetActive(!steps.empty() && !steps.front()->StatIDs.empty());
    std::string gains, conditions;
    for (const EquipRarityUpData* step : steps) {
        const RarityData* rarity = RarityService::GetRarityData(step->RarityID, false);
        if (!rarity) continue;
        const std::string color = MarkupColorOf(*rarity);
        const CharacterStatsModifier stats = EquipService::GetStat(*step);
        for (const StatModifier& modifier : stats.Modifiers) {
            const StatDefinition* stat = ContentManager::Instance()->GetStatDefinition(modifier.StatID);
            if (!stat) continue;
            const std::string gain = CharacterDataHelper::GetStatStr(modifier, *stat);
            if (Saved().rarity < step->RarityID) {
                AppendLine(gains, gain);
                AppendLine(conditions,
                           fmt::format("<color={0}> <sprite=4 color={0}> Reach {1} to unlock", color, rarity->Name));
            } else {
                AppendLine(gains, fmt::format("<color={}>{}</color>", color, gain));
                AppendLine(conditions, fmt::format("<color={}>(Reached {})", color, rarity->Name));
            }
        }
    }
    txtStatRarityUp->text = gains;
    txtStatRarityUnlock->text = conditions;
    goRarityUnlockTitle->SetActive(!IsComplete());
    goRarityMaxlevelTitle->SetActive(IsComplete());
}

void EquipDetails::SetSetBonuses() {
    constexpr int skillCooldownStat = 11;
    const EquipmentSetData* set = EquipService::GetEquipSet(row->SetID);
    setContain->SetActive(set != nullptr);
    if (!set) return;
    std::string tiers;
    for (int pieces : {2, 4, 6}) {
        const EquipService::SetTier tier = EquipService::UpgradeStats(*set, pieces);
        if (tier.pieces != pieces || tier.stats.empty()) continue;
        AppendLine(tiers, fmt::format("{} {} Set ", pieces, set->Name));
        const CharacterStatsModifier stats = EquipService::GetEquipSetStat(*set, pieces);
        for (const StatModifier& modifier : stats.Modifiers) {
            const StatDefinition* stat = ContentManager::Instance()->GetStatDefinition(modifier.StatID);
            if (!stat) continue;
            tiers += ' ';
            tiers += modifier.StatID == skillCooldownStat ? CharacterDataHelper::GetStatStrByBaseValue(modifier, *stat)
                                                          : CharacterDataHelper::GetStatStr(modifier, *stat);
        }
    }
    txtSetStat->text = tiers;
}

} // namespace game
