#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "game/ui/panels/APanel.h"

#include <functional>

namespace game {

/// Asks how old the player is.
class ChooseAgePanel final : public APanel {
public:
    engine::Ref<engine::Slider> sliderAge;
    engine::Ref<engine::Text> txtAge;
    engine::Ref<engine::Button> btnConfirm;
    REFLECT_DERIVED(ChooseAgePanel, APanel, sliderAge, txtAge, btnConfirm)

    std::function<void()> OnConfirm;

    void OpenChooseAge(std::function<void()> callBack);

    void OnCreated() override;

private:
    void ShowAge(float age) { txtAge->SetNumber(static_cast<int>(age)); }
    void Confirm();
};

} // namespace game
