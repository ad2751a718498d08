#include "game/meta/heroes/screens/EquipInfoPanel.h"

#include "engine/core/Log.h"
#include "engine/tween/UiTweens.h"
#include "engine/ui/UiInput.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/ConfigAPI.h"
#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/progression/EquipService.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/EquipLevelUpData.h"
#include "game/content/rows/EquipRarityUpData.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/EquipmentSetData.h"
#include "game/content/rows/RarityData.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/heroes/screens/FuseItemPanel.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/meta/heroes/widgets/Handles.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/panels/PanelM.h"
#include "game/ui/panels/ToastNew.h"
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

void BaseEquipInfoPanel::AddListener() {
    const auto close = [panel = Ref<BaseEquipInfoPanel>(this)] {
        if (panel) panel->TurnOff();
    };
    btnClose->onClick.Add(this, close);
    btnEquip->onClick.Add(
        this, [this, close] { Start(APIManager::Data().VmListHero->PostEquipItem(properties.equipSavedData, close)); });
    btnUnEquip->onClick.Add(this, [this, close] {
        Start(APIManager::Data().VmListHero->PostUnEquipItem(properties.equipSavedData, close));
    });
    btnSwap->onClick.Add(
        this, [this, close] { Start(properties.vmHeroInfo->PostChangeWeapon(properties.equipSavedData, close)); });
    btnLevelUp->onClick.Add(this, &BaseEquipInfoPanel::OnClickLevelUp);
    btnFuse->onClick.Add(this, [this] {
        TurnOff();
        if (auto* panel = PanelM::Open<FuseItemPanel>())
            panel->Setup({properties.equipSavedData, properties.vmHeroInfo});
    });
}

void BaseEquipInfoPanel::ShowItem(BaseEquipInfoProperties shown) {
    properties = std::move(shown);
    row = ContentManager::Instance()->GetEquipmentData(Saved().ingame_id);
    if (row) return ReloadData();
    Log::Error("Equipment {} has no row", Saved().ingame_id);
    TurnOff();
}

bool BaseEquipInfoPanel::IsMaxLevel() const {
    return EquipService::IsMaxLevel(row->ID, Saved().level, Saved().rarity);
}

bool BaseEquipInfoPanel::IsComplete() const {
    return IsMaxLevel() && EquipService::IsMaxRarity(Saved().rarity);
}

void BaseEquipInfoPanel::ReloadData() {
    item->InitInEquipmentSlot(properties.equipSavedData);
    AttackTypeHandle{attackTypeContainer}.Set(row->AttackType);
    SetName();
    SetPartLevelUpStat();
    SetRarity();
    SetSetBonuses();
    SetButtons();
    partConsumeEquip->SavedData = properties.equipSavedData;
    partConsumeEquip->Init();
    if (!properties.activePartConsumeEquip) partConsumeEquip->GetObject().SetActive(false);
}

void BaseEquipInfoPanel::SetName() {
    txtName->text = row->Name;
    if (const RarityData* rarity = RarityService::GetRarityData(Saved().rarity, false))
        txtName->text = fmt::format("<color={}>{} {}", MarkupColorOf(*rarity), rarity->Name, row->Name);
    if (APIManager::Config().Environment == VersionEnvironment::Env::Dev)
        txtName->text += fmt::format(" - {}", Saved().id);
    const int cap = EquipService::GetLevelMaxByRarity(row->ID, Saved().rarity);
    txtLevel->text = IsComplete() ? "MAX level" : fmt::format("Level {}/{}", Saved().level, cap);
}

void BaseEquipInfoPanel::SetPartLevelUpStat() {
    const EquipLevelUpData* level = EquipService::GetELevelUp(row->ID, Saved().level);
    const bool hasStats = level && !EquipService::GetStat(*level).Modifiers.empty();
    levelUpStatContain->SetActive(hasStats);
    if (!hasStats) return;
    levelUpStat->Init(Saved(), *level, IsMaxLevel() ? nullptr : EquipService::GetELevelUp(row->ID, Saved().level + 1));
    levelUpStat->SetUniqueEquipStat(*row);
}

