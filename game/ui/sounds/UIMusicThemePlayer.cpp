#include "game/ui/sounds/UIMusicThemePlayer.h"

#include "engine/core/Scenes.h"
#include "engine/screens/ScreenController.h"
#include "game/ui/sounds/UISounds.h"

namespace game {

void UIMusicThemePlayer::OnCreated() {
    auto* window = GetComponent<engine::ScreenController>();
    if (window) window->inTransitionFinished.Add(this, &UIMusicThemePlayer::Play);
}

void UIMusicThemePlayer::Play() {
    if (auto* music = engine::FindFirst<IUIMusic>()) music->PlayBGMusic(ChooseMusic());
}

int UIGameResultWindowMusicThemePlayer::ChooseMusic() const {
    const auto* result = GetComponent<IGameResultWindow>();
    return result && !result->DidGameWin() ? playMusicConfigID2 : playMusicConfigID;
}

} // namespace game
