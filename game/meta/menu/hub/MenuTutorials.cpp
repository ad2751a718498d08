#include "game/meta/menu/hub/MenuTutorials.h"

#include "game/hud/tutorials/TutorialSystem.h"
#include "game/player/ScriptableUserData.h"

#include <optional>

namespace game {

/// The next one that isn't done, if its time has come.
static std::optional<E_Tutorial> FindPending() {
    constexpr int heroUpgrade = 5; // features
    constexpr int adventure = 1;
    const TutorialSystem& tutorials = TutorialSystem::Instance();
    const ScriptableUserData& user = *ScriptableUserData::GetInstance();
    if (!tutorials.IsCompleteTut(E_Tutorial::Tutorial3)) return E_Tutorial::Tutorial3;
    if (!tutorials.IsCompleteTut(E_Tutorial::Tutorial4)) {
        return user.IsUnlockFeature(heroUpgrade) ? std::optional(E_Tutorial::Tutorial4) : std::nullopt;
    }
    const bool isDue = !tutorials.IsCompleteTut(E_Tutorial::Tutorial5) && user.IsUnlockFeature(adventure);
    return isDue ? std::optional(E_Tutorial::Tutorial5) : std::nullopt;
}

bool MenuTutorials::IsPending() {
    return FindPending().has_value();
}

void MenuTutorials::StartPending() {
    if (auto tutorial = FindPending()) TutorialSystem::Instance().ActiveTut(*tutorial, 0);
}

} // namespace game
