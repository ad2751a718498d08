/*
 * Fills a quest's row with its title, progress, reward and button, whose look follows the status
 * and whose click goes to the list through the context.
 */
#include "game/meta/menu/quests/QuestRecordItem.h"

#include "engine/data/TextFormat.h"

#include <algorithm>

namespace game {

float ShareDone(int reached, int target) {
    // A target of 0 or less returns before the division. Otherwise 3 of 4 gives 0.75, and 7 of 5
    // is held at 1.
    return target <= 0 ? 1 : std::clamp(static_cast<float>(reached) / static_cast<float>(target), 0.0f, 1.0f);
}

void QuestRecordItem::OnCreated() {
    button->onClick.Add(this, [this] { OnButtonClick(); });
}

void QuestRecordItem::UpdateContent(const QuestRecordData& quest) {
    textTitle->text = quest.Name;
    textProcess->text = engine::FormatText(processFormat, quest.Process, quest.HardPoint);
    imageProcessBar->fill = ShareDone(quest.Process, quest.HardPoint);
    quest.GetPrize().ShowIn(*item, quest.Status == QuestStatus::RewardClaimed);
    SetButtonReward(*button, quest.Status);
}

void SetButtonReward(UltimateButton& button, QuestStatus status) {
    switch (status) {
    case QuestStatus::Opened: button.SetGreen(); return button.SetText("Go To");
    case QuestStatus::Complete: button.SetYellow(); return button.SetText("Claim");
    case QuestStatus::RewardClaimed: button.SetGrey(false); return button.SetText("Claimed");
    }
}

} // namespace game
