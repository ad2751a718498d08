/*
 * Moves a ModelRentingFilter into the filter popup's widgets and back. SetData spreads the filter
 * over two groups of checkboxes and three range sliders; confirming reads them all again and posts
 * a new filter through OnChanged. Within a checkbox group, the "All" box and the options update
 * each other with silent writes, so that neither sets off the other's handler.
 */
#include "game/meta/heroes/renting/RentingPopupFilter.h"

#include "game/content/ContentManager.h"
#include "game/content/rows/CharacterData.h"
#include "game/ui/lookups/Utils.h"

#include <algorithm>
#include <array>

using namespace engine;

namespace game {

void RentingFilterSelect::OnCreated() {
    checkboxes.at(0)->textName->text = "All";
    All().onValueChanged.Add(this, &RentingFilterSelect::TickOptions);
    for (int id : Ids()) {
        BoxOf(id).textName->text = NameOf(id);
        // With a loud write in UpdateAll, unticking one option would untick "All", and that would
        // clear every other option.
        BoxOf(id).Toggle().onValueChanged.Add(this, &RentingFilterSelect::UpdateAll);
    }
}

void RentingFilterSelect::SetValues(const std::vector<int>& ids) {
    // Ids that aren't among the options are ignored.
    for (int id : Ids()) BoxOf(id).Toggle().SetOnSilently(std::ranges::count(ids, id) > 0);
    UpdateAll();
}

std::vector<int> RentingFilterSelect::GetValues() const {
    std::vector<int> ids;
    // The result follows the order of Ids(), not the order of ticking. With "All" ticked it lists
    // every id; with nothing ticked it is empty.
    for (int id : Ids()) {
        if (BoxOf(id).Toggle().IsOn()) ids.push_back(id);
    }
    return ids;
}

RentingFilterCheckbox& RentingFilterSelect::BoxOf(int id) const {
    // The 1 skips the "All" box: hero 113001 is at index 2 of Ids(), so its box is checkboxes[3].
    // The two calls of Ids() must give spans over the same array for the subtraction to be valid.
    return *checkboxes.at(std::ranges::find(Ids(), id) - Ids().begin() + 1);
}

void RentingFilterSelect::TickOptions(bool isOn) {
    for (int id : Ids()) BoxOf(id).Toggle().SetOnSilently(isOn);
}

void RentingFilterSelect::UpdateAll() {
    All().SetOnSilently(GetValues().size() == Ids().size());
}

std::span<const int> RentingFilterHero::Ids() const {
    static constexpr int heroes[]{111001, 112001, 113001, 114001, 115001};
    return heroes;
}

std::string RentingFilterHero::NameOf(int id) const {
    const CharacterData* hero = ContentManager::Instance()->GetCharacterData(id);
    // A hero without content data gets a blank label and can still be ticked.
    return hero ? hero->CharacterName : "";
}

std::span<const int> RentingFilterRarity::Ids() const {
    // Sets the order of the boxes, highest first: id 4 is "ARTIFACT" and id 0 is "S".
    static constexpr int rarities[]{4, 3, 2, 1, 0};
    return rarities;
}

std::string RentingFilterRarity::NameOf(int id) const {
    static constexpr std::array names{"S", "SS", "SSR", "SSR+", "ARTIFACT"};
    return names.at(id);
}

void RentingFilterMinMax::OnEnabled() {
    minMaxSlider->handleText = [this](RangeSlider::Handle, float value) { return HandleText(static_cast<int>(value)); };
}

void RentingFilterMinMax::OnDisabled() {
    // The handler captures this component, so it is taken off while the component is disabled. The
    // slider itself may be gone by then.
    if (minMaxSlider) minMaxSlider->handleText = nullptr;
}

void RentingFilterMinMax::SetValues(ModelRentingFilterMinMax range) {
    minMaxSlider->SetValues(static_cast<float>(range.Min), static_cast<float>(range.Max));
}

ModelRentingFilterMinMax RentingFilterMinMax::GetValues() const {
    // The cast drops any fraction, so 59.9 is read as 59.
    return {static_cast<int>(minMaxSlider->Low()), static_cast<int>(minMaxSlider->High())};
}

std::string RentingFilterLeaseTime::HandleText(int value) const {
    // The slider's value is an index into the lease periods, not a number of days, and so are the
    // bounds in PeriodTime.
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
