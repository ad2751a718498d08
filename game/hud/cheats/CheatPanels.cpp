#include "game/hud/cheats/CheatPanels.h"

#include "engine/assets/Instantiate.h"
#include "engine/data/Numbers.h"
#include "game/combat/core/buffs/CharacterBuffs.h"
#include "game/combat/core/units/AttackableUnit.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/CameraSettings.h"
#include "game/content/rows/CharacterData.h"
#include "game/content/rows/DungeonThemeConfig.h"
#include "game/content/rows/EquipmentData.h"
#include "game/content/rows/LevelMapConfig.h"
#include "game/core/events/APIEventManager.h"
#include "game/presentation/camera/CameraController.h"
#include "game/world/map/CheatData.h"

using namespace engine;

namespace game {

void CheatListPanel::Fill(ToggleGroup& group, const std::vector<Choice>& choices, std::optional<int> preselected,
                          const std::function<void(int id)>& apply) {
    for (const Choice& choice : choices) {
        CheatToggle& entry = Instantiate(*togglePrefab, &group.GetObject());
        entry.GetObject().SetActive(true);
        entry.label->text = choice.label;
        entry.toggle->SetGroup(&group);
        entry.toggle->SetOnSilently(choice.id == preselected);
        entry.toggle->onValueChanged.Add(this, [apply, id = choice.id](bool isOn) {
            if (isOn) apply(id);
        });
    }
}

void CameraCheatPanel::OnCreated() {
    std::vector<Choice> choices{{none, "None"}};
    for (const CameraSettings* row : ContentManager::Instance()->GetCameraSettings()) {
        choices.push_back({row->CameraID, fmt::format("Setting: {}  {}", row->CameraID, row->Note)});
    }
    const CameraController* camera = CameraController::TryInstance();
    const CameraSettings* current = camera ? camera->CurrentSettings() : nullptr;
    Fill(*cameras, choices, current ? std::optional(current->CameraID) : std::nullopt, [](int id) {
        cheatData->UseOverrideCameraConfig = id != none;
        if (id != none) cheatData->OverrideCameraConfigId = id;
    });
}

void CreepCheatPanel::OnCreated() {
    std::vector<Choice> choices;
    for (const CharacterData* row : ContentManager::Instance()->Storage.CharacterDatas.Rows()) {
        choices.push_back({row->CharID, row->CharacterName});
    }
    Fill(*melee, choices, {}, [](int id) { cheatData->MeleeCreepIDShouldSpawn = id; });
    Fill(*ranged, choices, {}, [](int id) { cheatData->RangedCreepIDShouldSpawn = id; });
}

void HeroCheatPanel::OnCreated() {
    const ContentManager& content = *ContentManager::Instance();
    std::vector<Choice> characters;
    for (const CharacterData* row : content.Storage.CharacterDatas.Rows()) {
        characters.push_back({row->CharID, "Character: " + row->CharacterName});
    }
    Fill(*heroes, characters, currentCharacterIdVariable->Value(),
         [this](int id) { currentCharacterIdVariable->SetValue(id); });

    std::vector<Choice> pieces{{none, "Weapon: none"}};
    for (const EquipmentData* row : content.GetAllEquipmentData()) pieces.push_back({row->ID, "Weapon: " + row->Name});
    Fill(*weapons, pieces, currentWeaponIdVariable->Value(), [this](int id) { currentWeaponIdVariable->SetValue(id); });
}

void LevelCheatPanel::OnCreated() {
    const ContentDataStorage& rows = ContentManager::Instance()->Storage;
    auto unlessNone = [](int id) { return id == none ? std::nullopt : std::optional(id); };

    std::vector<Choice> levels{{none, "None"}};
    for (const LevelMapConfig* row : rows.LevelMapConfigs.Rows()) {
        levels.push_back({row->MapID, fmt::format("Map: {}", row->MapID)});
    }
    Fill(*maps, levels, {}, [unlessNone](int id) { cheatData->OverrideLevelID = unlessNone(id); });

    std::vector<Choice> looks{{none, "None"}};
    for (const DungeonThemeConfig* row : rows.DungeonThemeConfigs.Rows()) {
        looks.push_back({row->ID, fmt::format("Theme: {} {}", row->ID, row->Name)});
    }
    Fill(*themes, looks, {}, [unlessNone](int id) { cheatData->OverrideThemeID = unlessNone(id); });
}

void ModConfigPanel::OnCreated() {
    auto connect = [this](Toggle& toggle, bool AttackableUnit::* flag) {
        toggle.onValueChanged.Add(this, [this, flag](bool isOn) {
            if (AttackableUnit* hero = localCharacterVariable->Value().Get()) hero->*flag = isOn;
        });
    };
    connect(*toggleGodMode, &AttackableUnit::GodMode);
    connect(*toggleOneShot, &AttackableUnit::OneShotKill);
    connect(*toggleUnlimitedBullet, &AttackableUnit::UnlimitedSpellBullet);
    buttonAddBuff->onClick.Add(this, &ModConfigPanel::AddBuff);
    buttonGoToLevel->onClick.Add(this, &ModConfigPanel::GoToLevel);
}

void ModConfigPanel::AddBuff() {
    AttackableUnit* hero = localCharacterVariable->Value().Get();
    const std::optional<int> buff = ParseNumber<int>(inputBuffId->GetText());
    if (hero && buff) hero->CharacterBuff()->AddBuff(*buff, hero, *hero);
}

void ModConfigPanel::GoToLevel() {
    const std::optional<int> level = ParseNumber<int>(inputLevel->GetText());
    if (level) APIEventManager::Dispatcher().PostEvent(EventID::CheatGoToLevel, *level);
}

} // namespace game
