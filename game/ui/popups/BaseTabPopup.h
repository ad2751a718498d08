#pragma once
#include "engine/ui/Toggle.h"
#include "game/backend/core/Refresher.h"
#include "game/ui/views/BaseFetchPanel.h"

#include <vector>

namespace game {

/// Base of popups with tabs. In the layout the toggles stand in one group and each shows its panel (`onMark`).
class BaseTabPopup : public engine::Component {
public:
    engine::Ref<engine::ToggleGroup> toggleTabs;
    std::vector<engine::Ref<BaseFetchPanel>> panels; // one for each tab
    REFLECT(BaseTabPopup, toggleTabs, panels)

    void OnStarted() override;

protected:
    /// A tab was turned to.
    virtual void OnTabClick(engine::Toggle& toggle);

private:
    engine::Task<> Load(BaseFetchPanel& panel);

    engine::Ref<BaseFetchPanel> shown;
    Refresher refresher{*this, [this] { return shown ? shown->Fetch() : engine::Task<>(); }, Refresher::OnFailure::Log};
};

} // namespace game
