#pragma once
#include "engine/core/Component.h"
#include "game/ui/widgets/CurrencyButton.h"

#include <memory>

namespace game {

class MyInfoViewModel;

/// The player's energy and tokens, within a window that hides the header bar's own.
class WindowHeaderBar final : public engine::Component {
public:
    engine::Ref<CurrencyButton> buttonZizeveva;
    engine::Ref<CurrencyButton> buttonEnergy;
    REFLECT(WindowHeaderBar, buttonZizeveva, buttonEnergy)

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void Reload();
    void BuyEnergy();

    std::shared_ptr<MyInfoViewModel> shownInfo; // of the login that it shows
};

} // namespace game
