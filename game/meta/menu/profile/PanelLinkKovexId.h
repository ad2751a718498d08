#pragma once
#include "game/account/login/LoginKovexIDPanel.h"

namespace game {

/// Ties a guest's game to an account of the maker. After a failure nobody stays signed in to that account.
class PanelLinkKovexId final : public APanel {
public:
    engine::Ref<engine::Button> buttonClose;
    engine::Ref<LoginKovexIDPanel> panelLoginKovexID;
    REFLECT_DERIVED(PanelLinkKovexId, APanel, buttonClose, panelLoginKovexID)

    engine::Event<> OnLoginKovexIDSuccess;

    void OnCreated() override;
    void Open() override;

private:
    engine::Task<> ProcessCheckLinkKovex(std::string token);
};

} // namespace game
