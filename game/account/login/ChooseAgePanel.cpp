#include "game/account/login/ChooseAgePanel.h"

namespace game {

void ChooseAgePanel::OnCreated() {
    sliderAge->onValueChanged.Add(this, &ChooseAgePanel::ShowAge);
    btnConfirm->onClick.Add(this, &ChooseAgePanel::Confirm);
}

void ChooseAgePanel::OpenChooseAge(std::function<void()> callBack) {
    Open();
    ShowAge(sliderAge->Value());
    OnConfirm = std::move(callBack);
}

void ChooseAgePanel::Confirm() {
    Close();
    if (OnConfirm) OnConfirm();
}

} // namespace game
