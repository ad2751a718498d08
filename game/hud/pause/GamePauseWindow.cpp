#include "game/hud/pause/GamePauseWindow.h"

#include "engine/core/Log.h"
#include "game/content/rows/DungeonBuffConfig.h"
#include "game/core/UINameType.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/SpriteOr.h"

#include <algorithm>

namespace game {

void SkillAvailableItem::SetData(const DungeonBuffConfig& powerUp) {
    BuffConfig = &powerUp;
    skillImage->sprite = SpriteOr(powerUp.IconPath, defaultIcon);
    buffTypeImage->sprite = SpriteOr(powerUp.BuffTypeIconPath, defaultIcon);
    stars->count = powerUp.Level;
}

void SkillAcquiredRow::OnCreated() {
    for (const auto& item : items) item->button->onClick.Add(this, [this, item] { onSelect.Post(*item->BuffConfig); });
}

void SkillAcquiredRow::SetData(std::span<const DungeonBuffConfig* const> powerUps) {
    for (std::size_t i = 0; i < items.size(); ++i) {
        items[i]->GetObject().SetActive(i < powerUps.size());
        if (i < powerUps.size()) items[i]->SetData(*powerUps[i]);
    }
}

std::vector<const DungeonBuffConfig*> GamePauseWindow::HighestSteps(std::vector<const DungeonBuffConfig*> collected) {
    for (const DungeonBuffConfig* powerUp : collected) {
        int parentId = powerUp ? powerUp->ParentBuffID : 0;
        while (parentId != 0) {
            auto isParent = [&](const DungeonBuffConfig* other) { return other && other->BuffID == parentId; };
            const auto parent = std::ranges::find_if(collected, isParent);
            if (parent == collected.end()) break;
            parentId = std::exchange(*parent, nullptr)->ParentBuffID;
        }
    }
    std::erase(collected, nullptr);
    return collected;
}

void GamePauseWindow::AddListeners() {
    buttonContinue->onClick.Add(this, &GamePauseWindow::OnContinueClicked);
    buttonExit->onClick.Add(this, &GamePauseWindow::OnExitClicked);
    skillList->SetSource(*this);
}

void GamePauseWindow::OnPropertiesSet() {
    shownBuffs = HighestSteps(Properties().collectedBuffs);
    emptyHint->SetActive(shownBuffs.empty());
    skillList->ReloadData();
}

void GamePauseWindow::OnContinueClicked() {
    CallBack(Properties().continueCallback);
    UI_Close();
}

void GamePauseWindow::OnExitClicked() {
    CallBack(Properties().exitCallback);
    UI_Close();
}

void GamePauseWindow::OnSelectBuff(const DungeonBuffConfig& powerUp) {
    engine::Log::Info("show buff info: {}", powerUp.BuffID);
    auto info = std::make_shared<BuffInfoWindowProperties>();
    info->buff = &powerUp;
    SpecialExtensionUI::ShowAfWindow(UINameType::BuffInfoWindow, info);
}

int GamePauseWindow::GetNumberOfCells(engine::RecyclingList&) {
    return (static_cast<int>(shownBuffs.size()) + skillPerRow - 1) / skillPerRow;
}

engine::ListCell& GamePauseWindow::GetCellView(engine::RecyclingList& list, int index, int) {
    const auto rest = std::span(shownBuffs).subspan(static_cast<std::size_t>(index) * skillPerRow);
    SkillAcquiredRow& row = list.TakeCell(*skillRowPrefab);
    row.SetData(rest.first(std::min<std::size_t>(rest.size(), skillPerRow)));
    return row;
}

void GamePauseWindow::OnCellMade(engine::RecyclingList&, engine::ListCell& cell) {
    static_cast<SkillAcquiredRow&>(cell).onSelect.Add(this, &GamePauseWindow::OnSelectBuff);
}

} // namespace game
