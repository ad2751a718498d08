/*
 * Declares the components that make up the changing part of a hero card. RentingCardOverlay is the
 * common base: its user hands a card to the virtual SetData, and the derived overlay fills its
 * widgets and binds its buttons with OnClick. RentingCardOverlayParty adds a player's name, avatar
 * and countdown for the overlays that show another player. RentingCardEarned and
 * RentingCardProgress are smaller parts that overlays hold by reference and fill in turn.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/meta/heroes/renting/RentingRows.h"
#include "game/ui/widgets/Countdown.h"
#include "game/ui/widgets/ItemProgress.h"
#include "game/widgets/profile/ItemAvatar.h"

namespace game {

// Shows what a card has earned, in red once the owner's cap is reached and in yellow before that.
class RentingCardEarned final : public engine::Component {
public:
    engine::Ref<engine::Text> textEarnedTitle, textEarnedPoint;
    // Exactly one of the two is active after SetData.
    engine::Ref<engine::SceneObject> objectEarnedBgYellow, objectEarnedBgRed;
    REFLECT(RentingCardEarned, textEarnedTitle, textEarnedPoint, objectEarnedBgYellow, objectEarnedBgRed)

    void SetData(const ModelRentingCard& card);
};

/// A countdown with a bar, which is full at first whatever has passed before.
class RentingCardProgress final : public ItemProgress {
public:
    engine::Ref<engine::Text> textTime;
    REFLECT_DERIVED(RentingCardProgress, ItemProgress, textTime)

    void SetDuration(std::int64_t seconds);

private:
    // Sets text and bar together from the seconds left; `whole` is the duration that counts as a
    // full bar.
    void UpdateProgress(std::int64_t left, std::int64_t whole);

    // Its callback captures the component, so it must not outlive it; as a member it doesn't.
    Countdown countdown{*this};
};

/// The part of a card that depends on its presentation: countdown, the other party, buttons.
class RentingCardOverlay : public engine::Component {
public:
    REFLECT(RentingCardOverlay)

    virtual void SetData(const ModelRentingCard& card) = 0;

protected:
    /// In place of what the button did for the last card.
    void OnClick(engine::Button& button, void (*action)(const ModelApiRentingCard&), const ModelRentingCard& card);
};

/// Of a lease between two known players.
class RentingCardOverlayParty : public RentingCardOverlay {
public:
    // These must be set before SetData runs, since ShowParty uses them without a null check.
    engine::Ref<RentingCardProgress> progress;
    engine::Ref<ItemAvatar> avatar;
    engine::Ref<engine::Text> textName;
    REFLECT_DERIVED(RentingCardOverlayParty, RentingCardOverlay, progress, avatar, textName)

protected:
    // Must be given the side that isn't the player, with the time that fits the state: what is
    // left of the lease, or of an offer that is still open.
    void ShowParty(const ModelApiUserInfo& user, const std::string& name, std::int64_t secondsLeft);
};

// For another player's listing on the market. It has no countdown.
class RentingCardOverlayRent final : public RentingCardOverlay {
public:
    engine::Ref<engine::Button> buttonRent;
    REFLECT_DERIVED(RentingCardOverlayRent, RentingCardOverlay, buttonRent)
    void SetData(const ModelRentingCard& card) override;
};

// For a hero the player has rented; shows its lessor.
class RentingCardRented final : public RentingCardOverlayParty {
public:
    engine::Ref<engine::Button> buttonCancel, buttonHero;
    REFLECT_DERIVED(RentingCardRented, RentingCardOverlayParty, buttonCancel, buttonHero)
    void SetData(const ModelRentingCard& card) override;
};

class RentingCardOverlayOffer final : public RentingCardOverlay {
public:
    engine::Ref<engine::Button> buttonAccept, bttonDecline;
    REFLECT_DERIVED(RentingCardOverlayOffer, RentingCardOverlay, buttonAccept, bttonDecline)
    void SetData(const ModelRentingCard& card) override;
};

// For a hero of the player's that is free to be leased; opens the lease popup instead of acting at
// once.
class RentingCardOverlayLease final : public RentingCardOverlay {
public:
    engine::Ref<RentingCardEarned> cardEarned;
    engine::Ref<engine::Text> textLease;
    engine::Ref<engine::Button> buttonLease;
    REFLECT_DERIVED(RentingCardOverlayLease, RentingCardOverlay, cardEarned, textLease, buttonLease)
    void SetData(const ModelRentingCard& card) override;
};

// For a hero of the player's that is out on lease; shows its renter.
class RentingCardOverlayLeased final : public RentingCardOverlayParty {
public:
    engine::Ref<engine::Button> buttonRecall;
    REFLECT_DERIVED(RentingCardOverlayLeased, RentingCardOverlayParty, buttonRecall)
    void SetData(const ModelRentingCard& card) override;
};

class RentingCardOverlayLeaseForIndividual final : public RentingCardOverlayParty {
public:
    engine::Ref<engine::Button> buttonCancel;
    REFLECT_DERIVED(RentingCardOverlayLeaseForIndividual, RentingCardOverlayParty, buttonCancel)
    void SetData(const ModelRentingCard& card) override;
};

// Derives from the plain overlay, because a market listing has no other party yet; it therefore
// brings its own countdown.
class RentingCardOverlayLeaseOnMarket final : public RentingCardOverlay {
public:
    engine::Ref<RentingCardProgress> progress;
    engine::Ref<engine::Button> buttonCancel;
    REFLECT_DERIVED(RentingCardOverlayLeaseOnMarket, RentingCardOverlay, progress, buttonCancel)
    void SetData(const ModelRentingCard& card) override;
};

} // namespace game
