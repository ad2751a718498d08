#include "game/hud/tutorials/TutorialSystem.h"

#include "game/core/storage/LocalSaveManager.h"

#include <algorithm>
#include <numeric>

namespace game {

static constexpr std::size_t ignoredTutorials = 15; // ids from 0; room for those to come

void TutorialSystem::OnCreated() {
    SingleInstance::OnCreated();
    SavedData = LocalSaveManager::LoadData<UserTutorialSavedData>(SavedData.GetKey()).value_or(SavedData);
    if (ignoreTut) {
        SavedData.tutIds.resize(ignoredTutorials);
        std::iota(SavedData.tutIds.begin(), SavedData.tutIds.end(), 0);
    }
    LocalSaveManager::Save(SavedData);
}

void TutorialSystem::ActiveTut(E_Tutorial tutId, int step) {
    auto tutorial = tutorials.find(tutId);
    if (tutorial != tutorials.end() && !IsCompleteTut(tutId)) tutorial->second->Active(step);
}

bool TutorialSystem::IsCompleteTut(E_Tutorial tutId) const {
    return std::ranges::find(SavedData.tutIds, static_cast<std::int32_t>(tutId)) != SavedData.tutIds.end();
}

void TutorialSystem::CompleteTut(E_Tutorial tutId) {
    if (IsCompleteTut(tutId)) return;
    SavedData.tutIds.push_back(static_cast<std::int32_t>(tutId));
    LocalSaveManager::Save(SavedData);
}

} // namespace game
