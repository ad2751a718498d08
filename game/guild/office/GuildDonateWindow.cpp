/*
 * Lets the player choose an amount of gems or gold by typing, by tapping or holding plus and
 * minus, or by jumping to the smallest or largest amount. All these ways end in OnSetDonateAmount,
 * which stores the amount and redraws the texts, including the trophies it would bring. The limits
 * come from the window's properties and depend on the current tab. The donate button closes the
 * window and passes the amount to the opener's callback.
 */
#include "game/guild/office/GuildDonateWindow.h"

#include "engine/core/Time.h"
#include "engine/data/Numbers.h"

#include <algorithm>

using namespace engine;

namespace game {

static constexpr float holdTimeTrigger = 0.5f; // seconds after which a press repeats
static constexpr float repeatDelays[] = {1, 1, 0.5f, 0.25f, 0.1f, 0.05f, 0.025f, 0.01f, 0.001f}; // the last one stays

void GuildDonateWindow::AddListeners() {
    tabBar->InitializeTabs();
    tabBar->onSelectTab.Add(this, &GuildDonateWindow::OnTabSelect);
    textCurrentDonateAmount->onEndEdit.Add(this, &GuildDonateWindow::OnTextAmountEdited);
    buttonMinus->onClick.Add(this, [this] { StepOnTap(-1); });
    buttonPlus->onClick.Add(this, [this] { StepOnTap(1); });
    buttonBackward->onClick.Add(this, [this] { OnSetDonateAmount(PriceOfTrophy()); });
    buttonForward->onClick.Add(this, [this] { OnSetDonateAmount(MaxDonateAmount()); });
    buttonDonate->onClick.Add(this, &GuildDonateWindow::OnDonateClicked);
    btnClose->onClick.Add(this, &GuildDonateWindow::UI_Close);
}

void GuildDonateWindow::OnPropertiesSet() {
    buttonDonate->GetObject().SetActive(Properties().canDonate);
    donateLimitObject->SetActive(!Properties().canDonate);
    tabBar->SelectTab(Properties().selectedTab, false);
    OnTabSelect(Properties().selectedTab);
}

void GuildDonateWindow::OnTabSelect(int index) {
    currentTab = static_cast<TabName>(index);
    textTitle->text = IsGemTab() ? "Gem Donate" : "Gold Donate";
    gemIcon->SetActive(IsGemTab());
    coinIcon->SetActive(!IsGemTab());
    OnSetDonateAmount(PriceOfTrophy());
}

int GuildDonateWindow::PriceOfTrophy() const {
    return IsGemTab() ? Properties().minimumGemRequired : Properties().minimumCoinRequired;
}

int GuildDonateWindow::MaxDonateAmount() const {
    // With 50 trophies a day, 20 already donated and a price of 10, the most is 300. Having
    // donated more than the limit gives 0, not a negative amount.
    return std::max(Properties().maximumTrophies - Properties().donatedTrophies, 0) * PriceOfTrophy();
}

// The amount

void GuildDonateWindow::OnSetDonateAmount(int amount) {
    currentDonateAmount = amount;
    // Only whole trophies count: 25 at a price of 10 makes 2. A price of 0 must not be divided by.
    const int trophies = PriceOfTrophy() > 0 ? amount / PriceOfTrophy() : 0;
    textDonateAmountTicket->SetNumber(amount);
    textTrophies->text = fmt::format("{}/{}", trophies + Properties().donatedTrophies, Properties().maximumTrophies);
    textCurrentDonateAmount->SetTextSilently(std::to_string(amount));
}

/// Any amount can be typed; the next step brings it back between the limits.
void GuildDonateWindow::OnTextAmountEdited(const std::string& text) {
    OnSetDonateAmount(std::max(ParseNumber<int>(text).value_or(0), 0));
}

void GuildDonateWindow::AddDonateAmount(int sign) {
    // Summed in 64 bits, since a typed amount may be close to the limit of int.
    const std::int64_t sum = std::int64_t{currentDonateAmount} + sign * PriceOfTrophy();
    const int most = MaxDonateAmount();
    // With a price of 10 and a most of 300, plus turns 25 into 35 and 5000 into 300, and minus
    // turns 10 into 10. A most of 0 is handled apart because clamp needs a lower bound no greater
    // than the upper one.
    OnSetDonateAmount(most == 0 ? 0 : static_cast<int>(std::clamp<std::int64_t>(sum, PriceOfTrophy(), most)));
}

void GuildDonateWindow::StepOnTap(int sign) {
    // A longer press has already stepped in OnFrame, so its click adds nothing. This relies on the
    // click arriving before OnFrame sees the release and resets heldTime.
    if (heldTime < holdTimeTrigger) AddDonateAmount(sign);
}

void GuildDonateWindow::OnFrame() {
    // Both buttons pressed together cancel out and count as none.
    const int sign = static_cast<int>(buttonPlus->IsPressed()) - static_cast<int>(buttonMinus->IsPressed());
    if (std::exchange(heldSign, sign) != sign) {
        heldTime = 0;
        repeats = 0;
        nextStepTime = holdTimeTrigger;
    }
    if (sign == 0) return;
    heldTime += Time::Delta();
    if (heldTime < nextStepTime) return;
    AddDonateAmount(sign);
    // A press steps at about 0.5 s, then 1.5, 2.5, 3 and 3.25 s. There is at most one step a
    // frame, so the shortest delays are bounded by the frame rate.
    nextStepTime = heldTime + repeatDelays[std::min<std::size_t>(repeats++, std::size(repeatDelays) - 1)];
}

void GuildDonateWindow::OnDonateClicked() {
    // The callback and the amount are copied first, so the donation doesn't depend on the window
    // after it closes.
    const auto donate = IsGemTab() ? Properties().onGemDonate : Properties().onGoldDonate;
    const int amount = currentDonateAmount;
    UI_Close();
    if (donate) donate(amount);
}

} // namespace game
