/*
 * Declares the popup that edits the market's filter, and the two families of widgets it is built
 * from. RentingFilterSelect runs a group of checkboxes, for which a derived class supplies only
 * ids and names; RentingFilterMinMax wraps a range slider, for which a derived class supplies only
 * the handle text. The popup holds both through their base types, fills them in SetData and reads
 * them back when the player confirms.
 */
#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "engine/ui/Toggle.h"
#include "game/meta/heroes/renting/ApiRenting.h"

#include <span>

namespace game {

// Needs a Toggle on the same object, since Toggle() dereferences it unchecked.
class RentingFilterCheckbox final : public engine::Component {
public:
    engine::Ref<engine::Text> textName;
    REFLECT(RentingFilterCheckbox, textName)

    engine::Toggle& Toggle() const { return *GetComponent<engine::Toggle>(); }
};

/// Options of which any number may be ticked, behind an "All" that is ticked exactly when they all are.
class RentingFilterSelect : public engine::Component {
public:
    // Must hold at least one box more than there are ids, or `at` throws.
    std::vector<engine::Ref<RentingFilterCheckbox>> checkboxes; // "All" first
    REFLECT(RentingFilterSelect, checkboxes)

    void OnCreated() override;
    // Replaces the whole selection: options missing from `ids` are unticked, and "All" is brought
    // into line.
    void SetValues(const std::vector<int>& ids);
    std::vector<int> GetValues() const;

protected:
    // Called anew on each use, so it must give the same ids in the same order over storage that
    // lives on, such as a static array.
    virtual std::span<const int> Ids() const = 0; // of the options
    virtual std::string NameOf(int id) const = 0;

private:
    engine::Toggle& All() const { return checkboxes.at(0)->Toggle(); }
    RentingFilterCheckbox& BoxOf(int id) const;
    // Gives all options the state of "All".
    void TickOptions(bool isOn);
    void UpdateAll();
};

// The options are a fixed set of hero ids, named from the content data.
class RentingFilterHero final : public RentingFilterSelect {
public:
    REFLECT_DERIVED(RentingFilterHero, RentingFilterSelect)

private:
    std::span<const int> Ids() const override;
    std::string NameOf(int id) const override;
};

// The options are rarity ids, which are also the indexes of their names.
class RentingFilterRarity final : public RentingFilterSelect {
public:
    REFLECT_DERIVED(RentingFilterRarity, RentingFilterSelect)

private:
    std::span<const int> Ids() const override;
    std::string NameOf(int id) const override;
};

/// A range of whole numbers; each kind has its own text above the handles.
class RentingFilterMinMax : public engine::Component {
public:
    engine::Ref<engine::RangeSlider> minMaxSlider;
    REFLECT(RentingFilterMinMax, minMaxSlider)

    void OnEnabled() override;
    void OnDisabled() override;
    void SetValues(ModelRentingFilterMinMax range);
    ModelRentingFilterMinMax GetValues() const;

private:
    // The slider calls it through the handler that OnEnabled installs, with the value already cut
    // to a whole number.
    virtual std::string HandleText(int value) const = 0;
};

class RentingFilterProfitMinMax final : public RentingFilterMinMax {
public:
    REFLECT_DERIVED(RentingFilterProfitMinMax, RentingFilterMinMax)

private:
    std::string HandleText(int value) const override { return fmt::format("{}%", value); }
};

class RentingFilterHeroLevel final : public RentingFilterMinMax {
public:
    REFLECT_DERIVED(RentingFilterHeroLevel, RentingFilterMinMax)

private:
    std::string HandleText(int value) const override { return fmt::format("Level {}", value); }
};

class RentingFilterLeaseTime final : public RentingFilterMinMax {
public:
    REFLECT_DERIVED(RentingFilterLeaseTime, RentingFilterMinMax)

private:
    std::string HandleText(int value) const override;
};

/// Edits the market's filter, and announces it when the player confirms.
class RentingPopupFilter final : public engine::Component {
public:
    // Which kind of range each one shows depends on the component assigned to it.
    engine::Ref<RentingFilterMinMax> filterProfit, filterLevel, filterLeaseTime;
    engine::Ref<RentingFilterSelect> filterHero, filterRarity;
    engine::Ref<engine::Button> buttonComfirm;
    // Subscribers get a complete filter, not just the part that changed.
    REFLECT(RentingPopupFilter, filterProfit, filterLevel, filterLeaseTime, filterHero, filterRarity, buttonComfirm)
    inline static const engine::PerApp<engine::Event<const ModelRentingFilter&>> OnChanged;

    void OnCreated() override { buttonComfirm->onClick.Add(this, &RentingPopupFilter::OnComfirmClick); }
    void SetData(const ModelRentingFilter& filter);

private:
    // Until this runs, the player's edits live only in the widgets.
    void OnComfirmClick();
};

} // namespace game
