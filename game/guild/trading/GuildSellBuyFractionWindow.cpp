#include "game/guild/trading/GuildSellBuyFractionWindow.h"

#include "engine/core/Log.h"
#include "engine/data/Numbers.h"
#include "engine/data/TextFormat.h"
#include "game/backend/core/Failures.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/sdk/SdkGuildHelper.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"
#include "game/ui/popups/ConfirmPopup.h"

#include <utility>

using engine::Task;

namespace game {
namespace {

Task<FractionsPriceData> KnownQuote(FractionsPriceData quote) {
    co_return quote;
}

/// A guild's master must keep a fraction.
Task<bool> IsLastOfOwnGuild(std::string guildId, int amount) {
    const double held = co_await SdkGuildHelper::GetMyBoughtShareOfGuild(guildId);
    co_return SdkGuildHelper::IsMasterOfGuild(guildId) && amount == held;
}

} // namespace

void GuildSellBuyFractionWindow::AddListeners() {
    btnClose->onClick.Add(this, &GuildSellBuyFractionWindow::UI_Close);
    buttonConfirm->onClick.Add(this, &GuildSellBuyFractionWindow::OnConfirm);
    inputFactionCount->onValueChanged.Add(this, &GuildSellBuyFractionWindow::OnAmountChanged);
    inputFactionCount->onEndEdit.Add(this, &GuildSellBuyFractionWindow::OnAmountEndEdit);
    toggleCurrentPrice->onValueChanged.Add(this, [](bool isOn) { engine::Log::Info("Use current price: {}", isOn); });
}

void GuildSellBuyFractionWindow::OnPropertiesSet() {
    const GuildSellBuyFractionWindowProperties& offer = Properties();
    textTitle->text = offer.title;
    guild->SetData({offer.guildName, offer.guildMaster, offer.avatar, offer.rank, offer.level});
    priceToggles->SetActive(offer.isBuyAction);

    inputFactionCount->SetTextSilently("1");
    quoting.Restart();
    quotedAmount = offer.priceIndex != 0 ? 1 : 0; // else the offer is no quote that can be accepted
    quote = KnownQuote({.index = offer.priceIndex, .price = offer.fractionPrice});
    ShowPrice(offer.fractionPrice);
}

void GuildSellBuyFractionWindow::ShowPrice(double price) {
    textFractionPrice->text = engine::FormatText(fractionPriceFormat, SdkGuildHelper::GetPriceString(price, 9));
}

// The price of what is typed

void GuildSellBuyFractionWindow::OnAmountChanged(const std::string& text) {
    const std::optional<int> amount = engine::ParseNumber<int>(text);
    if (amount && *amount != 0) return AskForQuote(std::abs(std::int64_t{*amount}));
    quoting.Restart();
    quotedAmount = 0;
    ShowPrice(0);
}

void GuildSellBuyFractionWindow::OnAmountEndEdit(const std::string& text) {
    const std::optional<int> amount = engine::ParseNumber<int>(text);
    if (ExtensionString::Trim(text).empty()) {
        ToastNew::Show("This input cannot be empty");
    } else if (amount && *amount < 1) {
        ToastNew::Show("Fraction amount cannot be equal or lower than zero");
    } else if (amount) {
        AskForQuote(*amount);
    }
}

void GuildSellBuyFractionWindow::AskForQuote(std::int64_t amount) {
    if (amount == quotedAmount && !quote.HasFailed()) return;
    quotedAmount = amount;
    quote = SdkGuildHelper::GetGuildSharePrice(Properties().guildId, amount, Properties().isBuyAction);
    Start(ShowQuote(quoting.Restart()));
}

Task<> GuildSellBuyFractionWindow::ShowQuote(engine::CancelToken latest) {
    textFractionPrice->text = "Loading...";
    const auto asked = co_await Reported(quote, [](const std::exception& failure) {
        Logger::LogError(std::string("Load fraction amount error | ") + failure.what());
        Logger::LogException(failure);
    });
    if (asked && !latest.IsCancelled()) ShowPrice(asked->price);
}

// The order

void GuildSellBuyFractionWindow::OnConfirm() {
    const GuildSellBuyFractionWindowProperties& offer = Properties();
    const std::optional<int> amount = engine::ParseNumber<int>(inputFactionCount->GetText());
    if (!amount || *amount < 1) return ToastNew::Show("Fraction amount is not valid.");
    if (!offer.isBuyAction && *amount > offer.fractionCountHave) {
        return ToastNew::Show("Insufficient balance, you do not have enough Fractions in your wallet.");
    }
    Start(Reported(Order(*amount), [this](const std::exception& failure) {
        UI_Close();
        ExtensionException::ShowException(failure);
    }));
}

Task<> GuildSellBuyFractionWindow::Order(int amount) {
    std::int64_t priceIndex = 0;
    {
        ApiLoading loading;
        if (!Properties().isBuyAction && co_await IsLastOfOwnGuild(Properties().guildId, amount)) {
            SpecialExtensionUI::ShowConfirm(
                {.message = "You cannot sell all of your Fractions if you are owner of this guild."});
            co_return;
        }
        priceIndex = co_await PriceIndexFor(amount);
    }
    const auto trade = std::exchange(Properties().onConfirmAction, {}); // a second tap finds nothing
    UI_Close();
    if (trade) trade(amount, priceIndex, toggleCurrentPrice->IsOn());
}

Task<std::int64_t> GuildSellBuyFractionWindow::PriceIndexFor(int amount) {
    if (!Properties().isBuyAction || !toggleCurrentPrice->IsOn()) co_return 0;
    AskForQuote(amount);
    co_return (co_await quote).index;
}

} // namespace game
