#pragma once
#include "game/content/DungeonProgress.h"
#include "game/player/SavedDataKey.h"
#include "game/player/SavedDataWrapper.h"

#include <vector>

namespace game {

struct CampaignHistoryRecord : DungeonProgress {
    REFLECT(CampaignHistoryRecord, (CampaignID, Key{"campaignID"}), (UnlockedLevel, Key{"unlockedLevel"}),
            (MaxLeveLRewardClaimed, Key{"maxLevelRewardClaimed"}), (RetryCount, Key{"retryCount"}))
};

struct CampaignHistorySavedData {
    std::vector<CampaignHistoryRecord> records; // one for each campaign
    REFLECT(CampaignHistorySavedData, records)

    std::string_view GetKey() const { return SavedDataKey::CAMPAIGN_SAVED_DATA_KEY; }
    static constexpr bool isPlayers = true;
};

/// How far the player has come in each campaign on this device.
class ScriptableCampaignPlayHistory : public SavedDataWrapper<ScriptableCampaignPlayHistory, CampaignHistorySavedData> {
public:
    REFLECT(ScriptableCampaignPlayHistory)

    bool HasRecord(int campaignID) { return GetRecord(campaignID); }
    /// To be changed in place, before the next record is added; none for a campaign never played.
    DungeonProgress* GetRecord(int campaignID);
    /// Keeps the campaign and its level. Fails when the campaign has a record.
    void AddNewRecord(const DungeonProgress& record);
};

} // namespace game
