#include "game/widgets/header/HeaderBarComponent.h"

#include "game/backend/models/AccountModels.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/windows/IHeaderBarAppearanceConfig.h"

namespace game {

void HeaderBarComponent::OnCreated() {
    buttonMail->onClick.Add(this, &HeaderBarComponent::OpenMails);
    buttonSettings->onClick.Add(this, &HeaderBarComponent::OpenSettings);
}

void HeaderBarComponent::ReloadData(const DataMyInfo& info) {
    buttonEnergy->SetAmount(info.energy, {.maxValue = energyLimit, .silent = true});
    buttonCoin->SetAmount(info.gold, {.silent = true});
    buttonDiamond->SetAmount(info.gem, {.silent = true});
}

void HeaderBarComponent::SetWindowName(const std::string& name) {
    textWindowName->text = name.substr(0, name.find_last_not_of('\n') + 1); // some bring empty lines along
}

void HeaderBarComponent::ShowAs(const IHeaderBarAppearanceConfig& wish) {
    SetWindowName(wish.HeaderBarWindowName);
    textWindowName->GetObject().SetActive(wish.ShouldHeaderBarShowWindowName);
    buttonBack->GetObject().SetActive(wish.ShouldHeaderBarShowButtonBack);
    tokenBar->SetActive(wish.ShouldHeaderBarShowCurrencyButtons);
    buttonMail->GetObject().SetActive(wish.ShouldHeaderBarShowOptionButtons);
    buttonSettings->GetObject().SetActive(wish.ShouldHeaderBarShowOptionButtons);
    buttonBack->GetObject().Parent()->SetActive(!wish.HideBackButton);
}

void HeaderBarComponent::OpenMails() {
    SpecialExtensionUI::ShowAfPopup(UINameType::MailBoxPopup);
}

void HeaderBarComponent::OpenSettings() {
    SpecialExtensionUI::ShowAfPopup(UINameType::SettingWindow);
}

} // namespace game
