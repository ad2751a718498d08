/*
 * Lets the player pick one icon from a scrolling list. The choice lives in the context that the
 * list shares with its cells: showing the picker sets it, a tap replaces it, and confirming posts
 * it and hides the picker.
 */
#include "game/guild/hub/AvatarSelectHolder.h"

#include <algorithm>

using namespace engine;

namespace game {

void AvatarItem::Initialize() {
    // The handler is added once and reads shownIcon at the time of the tap, so it stays right when
    // the cell is given another icon.
    button->onClick.Add(this, [this] { GetContext().onItemClicked.Post(shownIcon); });
}

void AvatarItem::UpdateContent(const std::string& icon) {
    shownIcon = icon;
    guildAvatarComponent->SetSelected(icon == GetContext().chosenIcon);
    guildAvatarComponent->ApplyImageIcon(icon);
}

void AvatarSelectHolder::OnCreated() {
    buttonClose->onClick.Add(this, &AvatarSelectHolder::Hide);
    buttonConfirm->onClick.Add(this, &AvatarSelectHolder::OnConfirmClicked);
    avatarBrowserScrollView->GetContext().onItemClicked.Add(this, &AvatarSelectHolder::OnItemClicked);
}

void AvatarSelectHolder::Show(const std::string& icon) {
    const std::vector<std::string>& icons = ScriptableGuildAvatarConfig::GetInstance()->icons;
    GetObject().SetActive(true);
    // Must come before UpdateContents, because the cells compare themselves with it as they are
    // filled.
    avatarBrowserScrollView->GetContext().chosenIcon = icon;
    avatarBrowserScrollView->UpdateContents(icons);
    const auto place = std::ranges::find(icons, icon);
    if (place != icons.end()) avatarBrowserScrollView->JumpTo(static_cast<int>(place - icons.begin()), {.align = 0.5f});
}

void AvatarSelectHolder::OnItemClicked(const std::string& icon) {
    avatarBrowserScrollView->GetContext().chosenIcon = icon;
    avatarBrowserScrollView->RefreshCells();
}

void AvatarSelectHolder::OnConfirmClicked() {
    onConfirmAvatar.Post(avatarBrowserScrollView->GetContext().chosenIcon);
    Hide();
}

} // namespace game
