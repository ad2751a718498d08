#include "game/guild/history/GuildRentingWindows.h"

#include "engine/core/Log.h"
#include "engine/data/TextFormat.h"
#include "game/core/UINameType.h"

namespace game {

// The guild's heroes

GuildRentNftWindowProperties::GuildRentNftWindowProperties()
    : BaseMenuWindowProperties("Guild Rent NFT", UINameType::GuildWindow) {}

void GuildRentNftWindow::AddListeners() {
    rentNftScrollView->GetContext().onItemSelect.Add(this,
                                                     [](int index) { engine::Log::Info("On nft select {}", index); });
}

void GuildRentNftWindow::OnSetProperties(GuildRentNftWindowProperties& props) {
    rentNftScrollView->UpdateContents(SampleRentHeroes());
}

// One hero

void GuildRentLeaseNftHeroPopup::AddListeners() {
    btnClose->onClick.Add(this, &GuildRentLeaseNftHeroPopup::UI_Close);
}

void GuildRentLeaseNftHeroPopup::OnPropertiesSet() {
    const GuildRentLeaseNftHeroPopupProperties& rent = Properties();
    textHeroLevel->text = engine::FormatText(heroLevelFormat, rent.heroLevel);
    heroRentItem->UpdateContent({.stars = rent.heroStars, .heroName = rent.heroName});
    textDays->SetNumber(rent.days);
    textCost->text = engine::FormatText("${0}", rent.cost);
    textRentRemainTime->text = engine::FormatText(remainTimeFormat, ""); // nobody knows the real time yet
    imageRentProcess->fill = 0.5f;
}

// Leasing

void SelectHeroToLeaseComponent::OnCreated() {
    buttonClose->onClick.Add(this, &SelectHeroToLeaseComponent::Hide);
}

void SelectHeroToLeaseComponent::Show() {
    GetObject().SetActive(true);
    leaseHeroScrollView->UpdateContents(SampleRentHeroes());
}

void GuildLeaseNftPopup::AddListeners() {
    btnClose->onClick.Add(this, &GuildLeaseNftPopup::UI_Close);
    heroRentItem->button->onClick.Add(this, [this] { selectHeroToLeaseComponent->Show(); });
}

void GuildLeaseNftPopup::OnPropertiesSet() {
    selectHeroToLeaseComponent->Hide();
}

void GuildLeaseNftPopup::OnBackKey() {
    selectHeroToLeaseComponent->IsActive() ? selectHeroToLeaseComponent->Hide() : UI_Close();
}

} // namespace game
