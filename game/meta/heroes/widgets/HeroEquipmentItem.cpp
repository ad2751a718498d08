#include "game/meta/heroes/widgets/HeroEquipmentItem.h"

#include "engine/core/Log.h"
#include "engine/tween/UiTweens.h"
#include "game/content/ContentManager.h"
#include "game/content/DBM.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/RarityData.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/heroes/widgets/Badges.h"
#include "game/meta/heroes/widgets/Handles.h"
#include "game/player/UserInventoryManager.h"
#include "game/ui/panels/ToastNew.h"
#include "game/widgets/kit/SpecialExtensionShinyEffect.h"

using namespace engine;

namespace game {

static void SetGrey(Image& image, bool isGrey) {
    image.SetValues(isGrey ? DBM::Config().visualConfig.materialConfig.matDisableObject : GraphicMaterial{});
}

void FlashUp(Image& effect) {
    KillTweens(effect);
    effect.alpha = 1;
    TweenAlpha(effect, 0, 0.6f);
}

void HeroEquipmentItem::OnCreated() {
    btnChoose->onClick.Add(this, [this] {
        if (OnSelect) OnSelect(SavedData);
    });
}

void HeroEquipmentItem::OnDisabled() {
    KillTweens(*this);
}

void HeroEquipmentItem::ShowRow(int equipmentId, int rarity, int level) {
    Data = ContentManager::Instance()->GetEquipmentData(equipmentId);
    if (Data) imgIcon->sprite = Data->IconPath;
    if (const RarityData* row = RarityService::GetRarityData(rarity, false)) imgRarity->sprite = row->EquipIconPath;
    StarsHandle{starContainer}.Active(rarity);
    SetLevel(level);
}

void HeroEquipmentItem::Show(Item item) {
    SavedData = std::move(item);
    for (SceneObject* part :
         {&imgIcon->GetObject(), &imgRarity->GetObject(), &txtLevel->GetObject(), starContainer.Get()}) {
        part->SetActive(SavedData != nullptr);
    }
    equippedTag->SetActive(false);
    goNotify->SetActive(false);
    wasEquipped = false;
    if (!SavedData) return;
    ShowRow(SavedData->ingame_id, SavedData->rarity, SavedData->level);
    SetGrayscale(false);
}

void HeroEquipmentItem::InitInEquipmentSlot(Item item) {
    Show(std::move(item));
}

void HeroEquipmentItem::InitForHeroInventory(Item item, std::shared_ptr<HeroDataModel> hero) {
    heroData = std::move(hero);
    Show(std::move(item));
    wasEquipped = IsEquipped();
    equippedTag->SetActive(wasEquipped);
    HandleEquipNotify{.CurSavedData = SavedData, .goNotify = goNotify}.Refresh();
}

void HeroEquipmentItem::InitForInventory(Item item) {
    Show(std::move(item));
    SetFrameAvatar();
}

void HeroEquipmentItem::InitForFusePanel(Item item, bool isGrey) {
    Show(std::move(item));
    SetGrayscale(isGrey);
    btnChoose->interactable = false;
}

void HeroEquipmentItem::InitForReward(int equipmentId, int rarity) {
    constexpr int highestDullRarity = 3;
    ShowRow(equipmentId, rarity, 1);
    if (!shinyEffect) return;
    KillTweens(*this);
    shinyEffect->location = 0;
    if (rarity > highestDullRarity) ShinyLoop();
}

bool HeroEquipmentItem::IsEquipped() const {
    return SavedData && ScriptableUserEquipInventory::IsEquipedByChar(*SavedData, heroData.get());
}

bool HeroEquipmentItem::IsEquipedByAnyChar() const {
    return SavedData && UserInventoryManager::Instance().EquipInventoryData.IsEquipByAnyChar(*SavedData);
}

void HeroEquipmentItem::SetLevel(int level) {
    txtLevel->text = fmt::format("lv{}", level);
}

void HeroEquipmentItem::SetGrayscale(bool isGrey) {
    SetGrey(*imgIcon, isGrey);
    SetGrey(*imgRarity, isGrey);
    if (!isGrey) btnChoose->interactable = true;
}

void HeroEquipmentItem::SetEmpty(bool isEmpty) {
    imgEmpty->GetObject().SetActive(isEmpty);
    imgIcon->GetObject().SetActive(!isEmpty);
    imgEmpty->sprite = imgIcon->sprite;
    SetGrey(*imgRarity, isEmpty);
}

void HeroEquipmentItem::ShinyLoop() {
    TweenValue(*this, 0.0f, 1.0f, 1.5f, [this](float place) { shinyEffect->location = place; }).SetLoops(-1).SetIdle();
}

void EquipGeneralItem::OnCreated() {
    bntChoose->onClick.Add(this, &EquipGeneralItem::OnClick);
    heroEquipItem->OnSelect = [this](const auto&) { OnClick(); };
    for (EventID event : {EventID::UserInventoryItemUpdate, EventID::LevelUpHero}) {
        APIEventManager::Dispatcher().RegisterListener(event, this, &EquipGeneralItem::RefreshDot);
    }
}

void EquipGeneralItem::Init(std::shared_ptr<HeroDataModel> shownHero, bool isViewProfile) {
    if (!shownHero) return Log::Error("hero shown null");
    hero = std::move(shownHero);
    canDress = !isViewProfile && hero->state == TypeHeroStatus::owner;
    SavedData = ScriptableUserEquipInventory::GetEquipByType(hero.get(), equipType);
    heroEquipItem->GetObject().SetActive(SavedData != nullptr);
    if (SavedData) heroEquipItem->InitInEquipmentSlot(SavedData);
    RefreshDot();
}

void EquipGeneralItem::RefreshDot() {
    if (!canDress) return TurnOffNotify();
    HandleEquipNotify{.CurSavedData = SavedData, .goNotify = goNotify, .isEmpty = true, .equipType = equipType}
        .Refresh();
}

void EquipGeneralItem::OnClick() {
    if (!hero) return;
    if (hero->state == TypeHeroStatus::leased)
        return ToastNew::Show("Hero is on the market. unavailable for interaction.");
    if (!BadgeRules::IsEquipmentUnlocked() || !OnSeeEquipment) return;
    if (SavedData) return OnSeeEquipment(SavedData);
    const auto free = canDress ? UserInventoryManager::Instance().EquipInventoryData.BestFreeItem(equipType) : nullptr;
    if (free) OnSeeEquipment(free);
}

void EquipGeneralItem::PlayEquipedVfx() {
    FlashUp(*selectedEffect);
}

void EquipGeneralItem::PlayLevelUpVfx() {
    FlashUp(*upgradeEffect);
    SpecialExtensionShinyEffect::TriggerShinyEffect(*shinyEffect, 1.1f);
}

} // namespace game
