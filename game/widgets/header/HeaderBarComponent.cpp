/*
 * Sets the texts, amounts and visibility of the header bar, without deciding when they change. An
 * owner passes in the player's data through `ReloadData` and a window's wishes through `ShowAs`,
 * which spreads them over the single switches. Mail and settings clicks are handled here, while
 * those on the currencies and the back button are exposed as events for the owner.
 */
#include "game/widgets/header/HeaderBarComponent.h"

#include "game/backend/models/AccountModels.h"
#include "game/core/UINameType.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/windows/IHeaderBarAppearanceConfig.h"

namespace game {

void HeaderBarComponent::OnCreated() {
    buttonMail->onClick.Add(this, &HeaderBarComponent::OpenMails);
    buttonSettings->onClick.Add(this, &HeaderBarComponent::OpenSettings);
}

void HeaderBarComponent::ReloadData(const DataMyInfo& info, const Amounts& amounts) {
    // A limit that the caller left out stays empty and is passed on like that.
    buttonEnergy->SetAmount(info.energy, {.maxValue = amounts.energyLimit, .silent = amounts.silent});
    buttonCoin->SetAmount(info.gold, {.maxValue = amounts.coinLimit, .silent = amounts.silent});
    buttonDiamond->SetAmount(info.gem, {.maxValue = amounts.gemLimit, .silent = amounts.silent});
}

void HeaderBarComponent::SetWindowName(const std::string& name) {
    // For "Shop" followed by two line breaks the last other character is at 3, so 4 characters
    // remain. If there is none, `npos + 1` wraps to 0 and the title becomes empty.
    textWindowName->text = name.substr(0, name.find_last_not_of('\n') + 1); // some bring empty lines along
}

// The back button hangs on two switches, its own and that of the block around it. `HideBackButton`
// turns off the block, so it wins over `ShouldHeaderBarShowButtonBack`.
void HeaderBarComponent::ShowAs(const IHeaderBarAppearanceConfig& wish) {
    SetWindowName(wish.HeaderBarWindowName);
    ShouldShowWindowName(wish.ShouldHeaderBarShowWindowName);
    ShouldShowButtonBack(wish.ShouldHeaderBarShowButtonBack);
    ShouldShowCurrencyButtons(wish.ShouldHeaderBarShowCurrencyButtons);
    ShouldShowOptionButtons(wish.ShouldHeaderBarShowOptionButtons);
    TurnOnBackButton(!wish.HideBackButton);
}

void HeaderBarComponent::ShouldShowWindowName(bool isShown) {
    textWindowName->GetObject().SetActive(isShown);
}

void HeaderBarComponent::ShouldShowButtonBack(bool isShown) {
    buttonBack->GetObject().SetActive(isShown);
}

void HeaderBarComponent::ShouldShowCurrencyButtons(bool isShown) {
    tokenBar->SetActive(isShown);
    textWindowName->style = isShown ? "heading" : "title"; // alone it is as large as on other pages
}

void HeaderBarComponent::ShouldShowOptionButtons(bool isShown) {
    buttonMail->GetObject().SetActive(isShown);
    buttonSettings->GetObject().SetActive(isShown);
    // Stays hidden whatever the window asks for.
    buttonHelp->GetObject().SetActive(false);
}

void HeaderBarComponent::TurnOnBackButton(bool isOn) {
    // Switches the parent, so the button's own state is kept for when the block returns.
    buttonBack->GetObject().Parent()->SetActive(isOn);
}

void HeaderBarComponent::OpenMails() {
    SpecialExtensionUI::ShowAfPopup(UINameType::MailBoxPopup);
}

void HeaderBarComponent::OpenSettings() {
    SpecialExtensionUI::ShowAfPopup(UINameType::SettingWindow);
}

} // namespace game
