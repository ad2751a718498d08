#pragma once
#include "engine/core/SceneObject.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/ui/widgets/CurrencyButton.h"

namespace game {

struct DataMyInfo;
struct IHeaderBarAppearanceConfig;

/// The parts of the header bar.
class HeaderBarComponent final : public engine::Component {
public:
    engine::Ref<CurrencyButton> buttonEnergy;
    engine::Ref<CurrencyButton> buttonDiamond;
    engine::Ref<CurrencyButton> buttonCoin;
    engine::Ref<engine::SceneObject> tokenBar; // around the three
    engine::Ref<engine::Button> buttonHelp;    // hidden: there is no help to open
    engine::Ref<engine::Button> buttonMail;
    engine::Ref<engine::Button> buttonSettings;
    engine::Ref<engine::Button> buttonBack; // has a block of its own
    engine::Ref<engine::SceneObject> mailNotification;
    engine::Ref<engine::Text> textWindowName;
    REFLECT(HeaderBarComponent, buttonEnergy, buttonDiamond, buttonCoin, tokenBar, buttonHelp, buttonMail,
            buttonSettings, buttonBack, mailNotification, textWindowName)

    engine::Event<>& onGemClick() { return buttonDiamond->onAddClicked(); }
    engine::Event<>& onCoinClick() { return buttonCoin->onAddClicked(); }
    engine::Event<>& onEnergyClick() { return buttonEnergy->onAddClicked(); }
    engine::Event<>& onBackClick() { return buttonBack->onClick; }

    struct Amounts {
        std::optional<int> energyLimit, coinLimit, gemLimit; // shown as full
        bool silent = false;                                 // without counting up or down
    };
    void ReloadData(const DataMyInfo& info, const Amounts& amounts);
    void ShowAs(const IHeaderBarAppearanceConfig& wish);

    void ShouldShowWindowName(bool isShown);
    void ShouldShowButtonBack(bool isShown);
    void ShouldShowCurrencyButtons(bool isShown);
    void ShouldShowOptionButtons(bool isShown);
    /// The block that the back button stands in.
    void TurnOnBackButton(bool isOn);
    /// For windows that learn their title late.
    void SetWindowName(const std::string& name);
    void ShowMailNotification(bool isShown) { mailNotification->SetActive(isShown); }

    void OnCreated() override;

private:
    void OpenMails();
    void OpenSettings();
};

} // namespace game
