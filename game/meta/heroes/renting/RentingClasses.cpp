/*
 * Registers the component types of the renting screens with the engine's class list, in one
 * function that adds one type after another. The abstract bases that some of them share,
 * RentingCardOverlay, RentingCardOverlayParty, RentingFilterSelect and RentingFilterMinMax, are
 * left out, because no object can be made of them.
 */
#include "engine/assets/Classes.h"
#include "game/meta/heroes/renting/RentingPopupFilter.h"
#include "game/meta/heroes/renting/RentingPopupLease.h"
#include "game/meta/heroes/renting/RentingWindow.h"

namespace game {

// Each call names one exact type, so a new kind of overlay or filter needs a line of its own; the
// entry of a sibling type doesn't cover it.
void AddRentingClasses(engine::Classes& classes) {
    classes.Add<RentingCardHero>();
    classes.Add<RentingCardHeroSelect>();
    classes.Add<RentingStatBonus>();
    classes.Add<RentingCardInfo>();
    classes.Add<RentingCardGeneric>();
    classes.Add<RentingCardEarned>();
    classes.Add<RentingCardProgress>();
    classes.Add<RentingCardOverlayRent>();
    classes.Add<RentingCardRented>();
    classes.Add<RentingCardOverlayOffer>();
    classes.Add<RentingCardOverlayLease>();
    classes.Add<RentingCardOverlayLeased>();
    classes.Add<RentingCardOverlayLeaseForIndividual>();
    classes.Add<RentingCardOverlayLeaseOnMarket>();
    classes.Add<RentingFilterCheckbox>();
    classes.Add<RentingFilterHero>();
    classes.Add<RentingFilterRarity>();
    classes.Add<RentingFilterProfitMinMax>();
    classes.Add<RentingFilterHeroLevel>();
    classes.Add<RentingFilterLeaseTime>();
    classes.Add<RentingPopupFilter>();
    classes.Add<RentingLeaseTimeSelect>();
    classes.Add<RentingCellViewHero>();
    classes.Add<RentingScrollerHeroes>();
    classes.Add<RentingPopupHeroes>();
    classes.Add<RentingPopupLease>();
    classes.Add<RentingCellViewHeader>();
    classes.Add<RentingCellViewContent>();
    classes.Add<RentingScrollerMarket>();
    classes.Add<RentingScrollerRent>();
    classes.Add<RentingScrollerLease>();
    classes.Add<RentingWindow>();
}

} // namespace game
