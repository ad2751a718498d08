/*
 * Hands the player's dealings in guilds, seats and fractions to quorrentTech, and writes prices
 * and percents for the screens. Creating a guild, buying a seat and trading fractions go through
 * WithRefusalForPlayer, so a DappException reaches their callers as an SDKGuildHelperException.
 * The other dealings add no translation, and their failures arrive as the platform raised them.
 * Price texts run through FormatSeatPrice into GetPriceString.
 */
#include "game/sdk/SdkGuildHelper.h"

#include "game/backend/core/SDKGuildHelperException.h"
#include "game/core/DecimalText.h"

namespace game {

using engine::CancelToken;
using engine::Task;

namespace {

constexpr float txGuildOwnerShare = 0.9f; // the same for every guild of the game

// Callers give percents while the platform's config takes fractions: 70 and 30 become 0.7 and 0.3.
ProfitPercentConfig SplitOfPercents(float guildMasterEarning, float fractionOwnersEarning) {
    return {guildMasterEarning / 100, fractionOwnersEarning / 100};
}

/// Makes the wallet's refusal a failure whose message the player reads as it is.
Task<> WithRefusalForPlayer(Task<> action) {
    try {
        // The await must stay inside the try, because the refusal surfaces when the task is
        // awaited. Exceptions of other types pass through unchanged.
        co_await action;
    } catch (const DappException& refusal) {
        throw SDKGuildHelperException(refusal.what());
    }
}

} // namespace

Task<> SdkGuildHelper::CreateGuild(std::string name, double seatPrice, engine::Json metadata, float guildMasterEarning,
                                   float fractionOwnersEarning, CancelToken cancel) {
    return WithRefusalForPlayer(
        quorrentTech->CreateGuild(std::move(name), seatPrice, std::move(metadata), txGuildOwnerShare,
                                  SplitOfPercents(guildMasterEarning, fractionOwnersEarning), cancel));
}

Task<> SdkGuildHelper::UpdateGuildInfo(std::string name, double seatPrice, float guildMasterEarning,
                                       float fractionOwnersEarning, std::string avatar, std::string description,
                                       CancelToken cancel) {
    // Sends the same owner share and the same scaling of percents as CreateGuild, so an update
    // doesn't shift the terms by itself.
    return quorrentTech->UpdateGuild({.name = std::move(name),
                                      .seatPrice = seatPrice,
                                      .txGuildOwnerShare = txGuildOwnerShare,
                                      .profitPercentConfig = SplitOfPercents(guildMasterEarning, fractionOwnersEarning),
                                      .avatar = std::move(avatar),
                                      .description = std::move(description)},
                                     cancel);
}

Task<> SdkGuildHelper::DisbandGuild(CancelToken cancel) {
    return quorrentTech->DisbandGuild(cancel);
}

Task<> SdkGuildHelper::ChangeGuildOwner(std::string newOwnerQuorrentId, CancelToken cancel) {
    return quorrentTech->ChangeGuildOwner(std::move(newOwnerQuorrentId), cancel);
}

Task<> SdkGuildHelper::RequestJoinGuild(std::string guildId) {
    // Awaited rather than returned, so guildId lives in this coroutine's frame until the request
    // is done.
    co_await quorrentTech->CreateJoinGuildRequest(guildId);
}

Task<> SdkGuildHelper::BuySlot(std::string guildAddress, std::string seller, double price, CancelToken cancel) {
    return WithRefusalForPlayer(quorrentTech->BuySeat(std::move(guildAddress), std::move(seller), price, cancel));
}

Task<> SdkGuildHelper::SellSLot(double price) {
    return quorrentTech->SellSeat(price);
}

Task<> SdkGuildHelper::UpdatePriceSellSlot(std::string sellSeatId, double price) {
    return quorrentTech->UpdateSellSeatPrice(std::move(sellSeatId), price);
}

Task<> SdkGuildHelper::CancelSellSlot(std::string sellSeatId) {
    return quorrentTech->CancelSellSeat(std::move(sellSeatId));
}

Task<> SdkGuildHelper::BurnSlot() {
    return quorrentTech->BurnSeat();
}

Task<> SdkGuildHelper::BuyShares(std::string guildAddress, std::int32_t amount, std::int64_t priceIndex,
                                 CancelToken cancel) {
    return WithRefusalForPlayer(quorrentTech->BuyFractions(std::move(guildAddress), amount, priceIndex, cancel));
}

Task<> SdkGuildHelper::SellShare(std::string guildAddress, std::int32_t amount, CancelToken cancel) {
    // The 0 stands where BuyShares passes its priceIndex; a caller who sells has no way to name a
    // quote.
    return WithRefusalForPlayer(quorrentTech->SellFractions(std::move(guildAddress), amount, 0, cancel));
}

std::string SdkGuildHelper::FormatSeatPrice(double value) {
    // Nine decimals at most: 0.0005 gives "0.0005 ETH", while an amount below half of the ninth
    // decimal shows as "0 ETH".
    return GetPriceString(value, 9) + " ETH";
}

std::string SdkGuildHelper::GetGuildCreatePriceText() {
    const auto& config = quorrentTech->QuorrentTechConfig();
    // The config may be empty, and the text is then "0 ETH", which looks the same as a fee of
    // zero.
    return FormatSeatPrice(config ? config->fee : 0);
}

std::string SdkGuildHelper::FormatPercentInput(float value) {
    return DecimalText(value) + " %";
}

} // namespace game
