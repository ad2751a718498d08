#include "game/meta/heroes/renting/RentingPopupFilter.h"

#include "game/ui/lookups/Utils.h"

#include <algorithm>

using namespace engine;

namespace game {

void RentingFilterSelect::OnCreated() {
    checkboxes.at(0)->textName->text = "All";
    All().onValueChanged.Add(this, &RentingFilterSelect::TickOptions);
    for (const Option& option : Options()) {
        BoxOf(option).textName->text = option.name;
        BoxOf(option).Toggle().onValueChanged.Add(this, &RentingFilterSelect::UpdateAll);
    }
}

void RentingFilterSelect::SetValues(const std::vector<int>& ids) {
    for (const Option& option : Options()) BoxOf(option).Toggle().SetOnSilently(std::ranges::count(ids, option.id) > 0);
    UpdateAll();
}

std::vector<int> RentingFilterSelect::GetValues() const {
    std::vector<int> ids;
    for (const Option& option : Options()) {
        if (BoxOf(option).Toggle().IsOn()) ids.push_back(option.id);
    }
    return ids;
}

void RentingFilterSelect::TickOptions(bool isOn) {
    for (const Option& option : Options()) BoxOf(option).Toggle().SetOnSilently(isOn);
}

void RentingFilterSelect::UpdateAll() {
    All().SetOnSilently(GetValues().size() == Options().size());
}

std::span<const RentingFilterSelect::Option> RentingFilterHero::Options() const {
    static constexpr Option heroes[]{
        {"Fox", 111001}, {"Luna", 112001}, {"Ly", 113001}, {"Buferno", 114001}, {"Buck", 115001}};
    return heroes;
}

std::span<const RentingFilterSelect::Option> RentingFilterRarity::Options() const {
    static constexpr Option rarities[]{{"ARTIFACT", 4}, {"SSR+", 3}, {"SSR", 2}, {"SS", 1}, {"S", 0}};
    return rarities;
}

void RentingFilterMinMax::OnEnabled() {
    minMaxSlider->handleText = [this](RangeSlider::Handle, float value) { return HandleText(static_cast<int>(value)); };
}

void RentingFilterMinMax::OnDisabled() {
    if (minMaxSlider) minMaxSlider->handleText = nullptr;
}

void RentingFilterMinMax::SetValues(ModelRentingFilterMinMax range) {
    minMaxSlider->SetValues(static_cast<float>(range.Min), static_cast<float>(range.Max));
}

ModelRentingFilterMinMax RentingFilterMinMax::GetValues() const {
    return {static_cast<int>(minMaxSlider->Low()), static_cast<int>(minMaxSlider->High())};
}

std::string RentingFilterLeaseTime::HandleText(int value) const {
    return Utils::GetLeaseTimeString(Utils::GetPeriodTimeByIndex(value));
}

void RentingPopupFilter::SetData(const ModelRentingFilter& filter) {
    filterHero->SetValues(filter.Heroes);
    filterRarity->SetValues(filter.Rarities);
    filterProfit->SetValues(filter.Profit);
    filterLevel->SetValues(filter.Level);
    filterLeaseTime->SetValues(filter.PeriodTime);
}

void RentingPopupFilter::OnComfirmClick() {
    OnChanged->Post({.Heroes = filterHero->GetValues(),
                     .Rarities = filterRarity->GetValues(),
                     .Profit = filterProfit->GetValues(),
                     .Level = filterLevel->GetValues(),
                     .PeriodTime = filterLeaseTime->GetValues()});
}

} // namespace game
