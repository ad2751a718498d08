#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/hud/BattleWindowProperties.h"
#include "game/widgets/kit/PickerWheel.h"

namespace game {

/// The forest dealer's prize wheel. After its last spin it closes and posts `EventID::OnSpinFinished`.
class ForestDealerSpinWheelWindow final : public engine::WindowController<ForestDealerSpinWheelWindowProperties> {
public:
    engine::Ref<PickerWheel> pickerWheel;
    engine::Ref<engine::Button> buttonSpin;
    engine::Ref<engine::Text> txtWon; // the last prize
    float spinDuration = 1.8f;        // seconds
    float delayCloseTime = 1.5f;      // seconds in which the last prize stays in sight
    REFLECT_DERIVED(ForestDealerSpinWheelWindow, WindowScreen, pickerWheel, buttonSpin, txtWon, spinDuration,
                    delayCloseTime)

    void AddListeners() override;
    void OnPropertiesSet() override;

private:
    std::vector<WheelPiece> ConvertItems() const;
    void OnSpinClicked();
    void OnWheelSpinStart();
    void OnWheelSpinEnded(const WheelPiece& prize);
    engine::Task<> CloseLater();
    void AllowSpin(bool isAllowed);
    void Finish();

    int currentSpinTurn = 0; // spins begun in this opening
};

} // namespace game
