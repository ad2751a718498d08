#include "game/hud/tutorials/TutorialSystem.h"

#include "game/core/storage/LocalSaveManager.h"

#include <algorithm>

namespace game {

void TutorialSystem::OnCreated() {
    SingleInstance::OnCreated();
    SavedData = LocalSaveManager::LoadData<UserTutorialSavedData>(SavedData.GetKey()).value_or(SavedData);
    if (!ignoreTut) LocalSaveManager::Save(SavedData);
}

void TutorialSystem::ActiveTut(E_Tutorial tutId, int step) {
    auto tutorial = tutorials.find(tutId);
    if (tutorial != tutorials.end() && !IsCompleteTut(tutId)) tutorial->second->Active(step);
}

bool TutorialSystem::IsCompleteTut(E_Tutorial tutId) const {
    if (ignoreTut) return true;
    return std::ranges::find(SavedData.tutIds, static_cast<std::int32_t>(tutId)) != SavedData.tutIds.end();
}

void TutorialSystem::CompleteTut(E_Tutorial tutId) {
    if (IsCompleteTut(tutId)) return;
    SavedData.tutIds.push_back(static_cast<std::int32_t>(tutId));
    LocalSaveManager::Save(SavedData);
}

bool TutorialSystem::KnowsBasics() const {
    return IsCompleteTut(E_Tutorial::Tutorial1) && IsCompleteTut(E_Tutorial::Tutorial2);
}

void TutorialSystem::PlayBasics() {
    ActiveTut(IsCompleteTut(E_Tutorial::Tutorial1) ? E_Tutorial::Tutorial2 : E_Tutorial::Tutorial1, 0);
}

void TutorialSystem::CompleteAll() {
    using enum E_Tutorial;
    for (E_Tutorial tutorial : {Tutorial1, Tutorial2, Tutorial3, Tutorial4, Tutorial5}) CompleteTut(tutorial);
}

} // namespace game
