#pragma once
#include "engine/ui/Button.h"
#include "game/ui/panels/APanel.h"

namespace game {

/// The terms, which a player accepts once on each device.
class TermPolicyPanel final : public APanel {
public:
    engine::Ref<engine::Button> btnAccept;
    REFLECT_DERIVED(TermPolicyPanel, APanel, btnAccept)

    void OnCreated() override;

private:
    void Accept();
};

} // namespace game
