#pragma once
#include "engine/screens/ItemList.h"
#include "game/backend/models/AccountModels.h"
#include "game/meta/menu/quests/Prize.h"
#include "game/ui/widgets/UltimateButton.h"
#include "game/widgets/cells/RewardItem.h"

namespace game {

enum class QuestStatus { Opened, Complete, RewardClaimed };

/// One row of a list of quests.
struct QuestRecordData {
    QuestStatus Status = QuestStatus::Opened;
    std::string Name;
    int RewardItem = 0;      // a content id
    int RewardItemCount = 0; // for equipment, its rarity
    int HardPoint = 0;       // to be reached
    int Process = 0;         // reached so far
    bool IsClaim = false;
    std::string QuestID;
    // Only referral quests have these.
    std::string Type;
    std::vector<DataItemReward> ArrItemReward;

    Prize GetPrize() const { return Prize::Of(RewardItem, RewardItemCount, RewardItemCount); }
};

/// How full a quest's bar is. A target of 0 is reached.
float ShareDone(int reached, int target);
/// "Go To", "Claim" or "Claimed", in its colour.
void SetButtonReward(UltimateButton& button, QuestStatus status);

struct QuestContext {
    engine::Event<int> OnCellClicked; // the row's index
};

/// A quest with its progress, its reward and one button ("Parts/QuestRecordItem").
class QuestRecordItem : public engine::ItemCell<QuestRecordData, QuestContext> {
public:
    engine::Ref<engine::Text> textTitle, textProcess;
    engine::Ref<UltimateButton> button;
    engine::Ref<engine::Image> imageProcessBar;
    engine::Ref<RewardItem> item;
    std::string processFormat = "{0}/{1}";
    REFLECT_DERIVED(QuestRecordItem, ListCell, textTitle, textProcess, button, imageProcessBar, item, processFormat)

    void UpdateContent(const QuestRecordData& quest) override;
    /// Tells the list. A row that stands outside of one overrides this.
    virtual void OnButtonClick() { GetContext().OnCellClicked.Post(Index()); }

    void OnCreated() override;
};

class QuestScrollView final : public engine::ItemList<QuestRecordData, QuestContext> {
public:
    REFLECT_DERIVED(QuestScrollView, RecyclingList, cellPrefab, cellSize)
};

} // namespace game
