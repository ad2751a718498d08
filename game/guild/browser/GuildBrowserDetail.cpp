/*
 * Shows one guild and offers the ways into it: asking to join, buying a seat or buying fractions.
 * SetData takes a running read, and ShowWhenRead stores its result in `data` and fills the panel
 * unless another guild has been chosen meanwhile. Purchases and requests run as free functions
 * with their own copies of the values and a Ref to the panel. When shown data may be out of date,
 * `onRefreshView` is posted, and the owner answers it with a new SetData.
 */
#include "game/guild/browser/GuildBrowserDetail.h"

#include "game/backend/core/APIManager.h"
#include "game/backend/core/Failures.h"
#include "game/core/DecimalText.h"
#include "game/core/UINameType.h"
#include "game/core/events/AttributionCustomEvents.h"
#include "game/core/events/AttributionEventData.h"
#include "game/core/events/UpdateGuildEventData.h"
#include "game/guild/hub/WalletAction.h"
#include "game/guild/office/GuildMemberWindowProperties.h"
#include "game/guild/trading/GuildTradeProperties.h"
#include "game/session/APIData.h"
#include "game/session/GuildViewModel.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/panels/ToastNew.h"

using namespace engine;

namespace game {
namespace {

constexpr std::string_view pendingRequest = "pending";

// What the player has begun ends by itself, whatever is shown or closed meanwhile.

void ReadAgain(const Ref<GuildBrowserDetail>& panel) {
    // The panel may be gone by the time a request or a purchase ends, so the Ref is tested first.
    if (panel) panel->onRefreshView.Post();
}

Task<> RequestJoin(std::string guildId, Ref<GuildBrowserDetail> panel) {
    {
        // Ends with the block, so the toast doesn't appear under the loading screen.
        ApiLoading loading;
        co_await SdkGuildHelper::RequestJoinGuild(guildId);
    }
    ToastNew::Show("You request has been sent to the Guild Owner. You can comeback to purchase the seat after the "
                   "request has been approved.");
    ReadAgain(panel);
}

Task<> BuySeat(std::string guildAddress, std::string seller, double price, Ref<GuildBrowserDetail> panel) {
    // Tested when the purchase is confirmed, as the player may have joined since the offer was
    // opened.
    if (SdkGuildHelper::IsInGuild(guildAddress)) co_return;
    const bool isBought = co_await SignedByWallet(
        [=](CancelToken cancel) { return SdkGuildHelper::BuySlot(guildAddress, seller, price, cancel); });
    if (!isBought) co_return ReadAgain(panel); // the seat may be gone or have another price
    PostGuildUpdate(UpdateGuildEventData::BUY_SLOT);
    PostAttributionEvent({.eventName = AttributionCustomEvents::FIRST_JOIN_GUILD});
    PostAttributionEvent({.eventName = AttributionCustomEvents::ALL_JOIN_GUILD});
}

Task<> BuyFractions(std::string guildAddress, int amount, std::int64_t priceIndex, Ref<GuildBrowserDetail> panel) {
    co_await SignedByWallet(
        [=](CancelToken cancel) { return SdkGuildHelper::BuyShares(guildAddress, amount, priceIndex, cancel); });
    ReadAgain(panel); // each trade changes the price, also that of somebody else who was faster
}

// Rounds to whole percents, halves upwards: 0.125 becomes 12.5 and is shown as "13 %".
std::string PercentText(double share) {
    return fmt::format("{} %", std::lround(share * 100));
}

// Needs `gameServerGuildInfo` to be set. Without a next level there is no experience to reach, and
// the maximum stays empty.
GuildDetailBasicInfoData CardOf(const GuildBrowserDetailData& data) {
    const GuildViewDataModel& guild = data.guild;
    const auto& nextLevel = data.gameServerGuildInfo->next_level;
    return {.guildName = guild.guildName,
            .guildMaster = guild.guildLeader,
            .guildLevel = guild.guildLevel,
            .guildAvatar = guild.guildAvatar,
            .guildMemberCurrent = guild.guildMember,
            .guildMemberMax = guild.guildMaxMember,
            .guildCurrentExp = data.gameServerGuildInfo->trophy,
            .guildMaxExp = nextLevel ? std::optional(nextLevel->trophies) : std::nullopt,
            .guildRank = guild.guildRank};
}

} // namespace

void GuildBrowserDetail::OnCreated() {
    state->btnRetry->onClick.Add(this, [this] { onRefreshView.Post(); });
    buttonViewGuildMember->onClick.Add(this, [this] { Start(Shown(ViewMembers())); });
    buttonBuySlot->onClick.Add(this, [this] { Start(Shown(OfferSeat())); });
    buttonBuyGuildShare->onClick.Add(this, &GuildBrowserDetail::OfferFractions);
    // The id is copied at the tap, so the request stays with this guild even if another is chosen
    // before the answer.
    buttonRequestJoin->onClick.Add(this, [this] { Start(Shown(RequestJoin(data.guild.guildId, Ref(this)))); });
}

// Showing a guild

void GuildBrowserDetail::SetData(Task<GuildBrowserDetailData> guild) {
    // The old content is hidden at once, so its buttons can't be tapped while `data` still holds
    // the previous guild. The rejection countdown is stopped too, or its end would ask for a
    // refresh on behalf of a guild no longer shown.
    GetObject().SetActive(true);
    content->SetActive(false);
    state->ShowLoading();
    rejection.Stop();
    Start(ShowWhenRead(std::move(guild), loading.Restart()));
}

void GuildBrowserDetail::Hide() {
    // An answer that arrives after this is dropped in ShowWhenRead.
    loading.Cancel();
    GetObject().SetActive(false);
}

// Asks the server only while a pending request is on display. A missing answer or state counts as
// answered, so the panel is read again. The id is compared after the wait, because another guild
// may have been chosen by then.
Task<> GuildBrowserDetail::CatchUp() {
    const bool isWaiting = IsActive() && data.joinRequest && data.joinRequest->status == pendingRequest;
    if (!isWaiting) co_return;
    const std::string guildId = data.guild.guildId;
    const auto request = co_await APIManager::Data().GuildViewModel->GetJoinGuildRequestStatus(guildId);
    const bool isAnswered = !request || !request->state || request->state->status != pendingRequest;
    if (isAnswered && guildId == data.guild.guildId) onRefreshView.Post();
}

Task<> GuildBrowserDetail::ShowWhenRead(Task<GuildBrowserDetailData> guild, CancelToken replaced) {
    const auto read = co_await ShownInPlace(guild);
    // Comes before the test for failure, so that a replaced read can't put its error over the
    // guild now loading.
    if (replaced.IsCancelled()) co_return;
    if (!read) co_return state->ShowFailed("This guild can't be shown");
    data = *read;
    state->Hide();
    content->SetActive(true);
    ShowGuild();
}

void GuildBrowserDetail::ShowGuild() {
    const GuildViewDataModel& guild = data.guild;
    detailBasicInfo->SetData(CardOf(data), guild.socialViewData.get());
    textGuildMasterEarning->text = PercentText(guild.guildMasterEarnings);
    textFractionOwnerEarning->text = PercentText(guild.guildFractionOwnersEarnings);
    // Seat owners get what the other two leave: with 0.1 and 0.5 that is 0.4, shown as "40 %".
    // Each share is rounded on its own, so the three needn't add up to 100: 0.125, 0.125 and 0.75
    // give 13, 13 and 75.
    textSeatOwnerEarning->text = PercentText(1 - (guild.guildFractionOwnersEarnings + guild.guildMasterEarnings));
    textSoldFractions->text =
        DecimalText(data.totalFractionSold) + (data.totalFractionSold > 1 ? " Fractions" : " Fraction");
    textBuySharePrice->text = SdkGuildHelper::FormatSeatPrice(data.sharePrice.price);
    textBuySlotPrice->text = textRequestJoinSlotPrice->text = SdkGuildHelper::FormatSeatPrice(data.SeatPrice());
    // A guild's leader isn't offered its fractions here.
    buttonBuyGuildShare->GetObject().SetActive(data.guildRole != SdkGuildHelper::GuildRole::Leader);
    ShowWayIn();
}

void GuildBrowserDetail::ShowWayIn() {
    // The panel is reused for one guild after another, so whatever the last one showed is cleared
    // before one way in is chosen.
    for (const auto& button : {buttonBuySlot, buttonRequestJoin}) button->GetObject().SetActive(false);
    for (const auto& cover : {waitForApproveCover, requestRejectCover, guildFullCover}) cover->SetActive(false);

    const bool isFull = data.guild.guildMember >= data.guild.guildMaxMember;
    if (!isFull && !datasource->HasSeatOnSale()) return ShowJoinRequest();
    guildFullCover->SetActive(true);
    // A full guild is named as the reason even if the player also has a seat on sale.
    textCover->text = isFull ? "This guild is full, you cannot buy seats" : "You already have a seat in another guild";
}

// A pending request shows the waiting cover, and a rejected one the countdown while time remains.
// With no time left it falls through to the request button, as does having no request at all; only
// "accepted" leads to buying. Whoever is in a guild sees the button but can't use it.
void GuildBrowserDetail::ShowJoinRequest() {
    const std::string status = data.joinRequest ? data.joinRequest->status : "";
    if (status == pendingRequest) return waitForApproveCover->SetActive(true);
    if (status == "rejected" && data.joinRequest->remain_time > 0) return ShowRejection(data.joinRequest->remain_time);
    const auto& next = status == "accepted" ? buttonBuySlot : buttonRequestJoin;
    next->GetObject().SetActive(true);
    next->interactable = !datasource->IsInGuild();
}

void GuildBrowserDetail::ShowRejection(std::int64_t seconds) {
    requestRejectCover->SetActive(true);
    const auto show = [this](std::int64_t left) { textRejectEndDate->text = Countdown::Clock(left); };
    // At the end of the countdown the guild is read again, so the server's new state decides which
    // button appears.
    rejection.Start(Countdown::In(seconds), show, [this] { onRefreshView.Post(); });
}

// Acting. Whatever is shown by the time of the answer, it is for the guild that was tapped.

Task<> GuildBrowserDetail::ViewMembers() {
    // A copy, because `data` may be replaced by another guild during the wait below.
    const GuildBrowserDetailData shown = data;
    auto properties = std::make_shared<GuildMemberWindowProperties>();
    // The window gets the game server's id, while the members are asked for by the id from the
    // guild's row data.
    properties->guildId = shown.gameServerGuildInfo->id;
    properties->guildOwner = shown.gameServerGuildInfo->owner.name;
    {
        ApiLoading loadingScreen;
        properties->initGuildMember = co_await datasource->GetGuildMembers(
            shown.guild.guildId, SdkGuildHelper::IsInGuild(shown.guild.guildAddress));
    }
    std::erase_if(properties->initGuildMember, [](const GuildMemberViewData& member) { return member.is_banned; });
    SpecialExtensionUI::ShowAfPopup(UINameType::GuildMemberWindow, properties);
}

Task<> GuildBrowserDetail::OfferSeat() {
    const GuildBrowserDetailData shown = data;
    // Refers to the copy in this coroutine, not to `data`, so it stays valid across the wait.
    const GuildViewDataModel& guild = shown.guild;
    auto properties = std::make_shared<GuildBuySeatWindowProperties>();
    {
        ApiLoading loadingScreen;
        properties->seatPrice = co_await SdkGuildHelper::GetGuildBuySlotPrice(guild.guildId, false);
    }
    properties->guildName = guild.guildName;
    properties->rank = guild.guildRank;
    properties->level = guild.guildLevel;
    properties->avatar = guild.guildAvatar;
    properties->guildMaster = guild.guildLeader;
    properties->trophiesMinimum = shown.gameServerGuildInfo->minimum_trophy_config.min_trophy;
    properties->defaultPrice = guild.defaultSlotPrice;
    const auto& offer = properties->seatPrice;
    // Without an offer the guild's default price applies and no seller is named. The values are
    // copied here, so the purchase uses the price that the window was given.
    properties->onConfirmAction = [address = guild.guildAddress, seller = offer ? offer->seller : "",
                                   price = offer ? offer->price : guild.defaultSlotPrice,
                                   panel = Ref(this)] { Start(BuySeat(address, seller, price, panel)); };
    SpecialExtensionUI::ShowAfPopup(UINameType::GuildBuySeatWindow, properties);
}

void GuildBrowserDetail::OfferFractions() {
    // A reference to `data` is enough, as nothing here waits; what the confirmation needs later is
    // copied into its lambda.
    const GuildViewDataModel& guild = data.guild;
    auto properties = std::make_shared<GuildSellBuyFractionWindowProperties>();
    properties->title = "Buy Fractions";
    properties->guildId = guild.guildId;
    properties->guildName = guild.guildName;
    properties->rank = guild.guildRank;
    properties->level = guild.guildLevel;
    properties->avatar = guild.guildAvatar;
    properties->guildMaster = guild.guildLeader;
    properties->fractionPrice = data.sharePrice.price;
    properties->priceIndex = data.sharePrice.index;
    properties->isBuyAction = true;
    properties->onConfirmAction = [address = guild.guildAddress, panel = Ref(this)](int amount, std::int64_t priceIndex,
                                                                                    bool useCurrentPrice) {
        // The index comes from the window's confirmation, not from `data`, and is passed on only
        // with `useCurrentPrice`; otherwise 0 is sent.
        Start(BuyFractions(address, amount, useCurrentPrice ? priceIndex : 0, panel));
    };
    SpecialExtensionUI::ShowAfPopup(UINameType::SellBuyFractionWindow, properties);
}

} // namespace game
