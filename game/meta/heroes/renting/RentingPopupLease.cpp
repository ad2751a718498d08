/*
 * Runs the popup in which the player sets the terms for leasing a hero, and sends the order. Input
 * handlers keep the hero, the owner's share and the lease time in members. The lease button goes
 * straight to a confirmation for the market, or first looks up the named player. Confirming
 * freezes the terms in a LeaseOrder, which SendLeaseOrder sends before it adds the returned cards
 * to the loaded lease list and hides the popup. The hero list and the drop-down report back
 * through shared OnSelected events.
 */
#include "game/meta/heroes/renting/RentingPopupLease.h"

#include "engine/data/Numbers.h"
#include "engine/data/TextFormat.h"
#include "engine/draw/TextLayout.h"
#include "game/backend/clients/APIGame.h"
#include "game/backend/models/RunModels.h"
#include "game/core/extensions/ExtensionString.h"
#include "game/meta/heroes/renting/ApiRenting.h"
#include "game/meta/heroes/renting/RentingPopups.h"
#include "game/ui/BehindLoadingScreen.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/lookups/Utils.h"
#include "game/ui/popups/ControllerPopup.h"

using namespace engine;

namespace game {
namespace {

// A copy of the terms as they stood when the question was asked.
struct LeaseOrder {
    int heroId = 0;
    int ownerPercent = 0;
    int days = 0;
    std::string makerId; // empty for the market
};

/// The lists follow even if the popup is closed meanwhile.
Task<> SendLeaseOrder(LeaseOrder order, Ref<Popup> popup) {
    ApiRenting& api = ApiRenting::Instance();
    const bool isOnMarket = order.makerId.empty();
    RentingCards cards;
    if (isOnMarket) {
        // The market call yields a single card, the individual one a list; both go through the
        // same loop below.
        cards.push_back(co_await api.LeaseMarket(order.heroId, order.ownerPercent, order.days));
    } else {
        cards = co_await api.LeaseIndividual(order.heroId, order.ownerPercent, order.days, order.makerId);
    }
    for (const ModelApiRentingCard& card : cards) {
        // Looked up after the wait, as the data may have changed meanwhile. If no lease list is
        // loaded, there is nothing to update.
        if (auto& lease = ApiRenting::Instance().Data().Lease) lease->AddToListing(card, isOnMarket);
    }
    if (popup) popup->Hide();
}

} // namespace

void RentingLeaseTimeSelect::OnCreated() {
    for (int index = 0; index < std::ssize(toggleGroup); index++) {
        // Tapping the period already chosen must close the drop-down too, which a plain change
        // handler wouldn't do. `index` is the toggle's place in the group.
        OnEveryChoice(*toggleGroup[index], *this, [this, index] {
            toggleSelect->SetOn(false);
            OnSelected->Post(index);
        });
    }
}

void RentingPopupHeroes::OnStarted() {
    // RentingPopupLease listens to the same event and takes over the card; this popup only has to
    // go away.
    RentingCardHeroSelect::OnSelected->Add(this, [this] { GetComponent<Popup>()->Hide(); });
}

void RentingPopupLease::OnStarted() {
    constexpr int unlimited = 4;
    // Comes first, because the default period reaches `_day` and its label through these
    // listeners.
    AddListeners();
    leaseTimeSelect->SetSelect(unlimited);
    OnProfitChanged(std::to_string(DefaultPercent));
    inputRenterId->interactable = false;
    // Reads `_card`, so SetData must have run before. A card in the Offer state is locked to the
    // individual kind of lease.
    if (_card.state != RentingCardState::Offer) return;
    toggleLeaseType.at(Market)->interactable = false;
    toggleLeaseType.at(Individual)->SetOn(true);
}

void RentingPopupLease::AddListeners() {
    RentingLeaseTimeSelect::OnSelected->Add(this, &RentingPopupLease::OnDaySelected);
    RentingCardHeroSelect::OnSelected->Add(this, &RentingPopupLease::SetData);
    inputOwnerPercent->onValueChanged.Add(this, &RentingPopupLease::OnProfitChanged);
    // Restores the number if the player leaves the field with only "%" in it.
    inputOwnerPercent->onEndEdit.Add(this, [this] { OnProfitChanged(std::to_string(_profit)); });
    inputRenterId->onValueChanged.Add(this, &RentingPopupLease::OnRenterIdChanged);
    toggleLeaseType.at(Individual)->onValueChanged.Add(this, &RentingPopupLease::OnLeaseTypeChanged);
    buttonLease->onClick.Add(this, &RentingPopupLease::OnLeaseClick);
    buttonSelect->onClick.Add(this, &RentingPopupLease::OnSelectClick);
    btnClose->onClick.Add(this, [this] { GetComponent<Popup>()->Hide(); });
}

void RentingPopupLease::SetData(const ModelApiRentingCard& card) {
    _card = card;
    heroCard->SetData(card.hero);
}

void RentingPopupLease::OnDaySelected(int index) {
    // The lookup is given the toggle's index plus one: the default toggle 4 asks for period 5.
    _day = Utils::GetPeriodTimeByIndex(index + 1);
    textDay->text = Utils::GetLeaseTimeString(_day);
}

void RentingPopupLease::OnProfitChanged(const std::string& text) {
    std::string digits = text;
    std::erase(digits, '%');
    if (text == "%") return; // the last digit is erased to type another
    // An empty field falls back to 60, text that is no number keeps the last share, and the rest
    // is clamped: "6%" gives 6 and a renter's share of 94, "150%" gives 100 and 0.
    _profit = text.empty() ? DefaultPercent : std::clamp(ParseNumber<int>(digits).value_or(_profit), 0, 100);
    inputOwnerPercent->SetTextSilently(std::to_string(_profit)); // brings the caret in front of the sign
    inputOwnerPercent->SetTextSilently(fmt::format("{}%", _profit));
    textRenterPercent->text = fmt::format("{}%", 100 - _profit);
}

void RentingPopupLease::OnRenterIdChanged(const std::string& text) {
    // An id of blanks only becomes empty and is then refused by OnLeaseClick. The silent write
    // keeps this handler from calling itself.
    inputRenterId->SetTextSilently(ExtensionString::Trim(text));
}

void RentingPopupLease::OnLeaseTypeChanged(bool isIndividual) {
    // Back on the market, an id typed earlier is dropped.
    if (!isIndividual) inputRenterId->SetText("");
    inputRenterId->interactable = isIndividual;
}

void RentingPopupLease::OnSelectClick() {
    const auto& lease = ApiRenting::Instance().Data().Lease;
    // A copy, so removing the hero already chosen leaves the loaded list alone. An unloaded list
    // counts as empty and leads to the notice.
    RentingCards others = lease ? lease->lease_nfts : RentingCards();
    std::erase_if(others, [this](const ModelApiRentingCard& card) { return card.hero.id == _card.hero.id; });
    if (others.empty()) {
        ControllerPopup::ShowNotice(Localization::Get(TextId::Renting_ChangeHeroWarning));
    } else {
        ShowRentingPopup<RentingPopupHeroes>(UIId::UIPopupName::RentingPopupHeroes, others);
    }
}

void RentingPopupLease::OnLeaseClick() {
    if (toggleLeaseType.at(Market)->IsOn()) {
        ConfirmLease(Localization::Get(TextId::Renting_ConfirmLeaseMarket));
    } else if (inputRenterId->GetText().empty()) {
        ControllerPopup::ShowNotice(Localization::Get(TextId::Renting_IdEmpty));
    } else {
        Start(ShownAsError(LeaseIndividual(inputRenterId->GetText())));
    }
}

// Takes the id by value, because the coroutine still needs it after the wait. If the lookup
// throws, no question is asked and ShownAsError reports the failure.
Task<> RentingPopupLease::LeaseIndividual(std::string makerId) {
    const SearchedUserData user = co_await BehindLoadingScreen(API::APIGame->GetUserInfoBasedKovexId(makerId));
    const std::string name = EscapeMarkup(user.GetDisplayName());
    ConfirmLease(FormatText(Localization::Get(TextId::Renting_ConfirmLeaseIndividual), name), makerId);
}

void RentingPopupLease::ConfirmLease(const std::string& question, const std::string& makerId) {
    // Later edits in the popup don't change an order that is waiting for its answer.
    const LeaseOrder order{.heroId = _card.hero.id, .ownerPercent = _profit, .days = _day, .makerId = makerId};
    const Ref<Popup> popup = GetComponent<Popup>();
    // Captures the popup's reference and not `this`, so the answer can come after this component
    // is gone.
    ControllerPopup::ShowConfirm(
        question, [order, popup] { Start(ShownAsError(BehindLoadingScreen(SendLeaseOrder(order, popup)))); });
}

} // namespace game
