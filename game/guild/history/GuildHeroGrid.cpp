#include "game/guild/history/GuildHeroGrid.h"

#include "engine/core/Random.h"
#include "engine/data/TextFormat.h"
#include "game/core/UINameType.h"
#include "game/guild/history/GuildRentingProperties.h"
#include "game/ui/SpecialExtensionUI.h"

namespace game {

std::vector<GuildRentNftModel> SampleRentHeroes() {
    constexpr int count = 50, mostStars = 5;
    std::vector<GuildRentNftModel> heroes;
    for (int id = 0; id < count; id++) {
        heroes.push_back({.nftId = id,
                          .stars = engine::Random::Range(0, mostStars + 1),
                          .heroName = fmt::format("Hero {}", id + 1),
                          .priceRentPerDay = 99});
    }
    return heroes;
}

void GuildRentNftViewItem::Initialize() {
    button->onClick.Add(this, [this] { GetContext().onItemSelect.Post(Index()); });
}

void GuildRentNftViewItem::UpdateContent(const GuildRentNftModel& hero) {
    textHeroName->text = hero.heroName;
    if (textRentPrice) textRentPrice->text = engine::FormatText(textRentPriceFormat, hero.priceRentPerDay);
    stars->count = hero.stars;
}

void UserNftTab::OnCreated() {
    nftScrollView->GetContext().onItemSelect.Add(this, &UserNftTab::OnItemSelect);
}

void UserNftTab::Show() {
    GetObject().SetActive(true);
    nftScrollView->UpdateContents(SampleRentHeroes());
}

void UserNftTab::OnItemSelect() {
    auto sample = std::make_shared<GuildRentLeaseNftHeroPopupProperties>();
    sample->title = heroTitle;
    sample->heroName = "Character Name";
    sample->heroLevel = sample->heroStars = 5;
    sample->days = 10;
    sample->cost = 100;
    sample->rentRemainTime = 1699356060;
    SpecialExtensionUI::ShowAfWindow(UINameType::GuildRentLeaseNftHeroWindow, sample);
}

} // namespace game
