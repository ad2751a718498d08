#include "game/hud/cheats/ActionPhaseCheatUI.h"

#include "game/backend/core/APIManager.h"
#include "game/combat/core/units/ChampionCharacter.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/events/RunEventData.h"

using namespace engine;

namespace game {

void ActionPhaseCheatUI::OnStarted() {
    if (!APIManager::Config().forceDev) return Destroy(&GetObject());

    buttonActiveCheat->onClick.Add(this, &ActionPhaseCheatUI::ToggleCheats);
    buttonConfig->onClick.Add(this, [this] { ShowConfig(!isShowConfig); });
    buttonSave->onClick.Add(this, [this] { ShowConfig(false); });
    buttonReload->onClick.Add(this, [] { APIEventManager::Dispatcher().PostEvent(EventID::CheatReloadLevel); });
    buttonNextLevel->onClick.Add(this, [] { APIEventManager::Dispatcher().PostEvent(EventID::CheatNextLevel); });
    buttonGodModeCheat->onClick.Add(this, &ActionPhaseCheatUI::ToggleGodMode);
    for (const Tab& tab : tabs) tab.toggle->onValueChanged.Add(this, [this](bool) { OnToggleGroupChanged(); });
    APIEventManager::Dispatcher().RegisterListener(EventID::CreateChampion, this,
                                                   &ActionPhaseCheatUI::OnChampionCreated);
}

void ActionPhaseCheatUI::ToggleCheats() {
    cheatActivated = !cheatActivated;
    contentCheatButtonHolder->SetActive(cheatActivated);
    textActiveCheat->text = cheatActivated ? "Hide" : "Cheat";
    if (!cheatActivated) ShowConfig(false);
}

void ActionPhaseCheatUI::ShowConfig(bool isShown) {
    isShowConfig = isShown;
    contentPanelHolder->SetActive(isShown);
}

void ActionPhaseCheatUI::ToggleGodMode() {
    AttackableUnit* hero = localCharacterVariable->Value().Get();
    if (hero) hero->GodMode = !hero->GodMode;
    ShowGodMode(hero && hero->GodMode);
}

void ActionPhaseCheatUI::ShowGodMode(bool isOn) {
    textGodMode->text = isOn ? "on" : "off";
}

void ActionPhaseCheatUI::OnChampionCreated(const CreateChampionEventData& created) {
    if (created.isLocalPlayer) ShowGodMode(created.champion->GodMode);
}

void ActionPhaseCheatUI::OnToggleGroupChanged() {
    for (const Tab& tab : tabs) tab.panel->SetActive(tab.toggle->IsOn());
}

} // namespace game
