/*
 * Lets the player pick two copies of an item, sends the fusion and plays its result. `Setup` finds
 * the candidates, and each tap goes through `Choose`, which changes `chosen` and redraws
 * everything that depends on it by `ShowChoice`. A successful request leads to `OnFused`, which
 * hands a finishing callback to the reward panel; the success event and the closing of the fuse
 * panel wait until that panel is closed. The reward panel refuses to close while its animation
 * runs.
 */
#include "game/meta/heroes/screens/FuseItemPanel.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "engine/tween/UiTweens.h"
#include "game/backend/core/APIManager.h"
#include "game/backend/core/Refresher.h"
#include "game/content/ContentManager.h"
#include "game/content/DBM.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/progression/EquipService.h"
#include "game/content/progression/RarityService.h"
#include "game/content/rows/RarityData.h"
#include "game/core/events/APIEventManager.h"
#include "game/meta/heroes/EquipSortComparer.h"
#include "game/meta/heroes/screens/EquipInfoPanel.h"
#include "game/player/UserInventoryManager.h"
#include "game/session/APIData.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/lookups/ExtensionUI.h"
#include "game/ui/panels/PanelM.h"
#include "game/ui/panels/ToastNew.h"

#include <algorithm>
#include <utility>

using namespace engine;

namespace game {

// Items are shared pointers, so the rarity is changed on a copy; otherwise a mere preview would
// alter the player's own record.
static HeroEquipmentItem::Item CopyAtRarity(const EquipmentDataModel& item, int rarity) {
    auto copy = std::make_shared<EquipmentDataModel>(item);
    copy->rarity = rarity;
    return copy;
}

void FuseItemPanel::AddListener() {
    btnClose->onClick.Add(this, [this] { TurnOff(); });
    onCaughtUp->Add(this, [this] { TurnOff(); }); // the items may be gone
    btnFusion->onClick.Add(this, &FuseItemPanel::OnClickFuseItem);
    equipItem->OnSelect = mainMat->OnSelect = [this](Item item) {
        if (auto* panel = PanelM::Open<EquipInfoInHeroPanel>())
            panel->Setup({{.equipSavedData = std::move(item), .isOpenInFuse = true, .activePartConsumeEquip = false},
                          posSeeItemInfo});
    };
}

// The panel can be set up again for another item, so the old choice is dropped first. The
// candidates must be found before `ShowChoice`, which draws a card for each of them.
void FuseItemPanel::Setup(FuseItemPanelProperties shown) {
    properties = std::move(shown);
    chosen.clear();
    mainMat->InitInEquipmentSlot(properties.equipSavedData);
    FindCandidates();
    ShowChoice();
    ShowStats();
}

bool FuseItemPanel::CanFuse(const EquipmentDataModel& item) {
    return !EquipService::IsMaxRarity(item.rarity) &&
           UserInventoryManager::Instance().EquipInventoryData.FreeCopies(item).size() >= copiesNeeded;
}

void FuseItemPanel::FindCandidates() {
    candidates = UserInventoryManager::Instance().EquipInventoryData.FreeCopies(*properties.equipSavedData);
    // A stable sort keeps copies of equal rarity and level in the order the inventory gave them.
    std::ranges::stable_sort(candidates, [](const Item& x, const Item& y) {
        return std::is_lt(SavedEquipSortComparer::CompareRarityLevel(*x, *y));
    });
    empty->SetActive(candidates.empty());
}

void FuseItemPanel::Choose(const Item& candidate) {
    if (EquipService::IsMaxRarity(candidate->rarity)) return;
    // A tap on a chosen copy takes it out again; a tap on another adds it while fewer than two are
    // chosen. With two chosen, a third tap changes nothing until one is released. Copies are
    // compared as pointers, so `chosen` must hold the same objects as `candidates`.
    if (std::erase(chosen, candidate) == 0 && !CanFusion()) chosen.push_back(candidate);
    ShowChoice();
}

FuseItemPanel::Item FuseItemPanel::Survivor() const {
    Item kept = properties.equipSavedData;
    for (const Item& copy : chosen) {
        // Strictly greater, so a tie keeps the earlier one, starting with the main item. With a
        // main item of level 5 and copies of levels 5 and 8, the last survives; with copies of 8
        // and 8, the one tapped first does.
        if (copy->level > kept->level) kept = copy;
    }
    return kept;
}

void FuseItemPanel::ShowChoice() {
    ExtensionUI::FillData<HeroEquipmentItem>(*gridContent, candidates, [this](const Item& copy, auto& card, int) {
        card.InitInEquipmentSlot(copy);
        card.ProcessChangeEquip(std::ranges::find(chosen, copy) != chosen.end()); // the check mark
        card.OnSelect = [this](const Item& tapped) { Choose(tapped); };
    });
    for (std::size_t i = 0; i < subMat.size(); i++) {
        // A free place still gets the main item and is then marked empty, so it shows what belongs
        // there. With one copy chosen, the first place holds it and the second is such a mark.
        subMat[i]->InitInEquipmentSlot(i < chosen.size() ? chosen[i] : properties.equipSavedData);
        subMat[i]->SetEmpty(i >= chosen.size());
    }
    const int rarity = properties.equipSavedData->rarity;
    // The preview is the survivor one rarity higher, so its level follows the choice. At the
    // highest rarity nothing is added.
    equipItem->InitForFusePanel(CopyAtRarity(*Survivor(), EquipService::IsMaxRarity(rarity) ? rarity : rarity + 1),
                                !CanFusion());
    equipItem->btnChoose->interactable = CanFusion(); // a disabled card is faded
    // Only the look changes here; the button still takes clicks, so `OnClickFuseItem` can tell the
    // player what is lacking.
    btnFusion->GetComponent<Image>()->SetValues(
        CanFusion() ? GraphicMaterial{} : DBM::Config().visualConfig.materialConfig.matDisableObject);
}

void FuseItemPanel::ShowStats() {
    constexpr std::string_view arrow = "  <sprite=arrow-right>  <color=#71FF3F>";
    const EquipmentDataModel& item = *properties.equipSavedData;
    const RarityData* rarity = RarityService::GetRarityData(item.rarity, false);
    const RarityData* nextRarity = RarityService::GetRarityData(item.rarity + 1, false);
    const EquipLevelUpData* level = EquipService::GetELevelUp(item.ingame_id, item.level);
    // Cleared before the checks, so an item with no next rarity or with missing data leaves no
    // text from the one before.
    txtStats->text.clear();
    if (EquipService::IsMaxRarity(item.rarity) || !rarity || !nextRarity || !level) return;

    txtStats->text =
        fmt::format("Max lv.{}{}Max lv.{}</color>", rarity->MaxLevelUnlock, arrow, nextRarity->MaxLevelUnlock);
    // Both lists use the same level and differ only in rarity, so the arrows show what the fusion
    // alone brings.
    const std::vector<StatModifier> now = EquipStatsAt(*level, item.rarity, item.ingame_id);
    const std::vector<StatModifier> next = EquipStatsAt(*level, item.rarity + 1, item.ingame_id);
    // Stats are paired by position, which relies on both lists having the same order; the shorter
    // one sets the end.
    for (std::size_t i = 0; i < std::min(now.size(), next.size()); i++) {
        const StatDefinition* stat = ContentManager::Instance()->GetStatDefinition(now[i].StatID);
        if (!stat) continue;
        txtStats->text += fmt::format("\n{}{}{}</color>", CharacterDataHelper::GetStatStr(now[i], *stat), arrow,
                                      CharacterDataHelper::GetStatStr(next[i], *stat));
    }
}

void FuseItemPanel::OnClickFuseItem() {
    if (EquipService::IsMaxRarity(properties.equipSavedData->rarity)) {
        return ToastNew::Show("This is the highest rarity");
    }
    if (!CanFusion()) return ToastNew::Show("Not enough material");
    const Item kept = Survivor();
    // The check above guarantees two chosen copies. All three ids go in and the survivor's is
    // taken out: for copies 7 and 8 and main item 9, with 8 surviving, 7 and 9 are burnt.
    std::vector<std::int32_t> burnt{chosen[0]->id, chosen[1]->id, properties.equipSavedData->id};
    std::erase(burnt, kept->id);
    const auto onSuccess = [panel = Ref<FuseItemPanel>(this)](const Item& fused) {
        if (panel) panel->OnFused(fused);
    };
    Start(APIManager::Data().VmListHero->PostUpgradeRarityItem(kept, burnt, properties.vmHeroInfo, onSuccess));
}

void FuseItemPanel::OnFused(const Item& fused) {
    mainMat->InitInEquipmentSlot(fused);
    // Holds the fused item by value and posts the event whether or not the fuse panel still
    // exists.
    const auto finish = [panel = Ref<FuseItemPanel>(this), fused] {
        Log::Error("Vao upgrade success: equipment {} was fused", fused->id);
        APIEventManager::Dispatcher().PostEvent(EventID::SuccessUpgradeRarityEquipment, *fused);
        if (panel) panel->TurnOff();
    };
    auto* reward = PanelM::Open<RewardFusePanel>();
    // Without a reward panel nobody would call `finish` later, so it runs at once.
    if (!reward) return finish();
    Start(reward->Setup(fused, finish));
}

void RewardFusePanel::AddListener() {
    btnClose->onClick.Add(this, [this] { TurnOff(); });
}

Task<> RewardFusePanel::Setup(HeroEquipmentItem::Item fused, std::function<void()> onClose) {
    constexpr float spacing = 280, gatherSeconds = 1.2f, revealSeconds = 1.5f, resultScale = 2.2f;
    closeCallBack = std::move(onClose);
    // Set before the first wait, so that `TurnOff` does nothing until the animation is over.
    canClose = false;
    goTapToPlay->SetActive(false);
    equipItem->InitInEquipmentSlot(fused);
    equipItem->GetObject().SetActive(false);
    // Three cards land at -280, 0 and 280, so they lie evenly around the middle where they will
    // meet.
    float x = -spacing;
    for (const auto& card : equipItemMats) {
        card->GetObject().SetActive(true);
        // The fused item already carries its new rarity, so the materials are drawn one below it.
        card->InitInEquipmentSlot(CopyAtRarity(*fused, fused->rarity - 1));
        card->GetComponent<UiRect>()->anchoredPosition = {x, 0};
        x += spacing;
    }

    co_await Delay(0.5);
    for (const auto& card : equipItemMats) TweenAnchoredPosition(*card->GetComponent<UiRect>(), {0, 0}, gatherSeconds);
    // As long as the tween, so the cards are hidden just as they meet, about 1.7 s after the
    // start. Closing is allowed about 3.2 s after the start.
    co_await Delay(gatherSeconds);
    for (const auto& card : equipItemMats) card->GetObject().SetActive(false);
    equipItem->GetObject().SetActive(true);
    // An earlier showing left the card at 2.2, so it must go back to 1 for the growth to be seen
    // again.
    equipItem->GetObject().GetTransform().SetLocalScale(glm::vec3(1));
    TweenScale(*equipItem, resultScale, 0.35f);
    equipItem->ShinyLoop();
    co_await Delay(revealSeconds);
    canClose = true;
    goTapToPlay->SetActive(true);
}

void RewardFusePanel::TurnOff() {
    if (!canClose) return;
    // The callback is taken out of the member before it runs, so a further `TurnOff` cannot run it
    // twice.
    if (const auto onClose = std::exchange(closeCallBack, nullptr)) onClose();
    BasePanel::TurnOff();
}

} // namespace game
