#include "game/hud/tutorials/TutorialSystem.h"

#include "engine/ui/UiInput.h"
#include "game/core/GameSceneManager.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/storage/LocalSaveManager.h"
#include "game/hud/tutorials/BattleTutorials.h"
#include "game/hud/tutorials/IntroFilm.h"
#include "game/hud/tutorials/LobbyTutorials.h"
#include "game/hud/tutorials/PathVfx.h"
#include "game/hud/tutorials/UITutorial.h"

#include <algorithm>
#include <numeric>

using namespace engine;

namespace game {

void UserTutorialSavedData::SaveAllTut(int count) {
    tutIds.resize(count);
    std::iota(tutIds.begin(), tutIds.end(), 0);
}

TutorialSystem::TutorialSystem() = default;
TutorialSystem::~TutorialSystem() = default;

void TutorialSystem::OnCreated() {
    SingleInstance::OnCreated();
    if (TryInstance() == this && uiTutorial) Init();
}

void TutorialSystem::Init() {
    constexpr int idsWhenIgnored = 15;
    SavedData = LocalSaveManager::LoadData<UserTutorialSavedData>(SavedData.GetKey()).value_or(SavedData);
    if (ignoreTut) SavedData.SaveAllTut(idsWhenIgnored);
    SaveData();

    tutorials[E_Tutorial::Tutorial1] = std::make_unique<Tutorial1>(*this);
    tutorials[E_Tutorial::Tutorial2] = std::make_unique<Tutorial2>(*this);
    tutorials[E_Tutorial::Tutorial3] = std::make_unique<Tutorial3>(*this);
    tutorials[E_Tutorial::Tutorial4] = std::make_unique<Tutorial4>(*this);
    tutorials[E_Tutorial::Tutorial5] = std::make_unique<Tutorial5>(*this);
    pathVfx->Init();
    btnSkip->onClick.Add(this, &TutorialSystem::Skip2);
    btnSkipIntro->onClick.Add(this, &TutorialSystem::SkipIntro);
    APIEventManager::Dispatcher().RegisterListener(EventID::SceneStartLoading, this, &TutorialSystem::Interrupt);
}

void TutorialSystem::SaveData() const {
    LocalSaveManager::Save(SavedData);
}

void TutorialSystem::OnFrame() {
    if (CurTutActive) CurTutActive->OnUpdate();
    if (pathVfx) pathVfx->NewPath();
}

void TutorialSystem::ActiveTut(E_Tutorial tutId, int step) {
    if (IsCompleteTut(tutId)) return;
    isShowingTutorial = true;
    btnSkip->GetObject().SetActive(tutId == E_Tutorial::Tutorial2);
    btnSkipIntro->GetObject().SetActive(tutId == E_Tutorial::Tutorial1);
    if (auto tutorial = tutorials.find(tutId); tutorial != tutorials.end()) tutorial->second->Active(step);
}

bool TutorialSystem::IsCompleteTut(E_Tutorial tutId) const {
    return !uiTutorial || std::ranges::count(SavedData.tutIds, static_cast<std::int32_t>(tutId)) > 0;
}

void TutorialSystem::CompleteTut(E_Tutorial tutId) {
    isShowingTutorial = false;
    if (IsCompleteTut(tutId)) return;
    SavedData.tutIds.push_back(static_cast<std::int32_t>(tutId));
    SaveData();
}

int TutorialSystem::CurStep() const {
    return CurTutActive ? CurTutActive->CurStep : -1;
}

bool TutorialSystem::HasScreensFor(E_Tutorial tutId) const {
    const auto tutorial = tutorials.find(tutId);
    return tutorial != tutorials.end() && tutorial->second->HasScreens();
}

bool TutorialSystem::KnowsBasics() const {
    return IsCompleteTut(E_Tutorial::Tutorial1) && IsCompleteTut(E_Tutorial::Tutorial2);
}

void TutorialSystem::PlayBasics() {
    if (KnowsBasics()) return;
    // A logout may have left either of them half done.
    tutorials[E_Tutorial::Tutorial1] = std::make_unique<Tutorial1>(*this);
    tutorials[E_Tutorial::Tutorial2] = std::make_unique<Tutorial2>(*this);
    CurTutActive = nullptr;
    ActiveTut(IsCompleteTut(E_Tutorial::Tutorial1) ? E_Tutorial::Tutorial2 : E_Tutorial::Tutorial1, 0);
}

void TutorialSystem::CompleteAll() {
    using enum E_Tutorial;
    for (E_Tutorial tutorial : {Tutorial1, Tutorial2, Tutorial3, Tutorial4, Tutorial5}) CompleteTut(tutorial);
}

void TutorialSystem::HideSkip() const {
    btnSkip->GetObject().SetActive(false);
}

bool TutorialSystem::IsClickTrf(const SceneObject& object) {
    const std::optional<glm::vec2> place = uiInput->HeldAt() ? uiInput->HeldAt() : uiInput->Cursor();
    return place && !uiInput->IsLocked() && std::ranges::count(uiInput->AllHitsAt(*place), &object) > 0;
}

void TutorialSystem::Skip2() {
    SavedData.SkipTut2();
    SaveData();
    Interrupt();
    GameSceneManager::Instance().LoadScene(std::make_shared<SceneLoadParameters>(
        SceneLoadParameters{.SceneType = SceneNameType::MainMenu, .ShowLoadingScreen = true}));
    PostAttributionEvent({.eventName = AttributionCustomEvents::FIRST_COMPLETE_TUTORIAL});
    PostAttributionEvent({.eventName = AttributionCustomEvents::COMPLETE_TUTORIAL});
}

void TutorialSystem::SkipIntro() {
    btnSkipIntro->GetObject().SetActive(false);
    if (CurTutActive && CurTutActive->Id == E_Tutorial::Tutorial1) CurTutActive->Complete();
}

void TutorialSystem::Interrupt() {
    for (const auto& [id, tutorial] : tutorials) tutorial->Interrupt();
    CurTutActive = nullptr;
    uiTutorial->ResetAll();
    uiTutorial->HideFeatures();
    pathVfx->OnReset();
    triggerPos->SetActive(false);
    videoIntro->GetObject().SetActive(false);
    btnSkip->GetObject().SetActive(false);
    btnSkipIntro->GetObject().SetActive(false);
}

} // namespace game
