#pragma once
#include "engine/assets/Variables.h"
#include "engine/core/Event.h"
#include "engine/data/OrderedMap.h"
#include "engine/data/Vectors.h"
#include "game/backend/models/ShopModels.h"
#include "game/core/ResetHooks.h"
#include "game/core/SingletonScriptableObject.h"
#include "game/core/events/InventoryEventData.h"

#include <memory>
#include <string>
#include <vector>

// What one scene chooses and the next one needs. These assets keep their values for as long as the game runs, and none
// of them is saved.

namespace game {

struct DungeonGameModel;

/// The tower and floor that the floor window hands to the battle.
class ScriptableAdventureGameData : public SingletonScriptableObject<ScriptableAdventureGameData>,
                                    public IResetOnStartPlay,
                                    public IResetOnBuild {
public:
    std::string description;
    REFLECT(ScriptableAdventureGameData, description)

    bool IsPlayAgain = false; // the run was started from a result window
    engine::Event<int> onAdventureIdChanged, onSelectedStartLevelChanged;

    int SelectedAdventureID() const { return selectedAdventureID; }
    void SetSelectedAdventureID(int id) {
        if (std::exchange(selectedAdventureID, id) != id) onAdventureIdChanged.Post(id);
    }
    int SelectedStartLevel() const { return selectedStartLevel; }
    void SetSelectedStartLevel(int floor) {
        if (std::exchange(selectedStartLevel, floor) != floor) onSelectedStartLevelChanged.Post(floor);
    }
    /// Announces nothing.
    void Clear() {
        IsPlayAgain = false;
        selectedAdventureID = selectedStartLevel = 0;
    }
    void ResetOnStartPlay() override { Clear(); }
    void ResetOnBuild() override { Clear(); }

private:
    int selectedAdventureID = 0;
    int selectedStartLevel = 0;
};

/// What the floor window shows when the player comes back from a tower.
class ScriptableAdventureLayout1WindowData : public SingletonScriptableObject<ScriptableAdventureLayout1WindowData>,
                                             public IResetOnStartPlay,
                                             public IResetOnBuild {
public:
    enum class ShowType { Normal, ShowError, ShowRewards };
    enum class ShowErrorType { NotEnoughPlayTurn, NotEnoughResources };

    REFLECT(ScriptableAdventureLayout1WindowData)

    ShowType showType{};
    ShowErrorType showErrorType{};
    engine::OrderedMap<int, int> collectedGameItemReward;      // amounts by content id
    std::vector<std::pair<int, int>> collectedEquipmentReward; // content id and rarity of each piece

    void Clear() {
        showType = ShowType::Normal;
        collectedGameItemReward.clear();
        collectedEquipmentReward.clear();
    }
    void ResetOnStartPlay() override { Clear(); }
    void ResetOnBuild() override { Clear(); }
};

/// A dungeon, its difficulty and the server's record of a run in it.
class ScriptableDungeonGameData : public SingletonScriptableObject<ScriptableDungeonGameData> {
public:
    int selectedDungeonID = 0;
    int selectedDungeonDifficult = 0;
    std::string description;
    REFLECT(ScriptableDungeonGameData, selectedDungeonID, selectedDungeonDifficult, description)

    std::shared_ptr<DungeonGameModel> DungeonGameData;
    engine::Event<int> onDungeonIdChanged, onDungeonDifficultChanged;
};

/// A shop catalogue that ships with the app, for trying out the shop without a server.
class ScriptableShopFakeData : public engine::DataAsset, public ShopListDataModel {
public:
    REFLECT_DERIVED(ScriptableShopFakeData, ShopListDataModel)
};

/// Pictures of a hero for the result screen, by path, and where they are anchored.
class ScriptableGameResultCharacterImageSettings : public engine::DataAsset {
public:
    std::string victoryImage, loseImage;
    glm::vec2 victoryAnchorPosition{0}, loseAnchorPosition{0};
    REFLECT(ScriptableGameResultCharacterImageSettings, victoryImage, loseImage, victoryAnchorPosition,
            loseAnchorPosition)
};

class ChangeEquipmentGameEvent : public engine::EventAsset<ChangeEquipEventData> {
public:
    REFLECT(ChangeEquipmentGameEvent)
};

} // namespace game
