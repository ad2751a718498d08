#include "game/hud/powerups/BuffInfoWindow.h"

namespace game {

void BuffInfoWindow::AddListeners() {
    inTransitionFinished.Add(this, &BuffInfoWindow::RevealCard);
    button->onClick.Add(this, &BuffInfoWindow::UI_Close);
}

void BuffInfoWindow::OnPropertiesSet() {
    buffSelector->Hide();
    if (Properties().buff) buffSelector->ApplyData(*Properties().buff);
    if (IsVisible() && !IsMoving()) RevealCard(); // it is open already, and doesn't come in again
}

void BuffInfoWindow::RevealCard() {
    if (Properties().buff) buffSelector->Show();
}

} // namespace game