void BaseEquipInfoPanel::SetRarity() {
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

void BaseEquipInfoPanel::SetSetBonuses() {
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

void BaseEquipInfoPanel::SetButtons() {
    const Offers offers = properties.isOpenInFuse ? Offers{} : Offered();
    btnEquip->GetObject().SetActive(offers.equip);
    btnUnEquip->GetObject().SetActive(offers.unEquip);
    btnSwap->GetObject().SetActive(offers.swap);
    btnLevelUp->GetObject().SetActive(offers.levelUp);
    btnFuse->GetObject().SetActive(offers.fuse);
    actions->SetActive(offers.equip || offers.unEquip || offers.swap || offers.levelUp || offers.fuse);
    levelUpBtnNotify->SetActive(BadgeRules::IsEquipmentUnlocked() && BadgeRules::CanLevelUp(&Saved()));
}

void BaseEquipInfoPanel::OnClickLevelUp() {
    if (!EquipService::EquipLevelUp(row->ID, Saved().level, UserInventoryManager::Instance().UserInventory))
        return ToastNew::Show("Insufficient Item");
    const auto onSuccess = [panel = Ref<BaseEquipInfoPanel>(this)](const HeroEquipmentItem::Item& raised) {
        if (panel) panel->OnLevelledUp(raised);
    };
    Start(APIManager::Data().VmListHero->PostLevelUpItem(properties.equipSavedData, properties.vmHeroInfo, onSuccess));
}

void BaseEquipInfoPanel::OnLevelledUp(const HeroEquipmentItem::Item& raised) {
    APIEventManager::Dispatcher().PostEvent(EventID::SuccessLevelUpEquipment, *raised);
    APIEventManager::Dispatcher().PostEvent(EventID::UserInventoryItemUpdate);
    if (raised->id != Saved().id) return; // the panel has gone on to another item
    properties.equipSavedData = raised;
    ReloadData();
    FlashUp(*upgradeEffect);
    SpecialExtensionShinyEffect::TriggerShinyEffect(*shinyEffect, 1.1f);
    levelUpStat->LevelUpAnim();
}

void EquipInfoInHeroPanel::Setup(EquipInfoInHeroProperties shown) {
    isOpenFromEquipmentSlot = shown.isOpenFromEquipmentSlot;
    if (shown.isOtherUserProfile) { // only to be looked at
        shown.isOpenInFuse = true;
        shown.activePartConsumeEquip = false;
    }
    window->anchoredPosition = shown.panelPosition ? window->Parent()->FromCanvas(*shown.panelPosition) : glm::vec2(0);
    ShowItem(shown);
}

BaseEquipInfoPanel::Offers EquipInfoInHeroPanel::Offered() const {
    const HeroInfoViewModel& hero = *properties.vmHeroInfo;
    const bool isWorn = ScriptableUserEquipInventory::IsEquipedByChar(*properties.equipSavedData, hero.HeroData.get());
    if (row->EquipmentType != EquipmentType::Weapon)
        return {.equip = !isWorn, .unEquip = isWorn, .levelUp = !IsMaxLevel(), .fuse = true};
    const bool isOwner = !hero.HeroData || hero.HeroData->state == TypeHeroStatus::owner;
    return {.swap = !isWorn && !isOpenFromEquipmentSlot && row->IsMatchEquip(hero.CharacterData()),
            .levelUp = isOwner && !IsMaxLevel(),
            .fuse = isOwner};
}

void EquipInfoInHeroPanel::OnFrame() {
    BaseEquipInfoPanel::OnFrame();
    const auto held = uiInput->HeldAt();
    if (held && IsVisible() && !window->CanvasArea().Contains(*held)) TurnOff();
}

} // namespace game
