/*
 * Switches between a waiting sign, a notice with icon and reason, and nothing. Each change starts
 * from `Hide`, so the sign and the notice are never left on together.
 */
#include "game/widgets/kit/ListState.h"

#include "engine/core/SceneObject.h"

namespace game {

void ListState::Hide() {
    waiting->SetActive(false);
    notice->SetActive(false);
}

void ListState::ShowLoading() {
    Hide();
    waiting->SetActive(true);
}

void ListState::ShowEmpty(std::string reason) {
    ShowNotice(emptyIcon, std::move(reason), false);
}

void ListState::ShowLocked(std::string reason) {
    ShowNotice("lock", std::move(reason), false);
}

// The only notice with a retry button, since trying again doesn't help an empty or locked list.
void ListState::ShowFailed(std::string reason) {
    ShowNotice("cloud-outline-off", std::move(reason), true);
}

void ListState::ShowNotice(std::string icon, std::string reason, bool canRetry) {
    Hide();
    notice->SetActive(true);
    imageReason->sprite = std::move(icon);
    txtReason->text = std::move(reason);
    btnRetry->GetObject().SetActive(canRetry);
}

} // namespace game
