#pragma once
#include "engine/core/Task.h"
#include "engine/ui/Button.h"
#include "engine/ui/InputField.h"
#include "game/core/SingletonScriptableObject.h"
#include "game/ui/panels/APanel.h"

#include <string>

namespace game {

/// Gift codes that act on the device and never reach the server. An empty one is off; without a prefix all are.
class DeveloperCodes : public SingletonScriptableObject<DeveloperCodes> {
public:
    std::string prefix;                // all of them begin with it
    std::vector<std::string> logCodes; // switch the log on
    std::string markCode, unmarkCode;  // mark the device as a developer's or remove the mark, and quit
    REFLECT(DeveloperCodes, prefix, logCodes, markCode, unmarkCode)

    /// False when the code is one for the server.
    bool Run(const std::string& code) const;
};

/// Exchanges a code for its rewards.
class PanelGiftCode final : public APanel {
public:
    engine::Ref<engine::InputField> ipfCode;
    engine::Ref<engine::Button> btnExchange, btnClose;
    REFLECT_DERIVED(PanelGiftCode, APanel, ipfCode, btnExchange, btnClose)

    void Open() override;
    void OnCreated() override;

private:
    engine::Task<> ProcessExchangeGift();
};

/// A field for a code with a paste button. Nothing redeems its text yet, so no screen shows it.
class RedeemCodePart final : public engine::Component {
public:
    engine::Ref<engine::InputField> inputGiftCode;
    engine::Ref<engine::Button> buttonPasteCode, buttonRedeemCode;
    REFLECT(RedeemCodePart, inputGiftCode, buttonPasteCode, buttonRedeemCode)

    void OnCreated() override;
};

} // namespace game
