/*
 * Chooses which tutorial the lobby should start next, and tells the tutorial system how to find
 * the buttons it points at. FindDue goes by progress and unlocked features, and FindPending also
 * asks whether the tutorial has its screens. IsPending and StartPending both rest on that one
 * answer, so they agree as long as nothing changes in between.
 */
#include "game/meta/menu/hub/MenuTutorials.h"

#include "game/hud/tutorials/TutorialScreens.h"
#include "game/hud/tutorials/TutorialSystem.h"
#include "game/meta/menu/chapters/ChapterSelectionWindow.h"
#include "game/meta/menu/hub/MainMenuWindow.h"
#include "game/player/ScriptableUserData.h"

#include <optional>

namespace game {

/// The next one that isn't done, if its time has come.
static std::optional<E_Tutorial> FindDue() {
    constexpr int heroUpgrade = 5; // features
    constexpr int adventure = 1;
    const TutorialSystem& tutorials = TutorialSystem::Instance();
    const ScriptableUserData& user = *ScriptableUserData::GetInstance();
    // Tutorial3 waits for no feature, so it is due until it is done.
    if (!tutorials.IsCompleteTut(E_Tutorial::Tutorial3)) return E_Tutorial::Tutorial3;
    if (!tutorials.IsCompleteTut(E_Tutorial::Tutorial4)) {
        // This returns even when nothing is due, so Tutorial5 can't overtake Tutorial4. A player
        // with feature 1 but not feature 5 gets neither.
        return user.IsUnlockFeature(heroUpgrade) ? std::optional(E_Tutorial::Tutorial4) : std::nullopt;
    }
    const bool isDue = !tutorials.IsCompleteTut(E_Tutorial::Tutorial5) && user.IsUnlockFeature(adventure);
    return isDue ? std::optional(E_Tutorial::Tutorial5) : std::nullopt;
}

static std::optional<E_Tutorial> FindPending() {
    const auto due = FindDue();
    return due && TutorialSystem::Instance().HasScreensFor(*due) ? due : std::nullopt;
}

void MenuTutorials::AddControls() {
    // Each control is stored as a function that looks for the window when it is called, not as a
    // pointer. The window may not exist yet when this runs, and the answer is null while it is
    // absent. Only the member pointer is captured, by value, because the outer lambda is gone by
    // then.
    auto ofLobby = [](engine::Ref<engine::Button> MainMenuWindow::* entry) {
        return [entry]() -> engine::Button* {
            const auto* lobby = engine::FindFirst<MainMenuWindow>();
            return lobby ? (lobby->*entry).Get() : nullptr;
        };
    };
    tutorialScreens->buttonCampaign = ofLobby(&MainMenuWindow::buttonCampaign);
    tutorialScreens->buttonHeroes = ofLobby(&MainMenuWindow::buttonHeroes);
    tutorialScreens->buttonAdventure = ofLobby(&MainMenuWindow::buttonAdventure);

    // The same for the first chapter's card, with one more way to get null: the window is there
    // but has no card yet.
    auto ofFirstChapter = [](engine::Ref<engine::Button> ChapterSelectionItem::* button) {
        return [button]() -> engine::Button* {
            const auto* window = engine::FindFirst<ChapterSelectionWindow>();
            const ChapterSelectionItem* card = window ? window->FirstItem() : nullptr;
            return card ? (card->*button).Get() : nullptr;
        };
    };
    tutorialScreens->firstChapter = ofFirstChapter(&ChapterSelectionItem::button);
    tutorialScreens->firstChapterPlay = ofFirstChapter(&ChapterSelectionItem::buttonPlay);
    tutorialScreens->chapterScroll = []() -> engine::ScrollView* {
        const auto* window = engine::FindFirst<ChapterSelectionWindow>();
        return window ? window->scroll.Get() : nullptr;
    };
}

bool MenuTutorials::IsPending() {
    return FindPending().has_value();
}

void MenuTutorials::StartPending() {
    // A battle tutorial that broke off can't be resumed from here, and later runs would wait for its lessons.
    if (!TutorialSystem::Instance().KnowsBasics()) {
        for (auto basic : {E_Tutorial::Tutorial1, E_Tutorial::Tutorial2}) TutorialSystem::Instance().CompleteTut(basic);
    }
    // The choice is made afresh here, after the basics are marked as done, and nothing starts if
    // none is pending.
    if (auto tutorial = FindPending()) TutorialSystem::Instance().ActiveTut(*tutorial, 0);
}

} // namespace game
