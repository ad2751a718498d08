/*
 * Turns a tap on a renting card into a question, a request and an update of the fetched lists.
 * `Confirm` asks and, on a yes, starts `Perform`, which sends the request and passes the answer to
 * an update function. Most of the public functions just choose these three parts: the text, the
 * `ApiRenting` method and the update. `UseHero` asks nothing and goes through the reloaded roster
 * to the hero's window instead.
 */
#include "game/meta/heroes/renting/RentingActions.h"

#include "engine/core/Loop.h"
#include "engine/data/TextFormat.h"
#include "game/backend/core/APIManager.h"
#include "game/core/UINameType.h"
#include "game/meta/heroes/renting/ApiRenting.h"
#include "game/meta/heroes/renting/RentingPopupLease.h"
#include "game/meta/heroes/renting/RentingPopups.h"
#include "game/meta/heroes/screens/HeroSelectionWindow.h"
#include "game/session/APIData.h"
#include "game/session/ListHeroViewModel.h"
#include "game/ui/BehindLoadingScreen.h"
#include "game/ui/SpecialExtensionUI.h"
#include "game/ui/lookups/Localization.h"
#include "game/ui/popups/ControllerPopup.h"
#include "game/widgets/heroes/HeroSelectionWindowProperties.h"

using namespace engine;

namespace game::RentingActions {
namespace {

using Request = Task<Card> (ApiRenting::*)(int id) const;
using Update = void (*)(ModelApiRenting& lists, const Card& answer);

// Without an answer the lists stay untouched. Otherwise they change according to the card that the
// server sent back, not the one that was tapped.
Task<> Perform(int id, Request request, Update update) {
    const auto answer = co_await ShownAsError(BehindLoadingScreen((ApiRenting::Instance().*request)(id)));
    if (answer) update(ApiRenting::Instance().Data(), *answer);
}

// The player sees the token's number, but the request needs the card's own id. That id is copied,
// since the card reference may be gone when the player answers. `Update` is a plain function
// pointer, so the lambdas passed for it can't capture anything.
void Confirm(TextId question, const Card& card, Request request, Update update) {
    ControllerPopup::ShowConfirm(FormatText(Localization::Get(question), card.hero.nft_id),
                                 [id = card.id, request, update] { Start(Perform(id, request, update)); });
}

// A list that hasn't been fetched is skipped, here and in the other updates, rather than created
// with a single card in it.
void TakeBack(ModelApiRenting& lists, const Card& answer) {
    if (lists.Lease) lists.Lease->AddToLease(answer);
}

Task<> ChooseAndOpenHero(int heroId) {
    const auto roster = APIManager::Data().VmListHero;
    {
        // The roster is reloaded before the search, as a rented hero may have come or gone since
        // the last fetch. The block ends the loading state before windows change.
        ApiLoading loading;
        co_await roster->ReloadHeroList();
    }
    const auto hero = roster->DictCachedHero().find(heroId);
    // Ends up as a message to the player, through `ShownAsError` in `UseHero`, before any hero is
    // selected or window changed.
    if (hero == roster->DictCachedHero().end()) throw std::runtime_error("This hero has gone back to its owner");
    auto properties = std::make_shared<HeroSelectionWindowProperties>();
    properties->vmHeroInfo = hero->second;
    co_await HeroSelectionWindow::SelectHero(hero->second);
    SpecialExtensionUI::ShowWindow(WindowSignal::MainMenu);
    co_await NextFrame(); // the menu's windows come back then
    SpecialExtensionUI::ShowAfWindow(UINameType::HeroSelectionWindow, properties);
}

} // namespace

void Rent(const Card& card) {
    Confirm(TextId::Renting_ConfirmRent, card, &ApiRenting::Rent, [](ModelApiRenting& lists, const Card& answer) {
        if (lists.Market) lists.Market->RemoveFromMarket(answer);
    });
}

// Sends the same request as `Rent`, but the card comes from the renter's own list, so that list
// changes and not the market.
void AcceptOffer(const Card& card) {
    Confirm(TextId::Renting_ConfirmAcceptOffer, card, &ApiRenting::Rent,
            [](ModelApiRenting& lists, const Card& answer) {
                if (lists.Rent) lists.Rent->AddToRenting(answer);
            });
}

void DeclineOffer(const Card& card) {
    Confirm(TextId::Renting_ConfirmDeclineOffer, card, &ApiRenting::CancelOffer,
            [](ModelApiRenting& lists, const Card& answer) {
                if (lists.Rent) lists.Rent->RemoveFromOffer(answer);
            });
}

void CancelRenting(const Card& card) {
    Confirm(TextId::Renting_ConfirmCancelRenting, card, &ApiRenting::CancelRenting,
            [](ModelApiRenting& lists, const Card& answer) {
                if (lists.Rent) lists.Rent->RemoveFromRent(answer, true);
            });
}

// Only the id is passed on, so the task doesn't depend on the card while it waits for the roster.
void UseHero(const Card& card) {
    Start(ShownAsError(ChooseAndOpenHero(card.hero.id)));
}

void OpenLeasePopup(const Card& card) {
    ShowRentingPopup<RentingPopupLease>(UIId::UIPopupName::RentingPopupLease, card);
}

void Recall(const Card& card) {
    Confirm(TextId::Renting_ConfirmRecall, card, &ApiRenting::Recall, TakeBack);
}

// Shares question and request with `CancelListing`, but leaves the market list alone.
void CancelOffer(const Card& card) {
    Confirm(TextId::Renting_ConfirmCancelListing, card, &ApiRenting::CancelListing, TakeBack);
}

// Edits two lists, each only if it was fetched: the owner's, as `CancelOffer` does, and also the
// market.
void CancelListing(const Card& card) {
    Confirm(TextId::Renting_ConfirmCancelListing, card, &ApiRenting::CancelListing,
            [](ModelApiRenting& lists, const Card& answer) {
                TakeBack(lists, answer);
                if (lists.Market) lists.Market->RemoveFromLease(answer);
            });
}

} // namespace game::RentingActions
