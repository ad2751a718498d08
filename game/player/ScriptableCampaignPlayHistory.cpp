#include "game/player/ScriptableCampaignPlayHistory.h"

#include <stdexcept>

namespace game {

DungeonProgress* ScriptableCampaignPlayHistory::GetRecord(int campaignID) {
    auto found = std::ranges::find(SavedData.records, campaignID, &DungeonProgress::CampaignID);
    return found == SavedData.records.end() ? nullptr : &*found;
}

void ScriptableCampaignPlayHistory::AddNewRecord(const DungeonProgress& record) {
    if (HasRecord(record.CampaignID)) {
        throw std::runtime_error(fmt::format("Campaign {} already in history", record.CampaignID));
    }
    SavedData.records.push_back({{.CampaignID = record.CampaignID, .UnlockedLevel = record.UnlockedLevel}});
}

} // namespace game
