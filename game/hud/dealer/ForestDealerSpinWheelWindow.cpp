#include "game/hud/dealer/ForestDealerSpinWheelWindow.h"

#include "engine/core/Log.h"
#include "engine/core/Loop.h"
#include "game/content/ContentManager.h"
#include "game/content/rows/ForestDealerData.h"
#include "game/content/rows/GameItem.h"
#include "game/core/events/APIEventManager.h"
#include "game/core/extensions/ExtensionCurrency.h"
#include "game/modes/loot/ForestDealer.h"

namespace game {

void ForestDealerSpinWheelWindow::AddListeners() {
    pickerWheel->onSpinStart.Add(this, &ForestDealerSpinWheelWindow::OnWheelSpinStart);
    pickerWheel->onSpinEnd.Add(this, &ForestDealerSpinWheelWindow::OnWheelSpinEnded);
    buttonSpin->onClick.Add(this, &ForestDealerSpinWheelWindow::OnSpinClicked);
}

void ForestDealerSpinWheelWindow::OnPropertiesSet() {
    pickerWheel->SetPieces(ConvertItems());
    currentSpinTurn = 0;
    txtWon->text.clear();
    AllowSpin(true);
}

std::vector<WheelPiece> ForestDealerSpinWheelWindow::ConvertItems() const {
    std::vector<WheelPiece> pieces;
    if (!Properties().forestDealer) return pieces;
    for (const DealerItem& prize : Properties().forestDealer->Data->DealerItems) {
        const GameItem* item = ContentManager::Instance()->GetGameItem(prize.ItemId);
        pieces.push_back({.icon = item ? item->IconPath : "", .label = item ? item->Name : "", .amount = prize.Amount});
    }
    return pieces;
}

void ForestDealerSpinWheelWindow::OnSpinClicked() {
    AllowSpin(false);
    const std::shared_ptr<ForestDealder> dealer = Properties().forestDealer;
    const DealerItem* prize = dealer ? dealer->GetDealer() : nullptr;
    if (!prize) return Finish();
    engine::Log::Info("random item: {}", prize->Amount);
    pickerWheel->Spin(static_cast<int>(prize - dealer->Data->DealerItems.data()), spinDuration);
}

void ForestDealerSpinWheelWindow::OnWheelSpinStart() {
    if (currentSpinTurn < Properties().spinTurn) ++currentSpinTurn;
}

void ForestDealerSpinWheelWindow::OnWheelSpinEnded(const WheelPiece& prize) {
    txtWon->text = fmt::format("{} +{}", prize.label, ExtensionCurrency::FormatWithCommas(prize.amount));
    if (currentSpinTurn < Properties().spinTurn) return AllowSpin(true);
    engine::Start(CloseLater());
}

engine::Task<> ForestDealerSpinWheelWindow::CloseLater() {
    co_await engine::Delay(delayCloseTime);
    Finish();
}

void ForestDealerSpinWheelWindow::AllowSpin(bool isAllowed) {
    buttonSpin->interactable = isAllowed;
    buttonSpin->GetObject().SetActive(isAllowed);
}

void ForestDealerSpinWheelWindow::Finish() {
    UI_Close();
    APIEventManager::Dispatcher().PostEvent(EventID::OnSpinFinished);
}

} // namespace game
