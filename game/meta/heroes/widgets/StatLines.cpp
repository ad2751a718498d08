/*
 * Builds the stat texts for heroes and equipment and plays the level-up flourish on equipment
 * lines. `PartEquipStat` turns stat modifiers into rich-text strings, gathers them in `lines` and
 * hands the whole list to its container, one `EquipStat` per string. `Init` starts that list
 * afresh while `SetUniqueEquipStat` appends to it, so a caller that wants both has to call `Init`
 * first.
 */
#include "game/meta/heroes/widgets/StatLines.h"

#include "engine/tween/UiTweens.h"
#include "game/backend/models/HeroModels.h"
#include "game/content/ContentManager.h"
#include "game/content/helpers/CharacterDataHelper.h"
#include "game/content/progression/EquipService.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/StatAddedConfig.h"
#include "game/content/rows/StatDefinition.h"
#include "game/ui/lookups/ExtensionUI.h"

#include <algorithm>

using namespace engine;

namespace game {

const Stat* FindStat(std::span<const Stat> stats, int id) {
    // The first match wins. The pointer leads into the caller's list, so it is good only for as
    // long as that list is left as it is.
    auto found = std::ranges::find(stats, id, [](const Stat& stat) { return stat.StatData().ID; });
    return found == stats.end() ? nullptr : &*found;
}

std::vector<StatModifier> EquipStatsAt(const EquipLevelUpData& level, int rarity, int equipment) {
    CharacterStatsModifier stats = EquipService::GetStat(level);
    CharacterDataHelper::AddRarityStat(stats, EquipService::GetStat(level, rarity, equipment));
    return stats.Modifiers;
}

void HeroUpgradeStatItem::SetNextStat(const Stat& stat, bool isChanged) {
    constexpr float dimmed = 0.45f;
    txtNextStat->text = stat.BaseValueFormat();
    icnNextLevel->sprite = isChanged ? change : notChange;
    txtNextStat->alpha = icnNextLevel->alpha = isChanged ? 1 : dimmed;
}

void EquipStat::Show(const std::string& text) {
    Rest();
    txtStat->text = text;
}

// Puts the scale back by hand, as a tween killed halfway would leave the line enlarged.
void EquipStat::Rest() {
    KillTweens(*this);
    GetObject().GetTransform().SetLocalScale(glm::vec3(1));
    icnLevelUp->SetActive(false);
}

void EquipStat::AnimLevelUp() {
    Rest();
    icnLevelUp->SetActive(true);
    icnDeco->anchoredPosition = {-157, 0};
    // The slide moves `icnDeco` but is targeted at this component, so that `KillTweens(*this)` in
    // `Rest` finds it too. The two yoyo loops then scale the line up to 1.1 and back to 1.
    TweenAnchoredPosition(*icnDeco, {165, 0}, 0.3f).SetTarget(*this).OnComplete([this] {
        TweenScale(*this, 1.1f, 0.1f).SetDelay(0.1f).SetLoops(2, LoopKind::Yoyo);
    });
    CallAfter(*this, 1, [this] { icnLevelUp->SetActive(false); }).SetUnscaled();
}

void PartEquipStat::Init(const EquipmentDataModel& item, const EquipLevelUpData& level,
                         const EquipLevelUpData* nextLevel) {
    const std::vector<StatModifier> now = EquipStatsAt(level, item.rarity, item.ingame_id);
    const std::vector<StatModifier> next =
        nextLevel ? EquipStatsAt(*nextLevel, item.rarity, item.ingame_id) : std::vector<StatModifier>{};
    lines.clear();
    for (std::size_t i = 0; i < now.size(); i++) {
        const StatDefinition* stat = ContentManager::Instance()->GetStatDefinition(now[i].StatID);
        if (!stat) continue;
        const std::string text = CharacterDataHelper::GetStatStr(now[i], *stat);
        // Compares the formatted texts, so a change that the format doesn't show counts as none.
        // The levels are matched by position: both must list their stats in the same order.
        const bool grows = i < next.size() && CharacterDataHelper::GetStatStr(next[i], *stat) != text;
        AddLine(text, grows ? CharacterDataHelper::GetExceedStatStr(now[i], next[i], *stat) : "");
    }
    ShowLines();
}

void PartEquipStat::SetUniqueEquipStat(const EquipmentData& row) {
    // The shorter list sets the end, so an id without a value is left out.
    for (std::size_t i = 0; i < std::min(row.BonusStatIDs.size(), row.BonusStatValues.size()); i++) {
        const StatAddedConfig* bonus = ContentManager::Instance()->GetStatAddedConfig(row.BonusStatIDs[i]);
        if (bonus) AddLine(CharacterDataHelper::GetStatStr(*bonus, static_cast<float>(row.BonusStatValues[i])), "");
    }
    ShowLines();
}

void PartEquipStat::AddLine(const std::string& now, const std::string& gain) {
    lines.push_back(now + " <color=#40AC1A>" + gain);
}

void PartEquipStat::ShowLines() {
    ExtensionUI::FillData<EquipStat>(*container, lines,
                                     [](const std::string& text, EquipStat& line, int) { line.Show(text); });
}

void PartEquipStat::LevelUpAnim() {
    for (EquipStat* line : container->GetAllInChildren<EquipStat>()) line->AnimLevelUp();
}

} // namespace game
