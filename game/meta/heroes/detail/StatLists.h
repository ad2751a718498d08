/*
 * Declares two ways to list stats. StatList scrolls through finished label and value texts, which
 * its owner passes in, whereas HeroMoreDetailWindow keeps the stats in its window properties and
 * formats a row when the grid asks for it.
 */
#pragma once
#include "engine/screens/ItemList.h"
#include "engine/screens/ScreenController.h"
#include "engine/ui/Button.h"
#include "game/content/RowTypes.h"
#include "game/content/Stat.h"
#include "game/widgets/cells/HeroDetailInfoItem.h"

namespace game {

// Either text may stay empty: HeroItemDetailTray puts a whole bonus line into the label and sets
// no value.
struct LabelledStat {
    std::string label, value;
};

class StatListCell final : public engine::ItemCell<LabelledStat> {
public:
    engine::Ref<HeroDetailInfoItem> row;
    REFLECT_DERIVED(StatListCell, ListCell, row)

    void UpdateContent(const LabelledStat& stat) override;
};

/// Scrolls through stats, one in a row.
class StatList final : public engine::ItemList<LabelledStat> {
public:
    // Reflects fields of the base list, since it has none of its own.
    REFLECT_DERIVED(StatList, RecyclingList, cellPrefab, cellSize)
};

struct HeroMoreDetailWindowProperties : engine::WindowProperties {
    std::vector<const SpellData*> spells; // not shown
    std::vector<Stat> stats;
};

/// Lists the totals of stats by their code names.
class HeroMoreDetailWindow final : public engine::WindowController<HeroMoreDetailWindowProperties>,
                                   public IModifiedGridListViewDatasource {
public:
    engine::Ref<engine::Button> buttonClose;
    engine::Ref<ModifiedGridListView> heroStatListView;
    REFLECT_DERIVED(HeroMoreDetailWindow, WindowScreen, buttonClose, heroStatListView)

    void AddListeners() override { buttonClose->onClick.Add(this, &HeroMoreDetailWindow::UI_Close); }
    void OnPropertiesSet() override;

    // Read from the properties at each call, so a change to them needs a grid refresh, which
    // OnPropertiesSet does.
    int GetItemCount() override { return static_cast<int>(Properties().stats.size()); }
    void SetCellData(IModifiedGridListViewItem& cell, int index) override;
};

} // namespace game
