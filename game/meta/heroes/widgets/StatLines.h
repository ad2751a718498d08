#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiRect.h"
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"

#include <span>
#include <vector>

namespace game {

struct EquipmentDataModel;

/// None when the list has no stat of that id.
const Stat* FindStat(std::span<const Stat> stats, int id);

/// What a level of a piece of equipment gives, with the share that its rarity adds.
std::vector<StatModifier> EquipStatsAt(const EquipLevelUpData& level, int rarity, int equipment);

/// A value as it is, and as it will be after an upgrade.
class HeroUpgradeStatItem final : public engine::Component {
public:
    engine::Ref<engine::Text> txtCurStat, txtNextStat;
    int idStat = 0;
    engine::Ref<engine::SceneObject> partNextStat;
    engine::Ref<engine::Image> icnNextLevel;
    std::string change = "arrow-up-bold", notChange = "arrow-right"; // its sprites
    REFLECT(HeroUpgradeStatItem, txtCurStat, txtNextStat, idStat, partNextStat, icnNextLevel, change, notChange)

    void SetCurStat(const Stat& stat) { txtCurStat->text = stat.BaseValueFormat(); }
    void SetNextStat(const Stat& stat, bool isChanged);
    void SetCurLevel(int level) { SetCurLevel(fmt::format("Level {}", level)); }
    void SetNextLevel(int level) { SetNextLevel(fmt::format("Level {}", level)); }
    void SetCurLevel(std::string text) { txtCurStat->text = std::move(text); }
    void SetNextLevel(std::string text) { txtNextStat->text = std::move(text); }
    void ActiveNextStat(bool isShown) { partNextStat->SetActive(isShown); }
};

/// One line of `PartEquipStat`.
class EquipStat final : public engine::Component {
public:
    engine::Ref<engine::Text> txtStat;
    engine::Ref<engine::SceneObject> icnLevelUp;
    engine::Ref<engine::UiRect> icnDeco; // runs across `icnLevelUp`
    REFLECT(EquipStat, txtStat, icnLevelUp, icnDeco)

    void Show(const std::string& text);
    void AnimLevelUp();

private:
    void Rest();
};

/// The stats of a piece of equipment, and what its next level adds.
class PartEquipStat final : public engine::Component {
public:
    engine::Ref<engine::SceneObject> container; // its first child is the pattern of the lines
    engine::Ref<engine::UiRect> scrollRect;
    REFLECT(PartEquipStat, container, scrollRect)

    void Init(const EquipmentDataModel& item, const EquipLevelUpData& level, const EquipLevelUpData* nextLevel);
    /// Adds the row's bonuses below what is shown.
    void SetUniqueEquipStat(const EquipmentData& row);
    void SetLayout(bool isRarityUnlock) { scrollRect->SetHeight(isRarityUnlock ? 140 : 330); }
    void LevelUpAnim();

private:
    void AddLine(const std::string& now, const std::string& gain);
    void ShowLines();

    std::vector<std::string> lines;
};

} // namespace game
