/*
 * Fills the changing part of a hero card from a ModelRentingCard: earnings, countdown, the other
 * player and the buttons. Each overlay's SetData writes its widgets and binds its buttons through
 * OnClick, which replaces the handler left by the card shown before, so the same overlay can be
 * filled again and again. Overlays that name a player go through ShowParty, which also starts the
 * countdown.
 */
#include "game/meta/heroes/renting/RentingOverlays.h"

#include "engine/draw/TextLayout.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/core/time/ServiceTime.h"
#include "game/meta/heroes/renting/RentingActions.h"
#include "game/ui/lookups/Localization.h"

using namespace engine;

namespace game {

void RentingCardEarned::SetData(const ModelRentingCard& card) {
    // The flag is set only for the types Lease and Leased once the owner's cap is met, so other
    // cards get the yellow background.
    const auto [text, isReached] = card.GetEarnedPoint();
    textEarnedPoint->text = text;
    textEarnedTitle->text =
        Localization::Get(isReached ? TextId::Renting_EarnedZumboPointReached : TextId::Renting_EarnedZumboPoint);
    objectEarnedBgRed->SetActive(isReached);
    objectEarnedBgYellow->SetActive(!isReached);
}

void RentingCardProgress::SetDuration(std::int64_t seconds) {
    // The second that has begun counts as gone.
    countdown.Start(Countdown::In(seconds - 1), [this, seconds](std::int64_t left) { UpdateProgress(left, seconds); });
}

void RentingCardProgress::UpdateProgress(std::int64_t left, std::int64_t whole) {
    // From 30 days upwards no time is shown and the bar stays full.
    constexpr std::int64_t unlimitedFrom = 30 * ServiceTime::TotalSecondsInDay;
    if (left >= unlimitedFrom) {
        textTime->text = Localization::Get(TextId::Common_Unlimited);
        return SetProgress(1);
    }
    textTime->text = ExtensionString::ToTime(left);
    // `whole` is the time that was left when the countdown was set, not the full lease: set with
    // 200 seconds, the bar stands at 0.5 when 100 are left. A whole of zero or less gives an empty
    // bar instead of a division by zero.
    SetProgress(whole > 0 ? static_cast<float>(left) / static_cast<float>(whole) : 0);
}

void RentingCardOverlay::OnClick(Button& button, void (*action)(const ModelApiRentingCard&),
                                 const ModelRentingCard& card) {
    // Without this, a reused overlay would run the action for earlier cards as well.
    button.onClick.RemoveAllOf(this);
    // Captures a copy of the API card, so the handler doesn't depend on `card` outliving this
    // call.
    button.onClick.Add(this, [action, card = card.Card] { action(card); });
}

void RentingCardOverlayParty::ShowParty(const ModelApiUserInfo& user, const std::string& name,
                                        std::int64_t secondsLeft) {
    progress->SetDuration(secondsLeft);
    // A player's name is free text; unescaped, markup in it would be applied to the label.
    textName->text = EscapeMarkup(name);
    avatar->imageAvatar->sprite = "account"; // stays for a player without a known avatar
    avatar->SetData(user.avatar_code);
}

void RentingCardOverlayRent::SetData(const ModelRentingCard& card) {
    OnClick(*buttonRent, RentingActions::Rent, card);
}

void RentingCardRented::SetData(const ModelRentingCard& card) {
    // The player is the renter here, so the other party is the lessor.
    ShowParty(card.Card.lessor, card.Card.LessorName(), card.Card.GetLeaseTime());
    OnClick(*buttonCancel, RentingActions::CancelRenting, card);
    OnClick(*buttonHero, RentingActions::UseHero, card);
}

void RentingCardOverlayOffer::SetData(const ModelRentingCard& card) {
    OnClick(*buttonAccept, RentingActions::AcceptOffer, card);
    OnClick(*bttonDecline, RentingActions::DeclineOffer, card);
}

void RentingCardOverlayLease::SetData(const ModelRentingCard& card) {
    cardEarned->SetData(card);
    // Any other state that reaches this overlay gets the "offer" label; the button opens the same
    // popup either way.
    const bool isFree = card.Card.state == RentingCardState::Available || card.Card.state == RentingCardState::Cancel;
    textLease->text = Localization::Get(isFree ? TextId::Common_Lease : TextId::Common_Offer);
    OnClick(*buttonLease, RentingActions::OpenLeasePopup, card);
}

void RentingCardOverlayLeased::SetData(const ModelRentingCard& card) {
    ShowParty(card.Card.renter, card.Card.RenterName(), card.Card.GetLeaseTime());
    OnClick(*buttonRecall, RentingActions::Recall, card);
}

void RentingCardOverlayLeaseForIndividual::SetData(const ModelRentingCard& card) {
    // Nothing is leased yet, so the countdown runs to the end of the offer instead of the end of a
    // lease.
    ShowParty(card.Card.offer_receiver, card.Card.OfferReceiverName(), card.Card.GetExpireTime());
    OnClick(*buttonCancel, RentingActions::CancelOffer, card);
}

void RentingCardOverlayLeaseOnMarket::SetData(const ModelRentingCard& card) {
    progress->SetDuration(card.Card.GetExpireTime());
    OnClick(*buttonCancel, RentingActions::CancelListing, card);
}

} // namespace game
