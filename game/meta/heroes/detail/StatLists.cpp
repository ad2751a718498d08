/*
 * Writes stats into rows: the cell copies finished texts, while the window is the data source that
 * its grid asks for content.
 */
#include "game/meta/heroes/detail/StatLists.h"

#include "game/content/rows/StatDefinition.h"

namespace game {

void StatListCell::UpdateContent(const LabelledStat& stat) {
    row->SetLabel(stat.label);
    row->SetValue(stat.value);
}

void HeroMoreDetailWindow::OnPropertiesSet() {
    // Properties can be set repeatedly, but the grid is given its source once.
    if (!heroStatListView->IsInitialized()) heroStatListView->Init(*this);
    heroStatListView->RefreshData();
}

void HeroMoreDetailWindow::SetCellData(IModifiedGridListViewItem& cell, int index) {
    auto* row = dynamic_cast<HeroDetailInfoItem*>(&cell);
    if (!row || index >= GetItemCount()) return;
    const Stat& stat = Properties().stats[index];
    row->SetLabel(stat.StatData().CodeName);
    // Seven significant digits without trailing zeros: 12.50 shows as 12.5.
    row->SetValue(fmt::format("{:.7g}", stat.Total()));
}

} // namespace game
