#include "game/modes/run/RunSessions.h"

#include "game/backend/core/APIManager.h"
#include "game/content/rows/DungeonBuffConfig.h"
#include "game/content/rows/DungeonConfig.h"
#include "game/core/Logger.h"
#include "game/session/APIData.h"
#include "game/session/DungeonGameViewModel.h"
#include "game/session/EquipmentViewModel.h"

using namespace engine;

namespace game {
namespace {

Task<std::shared_ptr<DungeonGameModel>> ReportRun(int gameId, int highestFloor, TypeModeGame modeGame, bool isWin) {
    auto equipment = APIManager::Data().EquipmentViewModel;
    auto answer = co_await APIManager::Data().GameViewModel->PostEndGame(gameId, highestFloor, modeGame, isWin);
    try {
        co_await equipment->GetListEquipmentDataModelAsync();
    } catch (const std::exception& failure) {
        Logger::LogException(failure); // the report stands: the menus fetch the equipment again
    }
    co_return answer;
}

} // namespace

const DungeonBuffConfig* NormalDungeonPlayerSession::Find(int buffID) const {
    auto found = std::ranges::find(collectedBuffs, buffID, &DungeonBuffConfig::BuffID);
    return found == collectedBuffs.end() ? nullptr : *found;
}

std::vector<int> NormalDungeonPlayerSession::CollectedBuffIDs() const {
    std::vector<int> ids;
    for (const DungeonBuffConfig* buff : collectedBuffs) ids.push_back(buff->BuffID);
    return ids;
}

const DungeonBuffConfig* NormalDungeonPlayerSession::GetParentBuff(const DungeonBuffConfig& childBuff) const {
    return Find(childBuff.ParentBuffID);
}

bool NormalDungeonPlayerSession::AddDungeonBuff(const DungeonBuffConfig& buff) {
    if (HasBuff(buff.BuffID)) return false;
    RemoveBuff(buff.ParentBuffID);
    collectedBuffs.push_back(&buff);
    return true;
}

bool NormalDungeonPlayerSession::RemoveBuff(int buffID) {
    return std::erase(collectedBuffs, Find(buffID)) > 0;
}

int NormalDungeonSessionState::DungeonID() const {
    const auto& selected = APIManager::Data().GameViewModel->SelectedDungeon;
    if (!selected) throw std::logic_error("No dungeon is selected");
    return selected->ID;
}

Task<std::shared_ptr<DungeonGameModel>> NormalDungeonSessionState::SubmitGameResult(int gameId, int highestFloor,
                                                                                    TypeModeGame modeGame, bool isWin) {
    return ReportRun(gameId, highestFloor, modeGame, isWin);
}

} // namespace game
