#pragma once
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "game/meta/heroes/renting/RentingCards.h"
#include "game/ui/lists/Recycler.h"

namespace game {

/// A drop-down of the lease periods.
class RentingLeaseTimeSelect final : public engine::Component {
public:
    engine::Ref<engine::Toggle> toggleSelect; // opens it
    std::vector<engine::Ref<engine::Toggle>> toggleGroup;
    REFLECT(RentingLeaseTimeSelect, toggleSelect, toggleGroup)
    inline static const engine::PerApp<engine::Event<int>> OnSelected;

    void OnCreated() override;
    void SetSelect(int index) { toggleGroup.at(index)->SetOn(true); }
};

class RentingCellViewHero final : public RecyclerCellView<std::optional<ModelApiRentingCard>, RentingCardHeroSelect> {
public:
    REFLECT_DERIVED(RentingCellViewHero, RecyclerCellView)
};

class RentingScrollerHeroes final : public RecyclerSingle<std::optional<ModelApiRentingCard>, RentingCellViewHero> {
public:
    REFLECT_DERIVED(RentingScrollerHeroes, RecyclerSingle)
};

/// The player's other free heroes; choosing one closes it.
class RentingPopupHeroes final : public engine::Component {
public:
    engine::Ref<RentingScrollerHeroes> scrollerHeroes;
    REFLECT(RentingPopupHeroes, scrollerHeroes)

    void OnStarted() override;
    void SetData(const RentingCards& cards) { scrollerHeroes->SetData({cards.begin(), cards.end()}); }
};

/// Puts one of the player's heroes on the market, or offers it to one player.
class RentingPopupLease final : public engine::Component {
public:
    enum ListingType { Market, Individual };
    static constexpr int DefaultPercent = 60;

    engine::Ref<RentingCardHero> heroCard;
    engine::Ref<RentingLeaseTimeSelect> leaseTimeSelect;
    std::vector<engine::Ref<engine::Toggle>> toggleLeaseType; // by `ListingType`
    engine::Ref<engine::Text> textDay, textRenterPercent;
    engine::Ref<engine::InputField> inputOwnerPercent, inputRenterId;
    engine::Ref<engine::Button> buttonLease, buttonSelect, btnClose;
    REFLECT(RentingPopupLease, heroCard, leaseTimeSelect, toggleLeaseType, textDay, textRenterPercent,
            inputOwnerPercent, inputRenterId, buttonLease, buttonSelect, btnClose)

    void OnStarted() override;
    /// Leaves the terms as they are.
    void SetData(const ModelApiRentingCard& card);

private:
    void AddListeners();
    void OnDaySelected(int index);
    void OnProfitChanged(const std::string& text);
    void OnRenterIdChanged(const std::string& text);
    void OnLeaseTypeChanged(bool isIndividual);
    void OnSelectClick();
    void OnLeaseClick();
    engine::Task<> LeaseIndividual(std::string makerId);
    /// Without a maker's id, the hero goes to the market.
    void ConfirmLease(const std::string& question, const std::string& makerId = {});

    ModelApiRentingCard _card;
    int _profit = DefaultPercent; // the owner's
    int _day = 0;
};

} // namespace game
