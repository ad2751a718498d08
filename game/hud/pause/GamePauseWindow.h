#pragma once
#include "engine/screens/RecyclingList.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/hud/BattleWindowProperties.h"
#include "game/widgets/kit/Stars.h"

#include <span>

namespace game {

/// One collected power-up in the pause window.
class SkillAvailableItem final : public engine::Component {
public:
    engine::Ref<engine::Image> skillImage, buffTypeImage;
    std::string defaultIcon = "help"; // stands in for a picture that is missing
    engine::Ref<Stars> stars;
    engine::Ref<engine::Button> button;
    REFLECT(SkillAvailableItem, skillImage, buffTypeImage, defaultIcon, stars, button)

    const DungeonBuffConfig* BuffConfig = nullptr;

    void SetData(const DungeonBuffConfig& powerUp);
};

class SkillAcquiredRow final : public engine::ListCell {
public:
    std::vector<engine::Ref<SkillAvailableItem>> items;
    REFLECT(SkillAcquiredRow, items)

    engine::Event<const DungeonBuffConfig&> onSelect;

    /// Slots without a power-up are hidden.
    void SetData(std::span<const DungeonBuffConfig* const> powerUps);

    void OnCreated() override;
};

/// Shows the power-ups of a paused run, and lets the player go on or leave.
class GamePauseWindow final : public engine::WindowController<GamePauseWindowProperties>, public engine::IListSource {
public:
    engine::Ref<engine::Button> buttonContinue, buttonExit;
    engine::Ref<engine::RecyclingList> skillList;
    engine::Ref<SkillAcquiredRow> skillRowPrefab;
    engine::Ref<engine::SceneObject> emptyHint; // in place of a list without power-ups
    float skillItemCellSize = 200;              // the height of a row
    int skillPerRow = 7;
    REFLECT_DERIVED(GamePauseWindow, WindowScreen, buttonContinue, buttonExit, skillList, skillRowPrefab, emptyHint,
                    skillItemCellSize, skillPerRow)

    /// Leaves out the earlier steps of every chain of upgrades, and keeps the order.
    static std::vector<const DungeonBuffConfig*> HighestSteps(std::vector<const DungeonBuffConfig*> collected);

    void AddListeners() override;
    void OnPropertiesSet() override;
    void OnBackKey() override { buttonContinue->Click(); }

    int GetNumberOfCells(engine::RecyclingList&) override;
    float GetCellViewSize(engine::RecyclingList&, int) override { return skillItemCellSize; }
    engine::ListCell& GetCellView(engine::RecyclingList& list, int index, int cellIndex) override;
    void OnCellMade(engine::RecyclingList&, engine::ListCell& cell) override;

private:
    void OnContinueClicked();
    void OnExitClicked();
    void OnSelectBuff(const DungeonBuffConfig& powerUp);

    std::vector<const DungeonBuffConfig*> shownBuffs;
};

} // namespace game
